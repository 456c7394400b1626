#include "engine/interface/key_walk.h"

#include "engine/drawing/canvas.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/seen.h"

#include <utility>

namespace {
constexpr Color RingTint{1, 1, 1, 0.9f};
constexpr float RingWidth = 4, RingGap = 6, RingCorner = 18;
constexpr int Finger = -1000000;    // below those of the key maps

constexpr std::pair<Key, Vec2> Arrows[] = {{Key::Left, {-1, 0}}, {Key::Right, {1, 0}}, {Key::Up, {0, 1}}, {Key::Down, {0, -1}}};

Ref<SceneObject> g_Chosen;
Ref<KeyWalk> g_Begin;
bool g_IsWriting = false;    // the player, in a field

bool TakesKeys(const SceneObject& object)
{
    bool takes = false;
    object.Each<PointerTarget>([&](const PointerTarget& target) { takes |= target.TakesKeys(); });
    return takes;
}

std::vector<Ref<SceneObject>> Reachable()
{
    std::vector<Ref<SceneObject>> all;
    const auto seen = SeenControls();
    for (const auto& control : seen) {
        auto& object = control.Object();
        if (TakesKeys(object) && object.GetInParents<KeyWalk>() && Pointers::TargetAt(seen, object.Position()) == &object)
            all.emplace_back(object);
    }
    return all;
}

bool Holds(const std::vector<Ref<SceneObject>>& all, const Ref<SceneObject>& object) { return std::ranges::find(all, object) != all.end(); }

Ref<SceneObject> FirstChoiceOf(const std::vector<Ref<SceneObject>>& all)
{
    const auto found =
        std::find_if(all.rbegin(), all.rend(), [](const auto& object) { return object->template Get<FirstChoice>() != nullptr; });
    return found == all.rend() ? nullptr : *found;
}

/// How many walks a control lies deeper than the one that a new screen has opened; those of other screens come last.
int DepthOf(const Ref<SceneObject>& object)
{
    int depth = 0;
    for (const SceneObject* at = object.Get(); at; at = at->Parent()) {
        const auto walk = at->Get<KeyWalk>();
        if (walk && walk == g_Begin)
            return depth;
        depth += walk != nullptr;
    }
    return std::numeric_limits<int>::max();
}

bool IsChosen(const Ref<SceneObject>& object)
{
    const auto button = object->Get<Button>();
    return button && button->m_IsChosen;
}

Rect Outline(const SceneObject& object) { return Around(object.ToWorld(), object.Get<Area>()->Bounds()); }

float End(const Rect& box, Vec2 direction) { return std::max(Dot(box.Min, direction), Dot(box.Max, direction)); }
/// What is free between the two; less than nothing where they lie beside each other.
float Gap(const Rect& from, const Rect& to, Vec2 direction) { return -End(to, direction * -1) - End(from, direction); }
float Apart(const Rect& a, const Rect& b, Vec2 axis) { return std::max(Gap(a, b, axis), Gap(a, b, axis * -1)); }

/// How far it is for somebody who looks in this direction; what doesn't lie ahead is out of reach. The next row is next, however
/// wide its controls are.
float Way(const Rect& from, const Rect& to, Vec2 direction, bool isOnSameScreen)
{
    constexpr float Overlap = 8, MiddleCost = 0.01f;    // of two that lie as near, the one whose middle does
    constexpr float OtherColumn = 400;
    const Vec2 step = to.Center() - from.Center();
    const float ahead = Gap(from, to, direction), aside = Apart(from, to, {direction.y, direction.x});
    const bool isWithin = aside < 0 && Dot(step, direction) > std::abs(Cross(step, direction));    // a button on a larger one
    if (ahead < -Overlap && !isWithin)
        return INFINITY;
    // Below the last row of a column nothing follows, and the bar above all pages doesn't lie beside them.
    if (direction.x == 0 ? isOnSameScreen && aside > OtherColumn : !isOnSameScreen && aside > 0)
        return INFINITY;
    return std::max(ahead, 0.0f) + std::max(aside, 0.0f) + MiddleCost * step.Length();
}

/// The outermost walk that it stands in.
const KeyWalk* ScreenOf(const SceneObject& object)
{
    const KeyWalk* screen = nullptr;
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        if (const auto walk = at->Get<KeyWalk>())
            screen = walk.Get();
    }
    return screen;
}

