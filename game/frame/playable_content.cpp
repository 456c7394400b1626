#include "game/frame/playable_content.h"

#include "engine/core/enum_name.h"
#include "game/kinds/content.h"

namespace Korvane {
PlayableContent::PlayableContent() { UnlockInitialModes(); }

void PlayableContent::UnlockInitialModes()
{
    for (const auto mode : {Content::GameModeTrainAssault, Content::GameModeFrontLine, Content::GameModeZombieInvasion})
        Unlock(mode);
}

Json PlayableContent::AsJson() const
{
    Json::Members members;
    for (const auto content : EnumValues<Content>())
        members.emplace_back(EnumName(content), Json{IsUnlocked(content)});
    return {std::move(members)};
}

/// Reads what the player has unlocked. Content that `json` doesn't mention stays as it is.
void PlayableContent::FromJson(const Json& json)
{
    for (const auto content : EnumValues<Content>()) {
        const Json* member = json.Find(EnumName(content));
        const bool* storedValue = member ? member->GetIf<bool>() : nullptr;
        if (!storedValue)
            continue;
        const bool isUnlocked = *storedValue;
        if (isUnlocked)
            m_Unlocked.insert(content);
        else
            m_Unlocked.erase(content);
    }
}
}
