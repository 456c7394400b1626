#include "game/frame/achievement_manager.h"

#include "engine/core/enum_name.h"
#include "engine/platform/games_service.h"
#include "game/frame/application_events.h"
#include "game/frame/service_settings.h"

namespace Korvane {
std::string AchievementManager::GetAchievementId(Achievement achievement)
{
    const std::string name = EnumName(achievement);
    const std::string id = ServiceSettings::Instance().IdOf(name);
    if (id.empty())
        Log::Error("Invalid Achievement: " + name);
    return id;
}

void AchievementManager::Unlock(Achievement achievement)
{
    auto& service = GamesService::Current();
    if (!service.IsSignedIn())
        return;    // not lost: the next time that the player earns the achievement, it is unlocked
    const std::string id = GetAchievementId(achievement);
    if (id.empty())    // `GetAchievementId` has logged the error
        return;
    service.UnlockAchievement(id);
    ApplicationEvents::OnAchievementUnlocked.Raise(EnumName(achievement));
}
}
