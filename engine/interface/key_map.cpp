#include "engine/interface/key_map.h"

#include "engine/core/guard.h"
#include "engine/interface/area.h"
#include "engine/interface/input_field.h"

namespace {
std::vector<Ref<KeyMap>> g_ActiveMaps;
int g_LastFinger = 0;    // the last number that `NewFingerForKey` has returned

/// A key presses a control like a finger. Returns a new number for that finger. It is negative, because real fingers have positive numbers.
int NewFingerForKey() { return --g_LastFinger; }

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
    m_Mappings.push_back({.MappedKey = key, .Control = stick->Object(), .StickDirection = direction, .HoldsControl = true});
}

void KeyMap::MapPush(Key key, Ref<Joystick> stick, std::function<Vec2()> getDirection)
{
    m_Mappings.push_back(
        {.MappedKey = key, .Control = stick->Object(), .HoldsControl = true, .ComputeStickDirection = std::move(getDirection)});
}

void KeyMap::OnEnable() { g_ActiveMaps.push_back(this); }

void KeyMap::OnDisable()
{
    std::erase_if(g_ActiveMaps, [this](const auto& map) { return !map || map == this; });
    for (auto& mapping : m_Mappings)
        ReleaseMapping(mapping);
    ReleaseMapping(m_Mouse);
    PushSticks();    // releases the sticks, because no key pushes them now
}

void KeyMap::UpdateAll()
{
    const auto maps = g_ActiveMaps;    // a copy: pressing a control may add or remove maps
    for (const auto& map : maps) {
        if (map)
            RunOrLogError("KeyMap", [&] { map->Update(); });
    }
}

/// Called in each frame: presses and releases the controls for the keys and the mouse.
void KeyMap::Update()
{
    const bool takesKeys = s_IsEnabled && !InputField::Focused();
    // Pressing a control may add mappings. That would invalidate iterators, but not `mapping`, because `m_Mappings` is a deque.
    for (size_t i = 0; i < m_Mappings.size(); ++i) {
        Mapping& mapping = m_Mappings[i];
        if (mapping.ComputeStickDirection)    // for a direction that changes, for example towards the mouse
            mapping.StickDirection = mapping.ComputeStickDirection();
        const bool isHeld = takesKeys && Input::IsHeld(mapping.MappedKey);
        const bool wasPressed = takesKeys && Input::WasPressed(mapping.MappedKey);
        UpdateMapping(mapping, isHeld, wasPressed);
    }
    UpdateMouse();
    PushSticks();
}

/// Presses the control that `m_ChooseMouseAction` returns for the position of the mouse, while the mouse button is held outside all
/// controls.
void KeyMap::UpdateMouse()
{
    const auto position = Input::MousePosition();
    const bool isHeldOutsideControls = Pointers::IsOutsideControls(Input::Mouse);    // the button was pressed where no control is
    const bool isMouseUsed = s_IsEnabled && m_ChooseMouseAction && position && isHeldOutsideControls;
    const MouseAction action = isMouseUsed ? m_ChooseMouseAction(*position) : MouseAction{};
    if (action.Control != m_Mouse.Control) {
        ReleaseMapping(m_Mouse);
        m_Mouse.Control = action.Control;
    }
    m_Mouse.StickDirection = action.StickDirection;
    UpdateMapping(m_Mouse, isMouseUsed);
}

/// Lets a key act on its control: pushes a joystick, holds a button down as long as the key, or presses a button only for a moment.
/// `isHeld`: the key is down now. `wasPressed`: it was pressed in this frame, and may have been released since.
void KeyMap::UpdateMapping(Mapping& mapping, bool isHeld, bool wasPressed)
{
    if (!CanBeUsed(mapping.Control)) {
        constexpr bool IsHeld = false, WasPressed = false;
        HoldControl(mapping, IsHeld, WasPressed);    // releases the control if the key has held it down until now
        return;
    }
    const auto stick = mapping.StickDirection != Vec2{} ? mapping.Control->Get<Joystick>() : nullptr;
    if (stick) {
        if (isHeld)
            m_Pushes.push_back({.Stick = stick, .Direction = mapping.StickDirection});    // `PushSticks` sums up the pushes of all keys
    } else if (mapping.HoldsControl) {
        HoldControl(mapping, isHeld, wasPressed);
    } else if (wasPressed) {
        Pointers::Tap(*mapping.Control, NewFingerForKey());    // a key presses a control like a finger
    }
}

/// Presses the control when the key goes down, and releases it when the key is up again.
void KeyMap::HoldControl(Mapping& mapping, bool isHeld, bool wasPressed)
{
    // A key that was pressed and released within this frame presses the control here and releases it below.
    if ((isHeld || wasPressed) && !mapping.IsDown) {
        mapping.IsDown = true;
        mapping.Finger = NewFingerForKey();
        Pointers::Press(*mapping.Control, mapping.Finger);
    }
    if (mapping.IsDown && !isHeld) {
        mapping.IsDown = false;
        Pointers::Release(mapping.Finger);
    }
}

void KeyMap::ReleaseMapping(Mapping& mapping)
{
    constexpr bool IsHeld = false;
    UpdateMapping(mapping, IsHeld);
}

/// Deflects the sticks that keys or the mouse push now, and lets go of those that were pushed only in the last frame.
void KeyMap::PushSticks()
{
    const auto pushes = std::exchange(m_Pushes, {});
    auto sticksToUpdate = std::exchange(m_DeflectedSticks, {});    // those of the last frame; the loop adds those that are pushed now
    for (const auto& push : pushes) {
        if (std::ranges::find(sticksToUpdate, push.Stick) == sticksToUpdate.end())
            sticksToUpdate.push_back(push.Stick);
    }
    const auto totalPushOf = [&](const Ref<Joystick>& stick) {
        std::optional<Vec2> total;
        for (const auto& push : pushes) {
            if (push.Stick == stick)
                total = total.value_or(Vec2{}) + push.Direction;
        }
        return total;
    };
    for (const auto& stick : sticksToUpdate) {
        if (!stick || !stick->Object().IsActive())    // a stick that was hidden has sprung back by itself
            continue;
        const auto push = totalPushOf(stick);
        if (push) {
            stick->Deflect(*push);
            m_DeflectedSticks.push_back(stick);
        } else {
            stick->LetGo();
        }
    }
}
