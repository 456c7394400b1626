#include "game/menus/custom_layout_control.h"

#include "engine/core/log.h"
#include "engine/core/screen.h"
#include "engine/interface/screen_layer.h"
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

/// Converts a coordinate for a `ScreenLayer` of another size. A control inside the margins keeps its distance from the edge. The others
/// move by a share of the difference: on a smaller layer, they come closer together.
float MoveWithEdges(float coordinate, float oldSize, float newSize, float startMargin, float endMargin)
{
    const float share = std::clamp((coordinate - startMargin) / (oldSize - startMargin - endMargin), 0.0f, 1.0f);
    return coordinate + share * (newSize - oldSize);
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
    MoveTo(StoredPosition(defaultPosition));
    m_LastDefaultPosition = defaultPosition;    // these two let `OnFrame` notice that the window has another shape
    m_LastWindowWidth = Screen::Width();
}

/// Returns the position that the player has chosen, or the default one. In a window of another shape, the control stays beside those that
/// the player hasn't moved.
Vec2 CustomLayoutControl::StoredPosition(Vec2 defaultPosition) const
{
    // By default, all controls lie inside the side margins and the lower one. Players move most of them to places there, too.
    constexpr float SideMargin = 660, LowerMargin = 760, UpperMargin = 100;
    const Vec2 position{Preferences::GetFloat(KeyX(), defaultPosition.x), Preferences::GetFloat(KeyY(), defaultPosition.y)};
    const Vec2 oldWindow{Preferences::GetFloat(KeyWindowWidth(), Screen::Width()), Screen::Height};
    // The layers are larger than a narrow window, and drawn smaller.
    const float oldScale = ScreenLayer::ScaleIn(oldWindow.x), scale = ScreenLayer::ScaleIn(Screen::Width());
    const Vec2 onLayer = position / oldScale, oldSize = oldWindow / oldScale, newSize = Screen::Size() / scale;
    return Vec2{MoveWithEdges(onLayer.x, oldSize.x, newSize.x, SideMargin, SideMargin),
                MoveWithEdges(onLayer.y, oldSize.y, newSize.y, LowerMargin, UpperMargin)} *
           scale;
}

/// When the window changes its shape, the layout of the screen moves some of the controls. This function then moves the control to its
/// stored position or, if none is stored, to its new default position.
void CustomLayoutControl::OnFrame()
{
    constexpr float Tolerance = 0.5f;    // units of the interface
    const bool wasMovedByLayout = Distance(DefaultPosition(), m_LastDefaultPosition) > Tolerance;
    if (m_Initialized && (wasMovedByLayout || Screen::Width() != m_LastWindowWidth))
        Reinitialize();
}

/// Moves the control's center to this position, or as near as possible without leaving the window.
void CustomLayoutControl::MoveTo(Vec2 position)
{
    const Vec2 halfSize = Get<Area>()->Size() * (ScaledObject().Scale().x / 2);
    const Vec2 window = Screen::Size();
    position = {KeepInside(window.x, position.x, halfSize.x), KeepInside(window.y, position.y, halfSize.y)};
    const Vec2 oldLocalPosition = Object().LocalPosition();
    Object().SetPosition(position);
    // `DefaultPosition` subtracts this offset from the current position, so both must change by the same distance.
    m_OffsetFromDefault += Object().LocalPosition() - oldLocalPosition;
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
