#include "engine/interface/scroll_view.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

namespace {
constexpr float WheelStep = 120;          // units that the content moves for each step of the mouse wheel
constexpr float GlideSeconds = 0.325f;    // after this time, a glide has lost two thirds of its speed
constexpr float MinGlideSpeed = 10;       // units per second; slower glides stop

/// Whether the arrow keys can select a control below `object` that is in view.
bool HasKeyTargetInView(const Area& view, const SceneObject& object)
{
    return std::ranges::any_of(object.Children(), [&](const auto& child) {
        const auto area = child->template Get<Area>();
        if (!child->IsActive() || (area && !area->IsInteractable()))
            return false;
        const bool isInView = view.Bounds().Contains(view.Object().ToLocal(child->Position()));
        return (isInView && Pointers::IsKeySelectable(*child)) || HasKeyTargetInView(view, *child);
    });
}
}

Ref<Area> ScrollView::Content() const
{
    const auto areas = ChildAreas(Object());
    return areas.empty() ? nullptr : areas.front();
}

Vec2 ScrollView::Excess() const
{
    const auto content = Content();
    if (!content)
        return {};
    const Vec2 excess = content->Size() - Get<Area>()->Size() + Vec2{m_BarWidth, 0};
    return {std::max(0.0f, excess.x), std::max(0.0f, excess.y)};
}

Vec2 ScrollView::Position() const
{
    if (m_RequestedPosition)
        return *m_RequestedPosition;
    const Vec2 excess = Excess();
    return {excess.x > 0 ? m_ScrolledDistance.x / excess.x : 0, excess.y > 0 ? 1 - m_ScrolledDistance.y / excess.y : 1};
}

/// Scrolls up or down just so far that the whole row is in view.
void ScrollView::ScrollTo(const Area& row)
{
    const float rowMiddle = Object().ToLocal(row.Object().Position()).y;
    const Rect view = Get<Area>()->Bounds();
    const float hiddenBelow = view.Min.y - (rowMiddle + row.Bounds().Min.y);
    const float hiddenAbove = rowMiddle + row.Bounds().Max.y - view.Max.y;
    // The content stops gliding.
    m_Velocity = {};
    m_ScrolledDistance.y += std::max(0.0f, hiddenBelow) - std::max(0.0f, hiddenAbove);    // counted downwards
}

/// Moves the content with a finger. Also measures its speed, because the content glides on with it when the finger is lifted.
void ScrollView::Drag(Vec2 movement)
{
    m_RequestedPosition.reset();                                           // cancels an earlier `SetPosition`
    const Vec2 contentMovement = movement / Object().Scale().x;            // from screen units to units of the view
    const Vec2 scrolledDistance{-contentMovement.x, contentMovement.y};    // how far the view moves over the content, to the right and down
    m_ScrolledDistance += scrolledDistance;
    const auto seconds = static_cast<float>(Time::RealNow() - m_MovedAt);
    if (seconds > 0) {
        constexpr float Smoothing = 0.5f;    // weight of the new speed; below 1, because touch screens report movements unevenly
        m_Velocity = Lerp(m_Velocity, scrolledDistance / seconds, Smoothing);
    }
    m_MovedAt = Time::RealNow();
}

void ScrollView::TurnWheel(float steps)
{
    m_RequestedPosition.reset();
    m_Velocity = {};
    m_ScrolledDistance.y -= steps * WheelStep;
}

bool ScrollView::IsKeySelectable() const { return Excess().y > 0 && !HasKeyTargetInView(*Get<Area>(), Object()); }

/// Scrolls one step up or down. Returns false if the content can't be scrolled farther in this direction.
bool ScrollView::TryUseArrow(Vec2 direction)
{
    const bool fitsIntoView = Excess().y == 0;
    if (direction.y == 0 || fitsIntoView)
        return false;
    const float position = Position().y;    // 0 is the lower end of the content, 1 the upper one
    const bool isAtEnd = direction.y > 0 ? position >= 1 : position <= 0;
    if (isAtEnd)
        return false;
    TurnWheel(direction.y);    // scrolls as far as one step of the mouse wheel
    return true;
}

