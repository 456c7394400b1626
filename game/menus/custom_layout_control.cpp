#include "game/menus/custom_layout_control.h"

#include "engine/core/log.h"
#include "engine/core/screen.h"
#include "engine/interface/area.h"
#include "engine/storage/preferences.h"
#include "game/frame/game_setting_manager.h"

namespace Korvane::View {
namespace {
/// Returns `center`, moved so that both ends of the control are inside the window. A control that is too large begins at 0.
float KeepInside(float windowSize, float center, float halfSize)
{
    const float min = halfSize;
    const float max = std::max(min, windowSize - halfSize);
    return std::clamp(center, min, max);
}
}

void CustomLayoutControl::OnStart()
{
    if (m_SaveKey.empty())
        Log::Warning("CustomLayoutButton " + Object().Name() +
                     " doesn't have save key. Changing the position of this button will be ignored.");
    m_DefaultScale = ScaledObject().LocalScale().x;    // as `content/screens` has set it
    m_Initialized = true;                              // before this, `Reinitialize` does nothing
    Reinitialize();
}

/// Applies the stored position and scale. If nothing is stored, applies the default ones.
void CustomLayoutControl::Reinitialize()
{
    if (!m_Initialized)
        return;    // the control has no position before it is shown
    ScaledObject().SetLocalScale(StoredScale());
    const Vec2 defaultPosition = DefaultPosition();
    MoveTo({Preferences::GetFloat(KeyX(), defaultPosition.x), Preferences::GetFloat(KeyY(), defaultPosition.y)});
    m_LastDefaultPosition = defaultPosition;    // lets `OnFrame` notice that the window has another shape
}

/// When the window changes its shape, the layout of the screen moves the control. This function then returns the control to its stored
/// position or, if none is stored, to its new default position.
void CustomLayoutControl::OnFrame()
{
    constexpr float Tolerance = 0.5f;    // units of the interface
    if (m_Initialized && Distance(DefaultPosition(), m_LastDefaultPosition) > Tolerance)
        Reinitialize();
}

/// Moves the control's center to this position, or as near as possible without leaving the window.
void CustomLayoutControl::MoveTo(Vec2 position)
{
    const Vec2 halfSize = Get<Area>()->Size() * (ScaledObject().Scale().x / 2);
    const Vec2 window = Screen::Size();
    position = {KeepInside(window.x, position.x, halfSize.x), KeepInside(window.y, position.y, halfSize.y)};
    // `DefaultPosition` subtracts this offset from the current position, so both must change by the same distance.
    m_OffsetFromDefault += position - Object().Position();
    Object().SetPosition(position);
}

float CustomLayoutControl::StoredScale() const { return Preferences::GetFloat(KeyScale(), m_DefaultScale); }

void CustomLayoutReceiver::OnStart()
{
    CustomLayoutControl::OnStart();
    GameSettingManager::Instance().OnLayoutUpdated().Add(this, [this](const std::string& key) {
        if (key == SaveKey())    // the player has changed the copy of this control in the layout editor
            Reinitialize();
    });
}
}
