#include "game/frame/playable_content.h"

#include "engine/core/enum_name.h"

namespace Korvane {
PlayableContent::PlayableContent() { UnlockFirstModes(); }

void PlayableContent::UnlockFirstModes()
{
    for (const auto mode : {Content::GameModeTrainAssault, Content::GameModeFrontLine, Content::GameModeZombieInvasion})
        Unlock(mode);
}

Json PlayableContent::AsJson() const
{
    Json::Members members;
    for (size_t i = 0; i < m_Unlocked.size(); ++i)
        members.emplace_back(EnumName(static_cast<Content>(i)), Json{m_Unlocked.test(i)});
    return {std::move(members)};
}

void PlayableContent::FromJson(const Json& json)
{
    for (size_t i = 0; i < m_Unlocked.size(); ++i) {
        const Json* member = json.Find(EnumName(static_cast<Content>(i)));
        if (const bool* unlocked = member ? member->If<bool>() : nullptr)
            m_Unlocked.set(i, *unlocked);
    }
}
}
