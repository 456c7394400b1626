#include "engine/interface/area.h"

#include "engine/interface/interface.h"
#include "engine/interface/layout.h"

namespace {
/// `AreaPlacement::Low` and `AreaPlacement::High` along one axis.
struct Offsets {
    float Low, High;
};

/// Returns where an area begins and ends along one axis, relative to its anchors. `inwards` is the distance from the side or middle to
/// which the area is anchored.
Offsets OffsetsFromAnchors(float lowAnchor, float highAnchor, float inwards, float size)
{
    if (lowAnchor != highAnchor)    // stretches
        return {inwards, -inwards};
    if (lowAnchor == 0)    // anchored to the left or lower side
        return {inwards, inwards + size};
    if (lowAnchor == 1)    // anchored to the right or upper side
        return {-inwards - size, -inwards};
    return {inwards - size / 2, inwards + size / 2};    // anchored to the middle
}

/// Calls `LayOutNow` for the areas of the object's children. If a child has no area, those of its own children
/// follow instead.
void LayOutAreasBelow(const SceneObject& object)
{
    for (const auto& child : object.Children()) {
        if (!child->IsActive())
            continue;
        if (const auto area = child->Get<Area>())
            area->LayOutNow();
        else
            LayOutAreasBelow(*child);
    }
}
}

AreaPlacement::AreaPlacement(Anchor on, Vec2 inwards, Vec2 size) : AnchorPoints(on)
{
    const Offsets x = OffsetsFromAnchors(on.Low.x, on.High.x, inwards.x, size.x);
    const Offsets y = OffsetsFromAnchors(on.Low.y, on.High.y, inwards.y, size.y);
    Low = {x.Low, y.Low};
    High = {x.High, y.High};
}

/// Changes the size only in the directions in which the area doesn't stretch.
void Area::SetSize(Vec2 size)
{
    // An anchor of 0 is the left or lower side, which stays in place: the area grows only away from it. 1 is the opposite side.
    const Vec2 anchor = m_Placement.AnchorPoints.Low;    // equal to `High` in each direction in which the area doesn't stretch
    const Vec2 growth = size - (m_Placement.High - m_Placement.Low);
    if (!StretchesHorizontally()) {
        m_Placement.Low.x -= growth.x * anchor.x;
        m_Placement.High.x += growth.x * (1 - anchor.x);
    }
    if (!StretchesVertically()) {
        m_Placement.Low.y -= growth.y * anchor.y;
        m_Placement.High.y += growth.y * (1 - anchor.y);
    }
}

void Area::OnEnable() { Interface::RequestLayout(); }

/// Returns the size that the area needs in a layout: its own, or that of its content (see `Fit`). It is 0 where the area only stretches.
/// `width` is the width that is available, for example for the lines of a text; 0 means that it isn't limited.
Vec2 Area::WantedSize(float width) const
{
    Vec2 size;
    if (!StretchesHorizontally())
        size.x = m_Placement.High.x - m_Placement.Low.x;
    if (!StretchesVertically())
        size.y = m_Placement.High.y - m_Placement.Low.y;
    if (m_Fit == Fit::None)
        return size;
    const auto content = Object().Get<SizedContent>();
    if (!content)
        return size;
    const bool fitsWidth = m_Fit == Fit::Width || m_Fit == Fit::Both;
    const bool fitsHeight = m_Fit == Fit::Height || m_Fit == Fit::Both;
    const bool hasFixedWidth = !fitsWidth && !StretchesHorizontally();
    const Vec2 contentSize = content->WantedSize(hasFixedWidth ? size.x : width);
    if (fitsWidth)
        size.x = contentSize.x;
    if (fitsHeight)
        size.y = contentSize.y;
    return size;
}

/// Sets the size, and moves the area to `middle`, which is relative to the middle of the parent area. Called by layouts.
void Area::SetPlace(Vec2 middle, Vec2 size)
{
    m_Size = size;
    if (middle == m_LastMiddle)
        return;
    // Adds the difference instead of setting the position: the object may have been moved by code, a motion or the player.
    Object().SetLocalPosition(Object().LocalPosition() + (middle - m_LastMiddle));
    m_LastMiddle = middle;
}

void Area::SetMotionOffset(Vec2 offset)
{
    Object().SetLocalPosition(Object().LocalPosition() + (offset - m_MotionOffset));
    m_MotionOffset = offset;
}

/// Places the area by its anchors, then changes its size to that of its content if `m_Fit` says so.
void Area::PlaceInParent(Vec2 parentSize)
{
    // The area's lower left and upper right corner, relative to the parent's lower left corner.
    Vec2 low = m_Placement.AnchorPoints.Low * parentSize + m_Placement.Low;
    Vec2 high = m_Placement.AnchorPoints.High * parentSize + m_Placement.High;
    if (m_Fit != Fit::None) {
        const Vec2 wanted = WantedSize(high.x - low.x);
        // Changes the distance between two edges to `size`. `anchor` is the point that stays in place: 0 is the lower edge, 1 the higher.
        const auto resize = [](float& lowEdge, float& highEdge, float size, float anchor) {
            const float excess = highEdge - lowEdge - size;
            lowEdge += excess * anchor;
            highEdge -= excess * (1 - anchor);
        };
        const bool fitsWidth = m_Fit != Fit::Height, fitsHeight = m_Fit != Fit::Width;
        // An area that stretches keeps its left and its upper edge. Its content can only make it lower, not higher.
        if (fitsWidth)
            resize(low.x, high.x, wanted.x, StretchesHorizontally() ? 0 : m_Placement.AnchorPoints.Low.x);
        if (fitsHeight) {
            const float maxHeight = StretchesVertically() ? high.y - low.y : wanted.y;
            resize(low.y, high.y, std::min(wanted.y, maxHeight), StretchesVertically() ? 1 : m_Placement.AnchorPoints.Low.y);
        }
    }
    SetPlace((low + high - parentSize) * 0.5f, high - low);
}

void Area::LayOutChildren()
{
    if (const auto layout = Object().Get<Layout>())
        layout->Arrange(m_Size);
    else
        PlaceChildren(Object(), m_Size);
}

/// Places the areas below `object` in a parent area of this size. Children without an area are only groups: the areas in them are placed
/// as if they were children of `object`.
void Area::PlaceChildren(const SceneObject& object, Vec2 parentSize)
{
    for (const auto& child : object.Children()) {
        if (!child->IsActive())
            continue;
        if (const auto area = child->Get<Area>())
            area->PlaceInParent(parentSize);
        else
            PlaceChildren(*child, parentSize);
    }
}

void Area::LayOutNow()
{
    LayOutChildren();
    LayOutAreasBelow(Object());
}

/// Returns the areas that a layout has to place: those of the active children. Children without an area are left out.
std::vector<Area*> Layout::ChildAreas(const SceneObject& object)
{
    std::vector<Area*> areas;
    for (const auto& child : object.Children()) {
        if (!child->IsActive() || child->IsDestroyPending())
            continue;
        if (const auto area = child->Get<Area>())
            areas.push_back(area.Get());
    }
    return areas;
}
