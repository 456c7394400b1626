#include "engine/interface/key_navigation.h"

#include "engine/drawing/canvas.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/visible_control.h"

#include <utility>

namespace {
// The frame around the selected control. Lengths are in units.
constexpr Color FrameTint{1, 1, 1, 0.9f};
constexpr float FrameWidth = 4;
constexpr float FrameGap = 6;
constexpr float FrameCorner = 18;

// Return presses a control like a finger with this number. `KeyMap` also uses negative numbers, but never counts down this far.
constexpr int FingerForReturn = -1000000;

constexpr std::pair<Key, Vec2> Arrows[] = {{Key::Left, {-1, 0}}, {Key::Right, {1, 0}}, {Key::Up, {0, 1}}, {Key::Down, {0, -1}}};

Ref<SceneObject> g_Selected;
Ref<KeyNavigation> g_OpenedScreen;    // the screen that was opened last: see `ClearSelection`
bool g_WasWriting = false;            // in the last frame, the player typed in an `InputField`

/// Returns the controls that the arrow keys can select now, the frontmost last.
std::vector<Ref<SceneObject>> SelectableControls()
{
    std::vector<Ref<SceneObject>> selectable;
    const auto controls = LayOutVisibleControls();
    for (const auto& control : controls) {
        auto& object = control.Object();
        // Arrow keys only work on screens with a `KeyNavigation`.
        if (!Pointers::IsKeySelectable(object) || !object.GetInParents<KeyNavigation>())
            continue;
        // False if another control covers this one, or if it is scrolled out of view.
        const bool canBeTouched = Pointers::TargetAt(controls, object.Position()) == &object;
        if (canBeTouched)
            selectable.emplace_back(object);
    }
    return selectable;
}

bool Contains(const std::vector<Ref<SceneObject>>& controls, const Ref<SceneObject>& control)
{
    return std::ranges::find(controls, control) != controls.end();
}

/// Returns the frontmost control with a `DefaultControl`, or an empty `Ref`.
Ref<SceneObject> FindDefaultControl(const std::vector<Ref<SceneObject>>& controls)
{
    const auto found = std::find_if(controls.rbegin(), controls.rend(),
                                    [](const auto& control) { return control->template Get<DefaultControl>() != nullptr; });
    return found == controls.rend() ? nullptr : *found;
}

/// Returns 0 if the control belongs directly to the screen that was opened last, 1 if it belongs to a part of that screen with a
/// `KeyNavigation` of its own, and so on. Controls of other screens get the highest possible number.
int DepthInOpenedScreen(const Ref<SceneObject>& control)
{
    int depth = 0;
    for (const SceneObject* object = control.Get(); object; object = object->Parent()) {
        const auto navigation = object->Get<KeyNavigation>();
        if (!navigation)
            continue;
        if (navigation == g_OpenedScreen)
            return depth;
        ++depth;
    }
    return std::numeric_limits<int>::max();
}

bool IsChosen(const Ref<SceneObject>& object)
{
    const auto button = object->Get<Button>();
    return button && button->m_IsChosen;
}

Rect ScreenBounds(const SceneObject& control) { return TransformedBounds(control.ToWorld(), control.Get<Area>()->Bounds()); }

/// The coordinate along `direction` at which a box ends.
float FarEdge(const Rect& box, Vec2 direction) { return std::max(Dot(box.Min, direction), Dot(box.Max, direction)); }
/// The free space between two boxes if `to` lies in this direction from `from`. Negative if it doesn't, or if they overlap.
float GapAhead(const Rect& from, const Rect& to, Vec2 direction)
{
    const float nearEdge = -FarEdge(to, direction * -1);
    return nearEdge - FarEdge(from, direction);
}
/// The free space between two boxes along an axis, whichever of them comes first. Negative if they overlap.
float GapOnAxis(const Rect& a, const Rect& b, Vec2 axis) { return std::max(GapAhead(a, b, axis), GapAhead(a, b, axis * -1)); }

/// The free space between two boxes along the axis at a right angle to `direction`. Negative if they overlap on that axis.
float GapAside(const Rect& a, const Rect& b, Vec2 direction) { return GapOnAxis(a, b, {direction.y, direction.x}); }

/// Whether a control lies in this direction from another one.
bool IsAhead(const Rect& from, const Rect& to, Vec2 direction)
{
    constexpr float MaxOverlap = 8;    // units; neighbors may overlap this much
    if (GapAhead(from, to, direction) >= -MaxOverlap)
        return true;
    const bool isBeside = GapAside(from, to, direction) >= 0;
    if (isBeside)
        return false;
    // The controls overlap, for example because a small button lies on a larger one. Then `to` is ahead if its middle is farther away in
    // this direction than to the side.
    const Vec2 offset = to.Center() - from.Center();
    const float distanceAhead = Dot(offset, direction);
    const float distanceAside = std::abs(Cross(offset, direction));
    return distanceAhead > distanceAside;
}

/// Whether an arrow key in this direction can lead from one control to another.
bool CanArrowLeadTo(const Rect& from, const Rect& to, Vec2 direction, bool isOnSameScreen)
{
    constexpr float MaxColumnGap = 400;    // units; controls that lie farther to the side belong to another column
    if (!IsAhead(from, to, direction))
        return false;
    const bool isUpOrDown = direction.x == 0;
    const float gapAside = GapAside(from, to, direction);
    if (isOnSameScreen) {
        const bool isInOtherColumn = isUpOrDown && gapAside > MaxColumnGap;
        return !isInOtherColumn;
    }
    // For example the bar above all pages: the up key leads there from every column of the page, but left and right must not.
    const bool isAtSameHeight = !isUpOrDown && gapAside <= 0;
    return isUpOrDown || isAtSameHeight;
}

/// Returns how far an arrow key in this direction has to go from one control to another.
float ArrowDistance(const Rect& from, const Rect& to, Vec2 direction)
{
    constexpr float MiddleWeight = 0.01f;    // small: the distance of the middles only decides between equal gaps
    const float gap = std::max(GapAhead(from, to, direction), 0.0f) + std::max(GapAside(from, to, direction), 0.0f);
    return gap + MiddleWeight * Distance(from.Center(), to.Center());
}

/// Returns the outermost `KeyNavigation` above the control. Controls with the same one belong to the same screen.
const KeyNavigation* ScreenOf(const SceneObject& control)
{
    const KeyNavigation* screen = nullptr;
    for (const SceneObject* object = &control; object; object = object->Parent()) {
        if (const auto navigation = object->Get<KeyNavigation>())
            screen = navigation.Get();
    }
    return screen;
}

/// Returns the default button of the row of buttons to which `button` belongs, or `button` itself if the row has none.
Ref<SceneObject> DefaultButtonInRow(const std::vector<Ref<SceneObject>>& controls, const Ref<SceneObject>& button)
{
    const auto defaultButton = std::ranges::find_if(controls, [&](const Ref<SceneObject>& other) {
        if (other->Parent() != button->Parent() || !other->Get<DefaultControl>())
            return false;
        constexpr Vec2 vertical{0, 1};
        const float verticalGap = GapOnAxis(ScreenBounds(*button), ScreenBounds(*other), vertical);
        return verticalGap < 0;    // they lie at the same height
    });
    return defaultButton == controls.end() ? button : *defaultButton;
}

bool IsOnScreenOfSelected(const Ref<SceneObject>& control) { return ScreenOf(*control) == ScreenOf(*g_Selected); }

/// Returns the reachable control that is nearest to the selected one in this direction. Controls on other screens, such as the bar above
/// all pages, are only returned if there is none on the same screen.
Ref<SceneObject> NearestOf(const std::vector<Ref<SceneObject>>& reachable, Vec2 direction)
{
    const auto sortKey = [&](const auto& control) {
        const bool isOnOtherScreen = !IsOnScreenOfSelected(control);    // `false` comes first
        return std::pair(isOnOtherScreen, ArrowDistance(ScreenBounds(*g_Selected), ScreenBounds(*control), direction));
    };
    return *std::ranges::min_element(reachable, {}, sortKey);
}

/// Returns the control that an arrow key in this direction selects next, or an empty `Ref`. This is the nearest one, but if left or right
/// enters another row of buttons, it is the default button of that row.
Ref<SceneObject> FindNext(const std::vector<Ref<SceneObject>>& controls, Vec2 direction)
{
    std::vector<Ref<SceneObject>> reachable;
    std::ranges::copy_if(controls, std::back_inserter(reachable), [&](const auto& control) {
        return control != g_Selected &&
               CanArrowLeadTo(ScreenBounds(*g_Selected), ScreenBounds(*control), direction, IsOnScreenOfSelected(control));
    });
    if (reachable.empty())
        return nullptr;
    const auto nearest = NearestOf(reachable, direction);
    const bool entersOtherRow = direction.x != 0 && nearest->Parent() != g_Selected->Parent();
    return entersOtherRow ? DefaultButtonInRow(reachable, nearest) : nearest;
}

/// Returns the controls of a list that can be selected and are in view. Leaves out the list itself, and the controls of a list inside this
/// one.
std::vector<Ref<SceneObject>> ControlsInView(const ScrollView& list)
{
    auto controls = SelectableControls();    // has no controls that are scrolled out of view
    std::erase_if(controls, [&](const auto& control) {
        return control.Get() == &list.Object() || control->template GetInParents<ScrollView>() != &list;
    });
    return controls;
}

/// Returns the control of a list that lies next to the selected one in this direction. If none is in view, scrolls until one is. At the end
/// of the list, returns an empty `Ref`.
Ref<SceneObject> ScrollToNext(ScrollView& list, Vec2 direction)
{
    for (;;) {
        const auto next = FindNext(ControlsInView(list), direction);
        if (next) {
            list.ScrollTo(*next->Get<Area>());
            return next;
        }
        const bool hasScrolled = list.TryUseArrow(direction);    // scrolls one step, unless the list is at its end
        if (!hasScrolled)
            return nullptr;
    }
}

/// Selects the default control. If there is none, selects a control of the screen that was opened last, if possible the button that shows
/// the current choice.
void SelectFirst(const std::vector<Ref<SceneObject>>& controls)
{
    g_Selected = FindDefaultControl(controls);
    if (g_Selected)
        return;
    // Controls in nested parts of the screen come later, and controls of other screens last.
    const auto sortKey = [](const auto& control) {
        const bool isNotChosen = !IsChosen(control);    // `false` comes first
        return std::pair(DepthInOpenedScreen(control), isNotChosen);
    };
    g_Selected = *std::ranges::min_element(controls, {}, sortKey);
}

/// Presses the selected control. If none is selected, presses the default control.
void PressSelected()
{
    const auto controls = SelectableControls();
    const auto pressed = Contains(controls, g_Selected) ? g_Selected : FindDefaultControl(controls);
    if (pressed)
        Pointers::Tap(*pressed, FingerForReturn);
}

/// Lets the selected control use the key itself, as a slider does. Returns false if it doesn't.
bool TryUseArrowInSelected(Vec2 direction)
{
    bool isUsed = false;
    g_Selected->Each<PointerTarget>([&](PointerTarget& target) { isUsed |= target.TryUseArrow(direction); });
    return isUsed;
}

/// Selects the first control of a list that is in view, if there is one.
void SelectFirstInView(const ScrollView& list)
{
    const auto rows = ControlsInView(list);
    if (!rows.empty())
        g_Selected = rows.front();
}

/// Selects the next control in this direction. If the selected control is in a list, up and down scroll this list to its end before they
/// leave it.
void SelectNext(Vec2 direction)
{
    const auto list = direction.y != 0 ? g_Selected->GetInParents<ScrollView>() : nullptr;
    auto next = list ? ScrollToNext(*list, direction) : nullptr;
    if (!next)
        next = FindNext(SelectableControls(), direction);
    if (next)
        g_Selected = next;
}
}