/// None if nothing lies there. Another screen, as the bar above all pages, comes after what lies there on this one.
Ref<SceneObject> Next(const std::vector<Ref<SceneObject>>& all, Vec2 direction)
{
    const Rect from = Outline(*g_Chosen);
    const auto isOnSameScreen = [&](const auto& object) { return ScreenOf(*object) == ScreenOf(*g_Chosen); };
    const auto way = [&](const auto& object) {
        return object == g_Chosen ? INFINITY : Way(from, Outline(*object), direction, isOnSameScreen(object));
    };
    const auto order = [&](const auto& object) {
        const float length = way(object);
        return std::pair(length == INFINITY || !isOnSameScreen(object), length);
    };
    const auto next = std::ranges::min_element(all, {}, order);
    if (next == all.end() || way(*next) == INFINITY)
        return nullptr;
    const SceneObject* row = (*next)->Parent();
    if (direction.x == 0 || row == g_Chosen->Parent())
        return *next;
    // Whoever comes to a row of buttons from its side means the one that Return alone would press.
    const auto main = std::ranges::find_if(all, [&](const auto& other) {
        return other->Parent() == row && other->template Get<FirstChoice>() && way(other) < INFINITY &&
               Apart(Outline(**next), Outline(*other), {0, 1}) < 0;
    });
    return main == all.end() ? *next : *main;
}

std::vector<Ref<SceneObject>> RowsOf(const ScrollView& list)
{
    auto rows = Reachable();
    std::erase_if(rows, [&](const auto& row) { return row.Get() == &list.Object() || row->template GetInParents<ScrollView>() != &list; });
    return rows;
}

/// The next one in a list, which scrolls until it is seen; none at the list's end.
Ref<SceneObject> NextIn(ScrollView& list, Vec2 direction)
{
    for (;;) {
        const auto rows = RowsOf(list);
        if (const auto next = Next(rows, direction)) {
            list.Reveal(*next->Get<Area>());
            return next;
        }
        if (!list.UseArrow(direction))
            return nullptr;
    }
}
}

void KeyWalk::BeginHere()
{
    g_Chosen = nullptr;
    g_Begin = this;
}

void KeyWalk::Advance()
{
    const auto events = Input::Events();
    if (std::ranges::any_of(events, [](const auto& event) { return event.What == InputEvent::Kind::TouchBegan; }))
        g_Chosen = nullptr;
    const bool wasWriting = std::exchange(g_IsWriting, InputField::Focused() != nullptr);
    if (wasWriting || g_IsWriting)    // the key that ends a text does nothing else
        return;
    for (const auto& [key, direction] : Arrows) {
        if (Input::WasPressed(key))
            Go(direction);
    }
    if (!Input::WasPressed(Key::Return) && !Input::WasPressed(Key::KeypadEnter))
        return;
    const auto all = Reachable();
    if (const auto pressed = Holds(all, g_Chosen) ? g_Chosen : FirstChoiceOf(all)) {
        Pointers::Press(*pressed, Finger);
        Pointers::Release(Finger);
    }
}

void KeyWalk::Go(Vec2 direction)
{
    const auto all = Reachable();
    if (all.empty())
        return;
    if (!Holds(all, g_Chosen)) {
        g_Chosen = FirstChoiceOf(all);
        if (!g_Chosen)
            g_Chosen = *std::ranges::min_element(all, {}, [](const auto& object) { return std::pair(DepthOf(object), !IsChosen(object)); });
        return;
    }
    bool isUsed = false;
    g_Chosen->Each<PointerTarget>([&](PointerTarget& target) { isUsed |= target.UseArrow(direction); });
    if (isUsed) {
        const auto scrolled = g_Chosen->Get<ScrollView>();
        if (const auto rows = scrolled ? RowsOf(*scrolled) : std::vector<Ref<SceneObject>>(); !rows.empty())
            g_Chosen = rows.front();    // it has come into sight
        return;
    }
    const auto list = direction.y != 0 ? g_Chosen->GetInParents<ScrollView>() : nullptr;
    auto next = list ? NextIn(*list, direction) : nullptr;
    if (!next)
        next = Next(Reachable(), direction);
    if (next)
        g_Chosen = next;
}

void KeyWalk::Draw(Canvas& canvas, const std::vector<SeenControl>& seen)
{
    for (const auto& control : seen) {
        if (&control.Object() != g_Chosen.Get() || Pointers::TargetAt(seen, g_Chosen->Position()) != g_Chosen.Get())
            continue;    // or a popup lies over it
        const Rect area = control.Box->Bounds();
        const Vec2 gap{RingGap, RingGap};
        canvas.SetView(control.ToScreen);
        canvas.Frame({area.Min - gap, area.Max + gap}, RingCorner, RingWidth, RingTint);
    }
}
