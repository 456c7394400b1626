#include "engine/interface/scroll_view.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

namespace {
constexpr float WheelStep = 120;          // units
constexpr float GlideSeconds = 0.325f;    // until a glide has lost most of its speed
constexpr float SlowestGlide = 10;        // units a second

bool ShowsKeyTarget(const Area& window, const SceneObject& object)
{
    return std::ranges::any_of(object.Children(), [&](const auto& child) {
        if (const auto area = child->template Get<Area>(); !child->IsActive() || (area && !area->IsInteractable()))
            return false;
        bool takes = false;
        child->template Each<PointerTarget>([&](const PointerTarget& target) { takes |= target.TakesKeys(); });
        const bool isSeen = window.Bounds().Contains(window.Object().ToLocal(child->Position()));
        return (takes && isSeen) || ShowsKeyTarget(window, *child);
    });
}
}

Ref<Area> ScrollView::Content() const
{
    const auto areas = Arranged(Object());
    return areas.empty() ? nullptr : areas.front();
}

Vec2 ScrollView::Excess() const
{
    const auto content = Content();
    if (!content)
        return {};
    const Vec2 more = content->Size() - Get<Area>()->Size() + Vec2{m_BarWidth, 0};
    return {std::max(0.0f, more.x), std::max(0.0f, more.y)};
}

Vec2 ScrollView::Position() const
{
    if (m_Wanted)
        return *m_Wanted;
    const Vec2 excess = Excess();
    return {excess.x > 0 ? m_Offset.x / excess.x : 0, excess.y > 0 ? 1 - m_Offset.y / excess.y : 1};
}

void ScrollView::Reveal(const Area& row)
{
    const float middle = Object().ToLocal(row.Object().Position()).y;
    const Rect window = Get<Area>()->Bounds(), bounds = row.Bounds();
    const float hiddenBelow = window.Min.y - (middle + bounds.Min.y), hiddenAbove = middle + bounds.Max.y - window.Max.y;
    m_Speed = {};
    m_Offset.y += std::max(0.0f, hiddenBelow) - std::max(0.0f, hiddenAbove);
}

void ScrollView::Drag(Vec2 by)
{
    m_Wanted.reset();
    by = by / Object().Scale().x;    // from the screen's units to its own
    m_Offset += Vec2{-by.x, by.y};
    const auto seconds = static_cast<float>(Time::RealNow() - m_MovedAt);
    if (seconds > 0)
        m_Speed = Lerp(m_Speed, Vec2{-by.x, by.y} / seconds, 0.5f);    // fingers report unevenly
    m_MovedAt = Time::RealNow();
}

void ScrollView::Turn(float steps)
{
    m_Wanted.reset();
    m_Speed = {};
    m_Offset.y -= steps * WheelStep;
}

bool ScrollView::TakesKeys() const { return Excess().y > 0 && !ShowsKeyTarget(*Get<Area>(), Object()); }

bool ScrollView::UseArrow(Vec2 direction)
{
    const float position = Position().y;
    if (direction.y == 0 || Excess().y == 0 || (direction.y > 0 ? position >= 1 : position <= 0))
        return false;
    Turn(direction.y);
    return true;
}

void ScrollView::Catch()
{
    m_IsHeld = true;
    m_Speed = {};
    m_MovedAt = Time::RealNow();
}

void ScrollView::LetGo()
{
    constexpr double rests = 0.1;    // seconds; a finger that stood still before it was lifted throws nothing
    if (Time::RealNow() - m_MovedAt > rests)
        m_Speed = {};
    m_IsHeld = false;
    m_MovedAt = Time::RealNow();
}

void ScrollView::Glide()
{
    if (m_IsHeld || m_Speed == Vec2{})
        return;
    const auto seconds = static_cast<float>(Time::RealNow() - m_MovedAt);
    m_MovedAt = Time::RealNow();
    m_Offset += m_Speed * seconds;
    m_Speed = m_Speed * std::exp(-seconds / GlideSeconds);
    if (m_Speed.Length() < SlowestGlide)
        m_Speed = {};
}

Vec2 ScrollView::WantedSize(float width) const
{
    const auto content = Content();
    return content ? content->WantedSize(width > 0 ? width - m_BarWidth : 0) : Vec2{};
}

void ScrollView::Arrange(Vec2 size)
{
    const auto content = Content();
    if (!content)
        return;
    const float room = size.x - m_BarWidth;
    const Vec2 wanted = content->WantedSize(room);
    const Vec2 whole{std::max(wanted.x, room), std::max(wanted.y, size.y)};
    const Vec2 excess = whole - Vec2{room, size.y};
    Glide();
    if (m_Wanted)
        m_Offset = {m_Wanted->x * excess.x, (1 - m_Wanted->y) * excess.y};
    m_Wanted.reset();
    m_Offset = {std::clamp(m_Offset.x, 0.0f, excess.x), std::clamp(m_Offset.y, 0.0f, excess.y)};
    content->Put({(excess.x - m_BarWidth) / 2 - m_Offset.x, m_Offset.y - excess.y / 2}, whole);
}

/// The part of the right edge that stands for what is in view.
Rect ScrollView::Bar(Rect area) const
{
    constexpr float shortest = 48;
    const Vec2 size = area.Size();
    const float length = std::max(shortest, size.y * size.y / (size.y + Excess().y));
    const float top = area.Max.y - (1 - Position().y) * (size.y - length);
    return {{area.Max.x - m_BarWidth / 2, top - length}, {area.Max.x, top}};
}

void ScrollView::OnPointerDown(const Pointer& pointer)
{
    m_DragsBar = Object().ToLocal(pointer.Position).x > Get<Area>()->Bounds().Max.x - m_BarWidth;
    if (m_DragsBar)
        OnPointerMove(pointer);
}

void ScrollView::OnPointerMove(const Pointer& pointer)
{
    const Rect area = Get<Area>()->Bounds();
    const float length = Bar(area).Size().y;
    const float room = area.Size().y - length;
    if (m_DragsBar && room > 0)
        SetPosition({0, std::clamp((Object().ToLocal(pointer.Position).y - area.Min.y - length / 2) / room, 0.0f, 1.0f)});
}

void ScrollView::Draw(Canvas& canvas, Rect area, Color tint) const
{
    if (m_BarWidth > 0 && Excess().y > 0)
        canvas.Box(Bar(area), m_BarWidth / 4, m_BarTint * tint);
}
