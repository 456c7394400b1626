#include "engine/interface/area.h"

#include "engine/interface/interface.h"
#include "engine/interface/layout.h"

namespace {
/// The two ends along one axis. `inwards` counts from the side; from a middle it counts up.
struct Span {
    float Low, High;
};

Span Ends(float low, float high, float inwards, float size)
{
    if (low != high)
        return {inwards, -inwards};
    if (low == 0)
        return {inwards, inwards + size};
    if (low == 1)
        return {-inwards - size, -inwards};
    return {inwards - size / 2, inwards + size / 2};
}
}

Spot::Spot(Hang on, Vec2 inwards, Vec2 size) : On(on)
{
    const Span x = Ends(on.Low.x, on.High.x, inwards.x, size.x);
    const Span y = Ends(on.Low.y, on.High.y, inwards.y, size.y);
    Low = {x.Low, y.Low};
    High = {x.High, y.High};
}

void Area::SetSize(Vec2 size)
{
    const Vec2 more = size - (m_Spot.High - m_Spot.Low);
    if (!StretchesAcross()) {
        m_Spot.Low.x -= more.x * m_Spot.On.Low.x;
        m_Spot.High.x += more.x * (1 - m_Spot.On.Low.x);
    }
    if (!StretchesUp()) {
        m_Spot.Low.y -= more.y * m_Spot.On.Low.y;
        m_Spot.High.y += more.y * (1 - m_Spot.On.Low.y);
    }
}

void Area::OnEnable() { Interface::AddNew(); }

Vec2 Area::WantedSize(float width) const
{
    Vec2 size{StretchesAcross() ? 0 : m_Spot.High.x - m_Spot.Low.x, StretchesUp() ? 0 : m_Spot.High.y - m_Spot.Low.y};
    if (m_Fit == Fit::None)
        return size;
    const auto content = Object().Get<SizedContent>();
    if (!content)
        return size;
    const bool fitsWidth = m_Fit != Fit::Height;
    const Vec2 wanted = content->WantedSize(fitsWidth || StretchesAcross() ? width : size.x);
    if (fitsWidth)
        size.x = wanted.x;
    if (m_Fit != Fit::Width)
        size.y = wanted.y;
    return size;
}

void Area::Put(Vec2 middle, Vec2 size)
{
    m_Size = size;
    if (middle == m_Middle)
        return;
    // Only the difference, so that what code, a motion or the player did to it stays.
    Object().SetLocalPosition(Object().LocalPosition() + (middle - m_Middle));
    m_Middle = middle;
}

void Area::SetMotionMove(Vec2 move)
{
    Object().SetLocalPosition(Object().LocalPosition() + (move - m_MotionMove));
    m_MotionMove = move;
}

void Area::HangIn(Vec2 room)
{
    const auto at = [](Vec2 part, Vec2 of) { return Vec2{part.x * of.x, part.y * of.y}; };
    Vec2 low = at(m_Spot.On.Low, room) + m_Spot.Low;
    Vec2 high = at(m_Spot.On.High, room) + m_Spot.High;
    if (m_Fit != Fit::None) {
        const Vec2 wanted = WantedSize(high.x - low.x);
        const auto fit = [](float& from, float& to, float size, float hangsOn) {
            const float less = to - from - size;
            from += less * hangsOn;
            to -= less * (1 - hangsOn);
        };
        if (m_Fit != Fit::Height)
            fit(low.x, high.x, wanted.x, StretchesAcross() ? 0 : m_Spot.On.Low.x);
        if (m_Fit != Fit::Width)
            fit(low.y, high.y, StretchesUp() ? std::min(wanted.y, high.y - low.y) : wanted.y, StretchesUp() ? 1 : m_Spot.On.Low.y);
    }
    Put((low + high - room) * 0.5f, high - low);
}

void Area::LayOutChildren()
{
    if (const auto layout = Object().Get<Layout>())
        layout->Arrange(m_Size);
    else
        HangChildren(Object(), m_Size);
}

/// An object without an area only groups what is below it.
void Area::HangChildren(const SceneObject& object, Vec2 room)
{
    for (const auto& child : object.Children()) {
        if (!child->IsActive())
            continue;
        if (const auto area = child->Get<Area>())
            area->HangIn(room);
        else
            HangChildren(*child, room);
    }
}

void Area::LayOutNow()
{
    LayOutChildren();
    const auto below = [](auto& self, const SceneObject& object) -> void {
        for (const auto& child : object.Children()) {
            if (!child->IsActive())
                continue;
            if (const auto area = child->Get<Area>())
                area->LayOutNow();
            else
                self(self, *child);
        }
    };
    below(below, Object());
}

std::vector<Area*> Layout::Arranged(const SceneObject& object)
{
    std::vector<Area*> areas;
    for (const auto& child : object.Children()) {
        if (!child->IsActive() || child->IsDoomed())
            continue;
        if (const auto area = child->Get<Area>())
            areas.push_back(area.Get());
    }
    return areas;
}
