#include "engine/interface/key_map.h"

#include "engine/core/guard.h"
#include "engine/interface/area.h"
#include "engine/interface/input_field.h"

namespace {
std::vector<Ref<KeyMap>> g_ActiveMaps;
int g_LastFinger = 0;    // the number for `Pointers::Press` that was used last; those of keys are negative

/// Whether the control is visible and interactable, and so are all its parents.
bool CanBeUsed(const Ref<SceneObject>& control)
{
    if (!control || !control->IsActive())
        return false;
    for (const SceneObject* object = control.Get(); object; object = object->Parent()) {
        const auto area = object->Get<Area>();
        if (area && (!area->IsInteractable() || area->Alpha() <= 0))
            return false;
    }
    return true;
}
}

void KeyMap::MapPush(Key key, Ref<Joystick> stick, Vec2 direction)
{
    m_Rows.push_back({.MappedKey = key, .Control = stick->Object(), .Push = direction, .Holds = true});
}

void KeyMap::MapPush(Key key, Ref<Joystick> stick, std::function<Vec2()> getDirection)
{
    m_Rows.push_back({.MappedKey = key, .Control = stick->Object(), .Holds = true, .GetPush = std::move(getDirection)});
}

void KeyMap::OnEnable() { g_ActiveMaps.push_back(this); }

void KeyMap::OnDisable()
{
    std::erase_if(g_ActiveMaps, [this](const auto& map) { return !map || map == this; });
    for (auto& row : m_Rows)
        ReleaseRow(row);
    ReleaseRow(m_Mouse);
    PushSticks();    // releases the sticks, because no key pushes them now
}

void KeyMap::UpdateAll()
{
    const auto maps = g_ActiveMaps;    // a copy: pressing a control may add or remove maps
    for (const auto& map : maps) {
        if (map)
            TryRun("KeyMap", [&] { map->Update(); });
    }
}

/// Called in each frame: presses and releases the controls for the keys, then the one for the mouse. `Push` says how far and in
/// which direction a key or the mouse pushes a joystick.
void KeyMap::Update()
{
    const bool takesKeys = s_IsEnabled && !InputField::Focused();
    for (size_t i = 0; i < m_Rows.size(); ++i) {
        Row& row = m_Rows[i];
        if (row.GetPush)
            row.Push = row.GetPush();
        UpdateRow(row, takesKeys && Input::IsHeld(row.MappedKey), takesKeys && Input::WasPressed(row.MappedKey));
    }

    const auto mouse = Input::MousePosition();
    // `IsOutsideControls` is true while the mouse button is held, if it was pressed where no control is.
    const bool isMouseUsed = s_IsEnabled && m_ChooseMouseAction && mouse && Pointers::IsOutsideControls(Input::Mouse);
    const MouseAction action = isMouseUsed ? m_ChooseMouseAction(*mouse) : MouseAction{};
    if (action.Control != m_Mouse.Control) {
        ReleaseRow(m_Mouse);
        m_Mouse.Control = action.Control;
    }
    m_Mouse.Push = action.Push;
    constexpr bool WasPressed = false;    // only matters for rows that don't hold their control
    UpdateRow(m_Mouse, isMouseUsed, WasPressed);
    PushSticks();
}

/// Presses or releases a control. A joystick with a `Push` isn't pressed: `PushSticks` moves it later in this frame. `isHeld`: its key is
/// down now. `wasPressed`: the key was pressed in this frame.
void KeyMap::UpdateRow(Row& row, bool isHeld, bool wasPressed)
{
    const bool canBeUsed = CanBeUsed(row.Control);
    const auto stick = canBeUsed && row.Push != Vec2{} ? row.Control->Get<Joystick>() : nullptr;
    if (stick) {
        if (isHeld)
            m_Sticks.push_back({.Stick = stick, .Push = row.Push, .IsHeld = true});
        return;
    }
    if (!row.Holds) {    // the key only taps the control
        if (canBeUsed && wasPressed) {
            const int finger = --g_LastFinger;    // keys press controls like fingers, with negative numbers
            Pointers::Press(*row.Control, finger);
            Pointers::Release(finger);
        }
        return;
    }
    // A key that was pressed and released within this frame presses the control here and releases it below.
    if (canBeUsed && (isHeld || wasPressed) && !row.IsDown) {
        row.IsDown = true;
        row.Finger = --g_LastFinger;
        Pointers::Press(*row.Control, row.Finger);
    }
    if (row.IsDown && !(isHeld && canBeUsed)) {    // also released if the control was hidden while the key is held
        row.IsDown = false;
        Pointers::Release(row.Finger);
    }
}

void KeyMap::ReleaseRow(Row& row)
{
    constexpr bool IsHeld = false;
    constexpr bool WasPressed = false;
    UpdateRow(row, IsHeld, WasPressed);
}

/// Deflects the sticks that keys or the mouse push now, and lets go of those that were pushed only in the last frame.
void KeyMap::PushSticks()
{
    // `m_Sticks` contains the sticks that were pushed in the last frame, and an entry for each key that pushes a stick now. The pushes on
    // one stick are added.
    const auto pushedSticks = std::exchange(m_Sticks, {});
    std::vector<PushedStick> sums;
    for (const auto& pushed : pushedSticks) {
        const auto sum = std::find_if(sums.begin(), sums.end(), [&](const auto& other) { return other.Stick == pushed.Stick; });
        if (sum == sums.end()) {
            sums.push_back(pushed);
        } else {
            sum->Push += pushed.Push;
            sum->IsHeld |= pushed.IsHeld;
        }
    }
    for (const auto& [stick, push, isHeld] : sums) {
        if (!stick || !stick->Object().IsActive())    // a stick that was hidden has sprung back without `OnRelease`
            continue;
        if (isHeld) {
            stick->Deflect(push);
            // With this entry, the next frame lets go of the stick if no key pushes it any more.
            m_Sticks.push_back({.Stick = stick, .Push = {}, .IsHeld = false});
        } else {
            stick->LetGo();
        }
    }
}
