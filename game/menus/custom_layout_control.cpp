#include "game/menus/custom_layout_control.h"

#include "engine/core/log.h"
#include "engine/core/screen.h"
#include "engine/interface/area.h"
#include "engine/storage/preferences.h"
#include "game/frame/game_setting_manager.h"

namespace Korvane::View {
void CustomLayoutControl::OnStart()
{
    if (m_SaveKey.empty())
        Log::Warning("CustomLayoutButton " + Object().Name() +
                     " doesn't have save key. Changing the position of this button will be ignored.");
    m_DefaultScale = Picture().LocalScale().x;
    m_Initialized = true;
    Reinitialize();
}

void CustomLayoutControl::Reinitialize()
{
    if (!m_Initialized)
        return;    // nobody has seen it yet, so it has no place
    const float scale = StoredScale();
    Picture().SetLocalScale(scale);
    m_LastHome = Home();
    MoveTo({Preferences::GetFloat(KeyX(), m_LastHome.x), Preferences::GetFloat(KeyY(), m_LastHome.y)});
}

/// In a window of another shape, the screen has moved it, and what is kept may mean another place.
void CustomLayoutControl::OnFrame()
{
    constexpr float Noticed = 0.5f;
    if (m_Initialized && Distance(Home(), m_LastHome) > Noticed)
        Reinitialize();
}

/// Never beyond the edge: the window may have been larger when he put it there.
void CustomLayoutControl::MoveTo(Vec2 position)
{
    const Vec2 half = Get<Area>()->Size() * (Picture().Scale().x / 2), end = Screen::Size() - half;
    position = {std::clamp(position.x, half.x, std::max(half.x, end.x)), std::clamp(position.y, half.y, std::max(half.y, end.y))};
    m_Moved += position - Object().Position();
    Object().SetPosition(position);
}

float CustomLayoutControl::StoredScale() const { return Preferences::GetFloat(KeyScale(), m_DefaultScale); }

void CustomLayoutReceiver::OnStart()
{
    CustomLayoutControl::OnStart();
    GameSettingManager::Instance().OnLayoutUpdated().Add(this, [this](const std::string& key) {
        if (key == SaveKey())
            Reinitialize();
    });
}
}
