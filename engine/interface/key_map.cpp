#include "engine/interface/key_map.h"

#include "engine/core/guard.h"
#include "engine/interface/area.h"
#include "engine/interface/input_field.h"

namespace {
std::vector<Ref<KeyMap>> g_Maps;    // the active ones
int g_LastFinger = 0;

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

void KeyMap::Push(Key key, Ref<Joystick> stick, Vec2 direction) { m_Rows.push_back({key, stick->Object(), direction, true}); }

void KeyMap::Push(Key key, Ref<Joystick> stick, std::function<Vec2()> aim)
{
    m_Rows.push_back({key, stick->Object(), {}, true, std::move(aim)});
}

void KeyMap::OnEnable() { g_Maps.push_back(this); }

void KeyMap::OnDisable()
{
    std::erase_if(g_Maps, [this](const auto& map) { return !map || map == this; });
    for (auto& row : m_Rows)
        UpdateRow(row, false, false);
    UpdateRow(m_Mouse, false, false);
    PushSticks();
}

void KeyMap::PressAll()
{
    const auto maps = g_Maps;
    for (const auto& map : maps) {
        if (map)
            Guarded("KeyMap", [&] { map->Update(); });
    }
}

void KeyMap::Update()
{
    const bool takesKeys = !s_IsResting && !InputField::Focused();
    for (size_t i = 0; i < m_Rows.size(); ++i) {
        const Key key = m_Rows[i].Button;
        if (m_Rows[i].Aim)
            m_Rows[i].Push = m_Rows[i].Aim();
        UpdateRow(m_Rows[i], takesKeys && Input::IsHeld(key), takesKeys && Input::WasPressed(key));
    }

    const auto mouse = Input::MousePosition();
    const bool isOutside = !s_IsResting && m_Choose && mouse && Pointers::IsOutside(Input::Mouse);
    const Use use = isOutside ? m_Choose(*mouse) : Use{};
    if (use.Control != m_Mouse.Control) {
        UpdateRow(m_Mouse, false, false);
        m_Mouse.Control = use.Control;
    }
    m_Mouse.Push = use.Push;
    UpdateRow(m_Mouse, isOutside, false);
    PushSticks();
}

void KeyMap::UpdateRow(Row& row, bool isHeld, bool wasPressed)
{
    const bool canBeUsed = CanBeUsed(row.Control);
    if (const auto stick = canBeUsed && row.Push != Vec2{} ? row.Control->Get<Joystick>() : nullptr) {
        if (isHeld)
            m_Sticks.push_back({stick, row.Push, true});
        return;
    }
    if (!row.Holds) {
        if (wasPressed && canBeUsed) {    // whole at once: a click must not wait for the key to come up
            Pointers::Press(*row.Control, --g_LastFinger);
            Pointers::Release(g_LastFinger);
        }
    } else if (canBeUsed && (isHeld || wasPressed) && !row.IsDown) {
        row.IsDown = true;
        row.Finger = --g_LastFinger;
        Pointers::Press(*row.Control, row.Finger);
    }
    if (row.IsDown && !(isHeld && canBeUsed)) {
        row.IsDown = false;
        Pointers::Release(row.Finger);
    }
}

void KeyMap::PushSticks()
{
    // The list holds the sticks of the last frame, then an entry for each key that is down.
    std::vector<PushedStick> sums;
    for (const auto& pushed : std::exchange(m_Sticks, {})) {
        const auto sum = std::find_if(sums.begin(), sums.end(), [&](const auto& other) { return other.Stick == pushed.Stick; });
        if (sum == sums.end()) {
            sums.push_back(pushed);
        } else {
            sum->Push += pushed.Push;
            sum->IsHeld |= pushed.IsHeld;
        }
    }
    for (const auto& [stick, push, isHeld] : sums) {
        if (!stick || !stick->Object().IsActive())    // a hidden one has sprung back, and throws nothing
            continue;
        if (isHeld) {
            stick->Deflect(push);
            m_Sticks.push_back({stick, {}, false});
        } else {
            stick->LetGo();
        }
    }
}
