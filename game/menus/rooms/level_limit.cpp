#include "game/menus/rooms/level_limit.h"

#include "engine/core/enum_name.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/online/multiplayer_manager.h"
#include "game/progression/loadout.h"

namespace Korvane {
std::vector<PerkType> LevelLimit::PerksFrom(int level)
{
    auto perks = EnumValues<PerkType>();
    std::erase_if(perks, [&](PerkType perk) { return PlayerDataManager::SavedData().GetPerkData(perk).level < level; });
    return perks;
}

int LevelLimit::HighestLevel()
{
    int highest = 0;
    for (const auto perk : EnumValues<PerkType>())
        highest = std::max(highest, PlayerDataManager::SavedData().GetPerkData(perk).level);
    return highest;
}

void LevelLimit::TakePerkFrom(int level)
{
    const auto perks = PerksFrom(level);
    if (perks.empty() || PlayerDataManager::ActivePerk().level >= level)
        return;
    GlobalData::ActivePerk = perks.front();
    PrefsData::CachedPerk.Set(perks.front());
    View::Loadout::CheckGear(PlayerDataManager::SavedData().GetPerkEquipment(perks.front()));
    Multiplayer::MultiplayerManager::UpdatePlayerCustomProperties();
}
}