void ScrollView::HoldStill()
{
    m_IsHeld = true;
    m_Velocity = {};
    m_MovedAt = Time::RealNow();
}

void ScrollView::LetGo()
{
    constexpr double MaxPauseSeconds = 0.1;    // if the finger hasn't moved for longer, the content doesn't glide on
    if (Time::RealNow() - m_MovedAt > MaxPauseSeconds)
        m_Velocity = {};
    m_IsHeld = false;
    m_MovedAt = Time::RealNow();
}

/// Moves the content on after the finger was lifted, slower and slower.
void ScrollView::GlideAfterDrag()
{
    if (m_IsHeld || m_Velocity == Vec2{})
        return;
    const auto seconds = static_cast<float>(Time::RealNow() - m_MovedAt);
    m_MovedAt = Time::RealNow();
    m_ScrolledDistance += m_Velocity * seconds;
    m_Velocity = m_Velocity * std::exp(-seconds / GlideSeconds);
    if (m_Velocity.Length() < MinGlideSpeed)
        m_Velocity = {};
}

Vec2 ScrollView::WantedSize(float width) const
{
    const auto content = Content();
    return content ? content->WantedSize(width > 0 ? width - m_BarWidth : 0) : Vec2{};
}

/// Called at each layout: makes the content at least as large as the view, and shifts it by the distance that it is scrolled.
void ScrollView::Arrange(Vec2 size)
{
    const auto content = Content();
    if (!content)
        return;
    const Vec2 viewSize{size.x - m_BarWidth, size.y};
    const Vec2 wanted = content->WantedSize(viewSize.x);
    const Vec2 contentSize{std::max(wanted.x, viewSize.x), std::max(wanted.y, viewSize.y)};
    const Vec2 excess = contentSize - viewSize;
    GlideAfterDrag();
    if (m_RequestedPosition)    // from 0 to 1: x is 0 at the left end, y is 0 at the lower end
        m_ScrolledDistance = {m_RequestedPosition->x * excess.x, (1 - m_RequestedPosition->y) * excess.y};
    m_RequestedPosition.reset();
    m_ScrolledDistance = {std::clamp(m_ScrolledDistance.x, 0.0f, excess.x), std::clamp(m_ScrolledDistance.y, 0.0f, excess.y)};
    // Where the middle of the content lies, relative to the middle of this control, before anything is scrolled. Both have the same upper
    // left corner then, but this control includes the bar. Here, y points up.
    const Vec2 unscrolledMiddle{(excess.x - m_BarWidth) / 2, -excess.y / 2};
    content->PlaceAt(unscrolledMiddle + Vec2{-m_ScrolledDistance.x, m_ScrolledDistance.y}, contentSize);
}

Rect ScrollView::BarHandle(Rect area) const
{
    constexpr float MinLength = 48;
    const Vec2 size = area.Size();
    const float length = std::max(MinLength, size.y * size.y / (size.y + Excess().y));
    const float top = area.Max.y - (1 - Position().y) * (size.y - length);
    return {{area.Max.x - m_BarWidth / 2, top - length}, {area.Max.x, top}};
}

void ScrollView::OnPointerDown(const Pointer& pointer)
{
    m_IsDraggingBar = Object().ToLocal(pointer.Position).x > Get<Area>()->Bounds().Max.x - m_BarWidth;
    if (m_IsDraggingBar)
        OnPointerMove(pointer);
}

/// Scrolls so that the middle of the scroll bar's handle follows the pointer.
void ScrollView::OnPointerMove(const Pointer& pointer)
{
    const Rect area = Get<Area>()->Bounds();
    const float handleLength = BarHandle(area).Size().y;
    const float maxHandleBottom = area.Size().y - handleLength;
    if (!m_IsDraggingBar || maxHandleBottom <= 0)
        return;
    const float handleBottom = Object().ToLocal(pointer.Position).y - area.Min.y - handleLength / 2;
    SetPosition({0, std::clamp(handleBottom / maxHandleBottom, 0.0f, 1.0f)});
}

void ScrollView::Draw(Canvas& canvas, Rect area, Color tint) const
{
    if (m_BarWidth > 0 && Excess().y > 0)
        canvas.Box(BarHandle(area), m_BarWidth / 4, m_BarTint * tint);
}
