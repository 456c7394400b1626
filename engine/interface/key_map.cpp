#include "engine/interface/key_map.h"

#include "engine/core/guard.h"
#include "engine/interface/area.h"
#include "engine/interface/input_field.h"

namespace {
std::vector<Ref<KeyMap>> g_ActiveMaps;
int g_LastFinger = 0;    // the number for `Pointers::Press` that was used last

/// Keys press controls like fingers, with negative numbers.
int NextKeyFinger() { return --g_LastFinger; }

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

/// Called in each frame: presses and releases the controls for the keys and the mouse.
void KeyMap::Update()
{
    const bool takesKeys = s_IsEnabled && !InputField::Focused();
    for (size_t i = 0; i < m_Rows.size(); ++i) {
        Row& row = m_Rows[i];
        if (row.GetPush)
            row.Push = row.GetPush();
        const bool isHeld = takesKeys && Input::IsHeld(row.MappedKey);
        const bool wasPressed = takesKeys && Input::WasPressed(row.MappedKey);
        UpdateRow(row, isHeld, wasPressed);
    }
    UpdateMouse();
    PushSticks();
}

/// While the mouse button is held, presses the control that `m_ChooseMouseAction` chooses for the mouse position.
void KeyMap::UpdateMouse()
{
    const auto position = Input::MousePosition();
    const bool isButtonFree = Pointers::IsOutsideControls(Input::Mouse);    // the button is held, but presses no control by itself
    const bool isMouseUsed = s_IsEnabled && m_ChooseMouseAction && position && isButtonFree;
    const MouseAction action = isMouseUsed ? m_ChooseMouseAction(*position) : MouseAction{};
    if (action.Control != m_Mouse.Control) {
        ReleaseRow(m_Mouse);
        m_Mouse.Control = action.Control;
    }
    m_Mouse.Push = action.Push;
    UpdateRow(m_Mouse, isMouseUsed);
}

/// Presses or releases the control of a key. `isHeld`: the key is down now. `wasPressed`: it was pressed in this frame.
void KeyMap::UpdateRow(Row& row, bool isHeld, bool wasPressed)
{
    const bool canBeUsed = CanBeUsed(row.Control);
    const auto stick = canBeUsed && row.Push != Vec2{} ? row.Control->Get<Joystick>() : nullptr;
    if (stick) {
        if (isHeld)
            m_Pushes.push_back({.Stick = stick, .Direction = row.Push});    // `PushSticks` moves the stick
        return;
    }
    if (!row.Holds) {
        if (canBeUsed && wasPressed)
            Pointers::Tap(*row.Control, NextKeyFinger());
        return;
    }
    // A key that was pressed and released within this frame presses the control here and releases it below.
    if (canBeUsed && (isHeld || wasPressed) && !row.IsDown) {
        row.IsDown = true;
        row.Finger = NextKeyFinger();
        Pointers::Press(*row.Control, row.Finger);
    }
    const bool staysDown = canBeUsed && isHeld;
    if (row.IsDown && !staysDown) {
        row.IsDown = false;
        Pointers::Release(row.Finger);
    }
}

void KeyMap::ReleaseRow(Row& row)
{
    constexpr bool IsHeld = false;
    UpdateRow(row, IsHeld);
}

/// Deflects the sticks that keys or the mouse push now, and lets go of those that were pushed only in the last frame.
void KeyMap::PushSticks()
{
    const auto pushes = std::exchange(m_Pushes, {});
    auto sticks = std::exchange(m_DeflectedSticks, {});    // those of the last frame, to which the loop adds the new ones
    for (const auto& push : pushes) {
        if (std::ranges::find(sticks, push.Stick) == sticks.end())
            sticks.push_back(push.Stick);
    }
    const auto totalPushOf = [&](const Ref<Joystick>& stick) {
        std::optional<Vec2> total;
        for (const auto& push : pushes) {
            if (push.Stick == stick)
                total = total.value_or(Vec2{}) + push.Direction;
        }
        return total;
    };
    for (const auto& stick : sticks) {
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