void KeyNavigation::ClearSelection()
{
    g_Selected = nullptr;
    g_OpenedScreen = this;
}

/// Called in each frame: the arrow keys select a control, and Return presses it.
void KeyNavigation::Advance()
{
    const auto events = Input::Events();
    const bool wasTouched = std::ranges::any_of(events, [](const auto& event) { return event.What == InputEvent::Kind::TouchBegan; });
    if (wasTouched)
        g_Selected = nullptr;    // players who touch or click don't need the frame around the selected control
    // In the frame in which the player ends a text with Return, the field has lost the focus already. The key must not press a button, too.
    const bool isWriting = InputField::Focused() != nullptr;
    const bool isKeyForText = isWriting || g_WasWriting;
    g_WasWriting = isWriting;
    if (isKeyForText)
        return;
    for (const auto& [key, direction] : Arrows) {
        if (Input::WasPressed(key))
            HandleArrow(direction);
    }
    const bool isReturnPressed = Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter);
    if (isReturnPressed)
        PressSelected();
}

void KeyNavigation::HandleArrow(Vec2 direction)
{
    const auto controls = SelectableControls();
    if (controls.empty())
        return;
    if (!Contains(controls, g_Selected)) {
        SelectFirst(controls);
        return;
    }
    const bool isUsed = TryUseArrowInSelected(direction);    // for example by a slider, or by a list that scrolls
    if (!isUsed)
        SelectNext(direction);
    else if (const auto list = g_Selected->Get<ScrollView>())
        SelectFirstInView(*list);    // the arrow has scrolled the list, so controls in it may have come into view
}

/// Draws a frame around the selected control, unless another control covers it.
void KeyNavigation::Draw(Canvas& canvas, const std::vector<VisibleControl>& controls)
{
    for (const auto& control : controls) {
        if (&control.Object() != g_Selected.Get())
            continue;
        const bool isCovered = Pointers::TargetAt(controls, g_Selected->Position()) != g_Selected.Get();
        if (isCovered)
            continue;
        const Rect area = control.Box->Bounds();
        const Vec2 gap{FrameGap, FrameGap};
        canvas.SetView(control.ToScreen);
        canvas.Frame({area.Min - gap, area.Max + gap}, FrameCorner, FrameWidth, FrameTint);
    }
}
