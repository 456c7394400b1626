#include "engine/interface/area.h"

#include "engine/interface/interface.h"
#include "engine/interface/layout.h"

namespace {
/// `AreaPlacement::Low` and `AreaPlacement::High` along one axis.
struct Offsets {
    float Low, High;
};

/// Returns where an area begins and ends along one axis, relative to its anchors. `offset` points inwards from the side to which the area
/// is anchored. From the middle, it points to the right or up.
Offsets OffsetsFromAnchors(float lowAnchor, float highAnchor, float offset, float size)
{
    if (lowAnchor != highAnchor)    // the area stretches, at the distance `offset` from both sides
        return {offset, -offset};
    if (lowAnchor == 0)    // anchored to the left or lower side
        return {offset, offset + size};
    if (lowAnchor == 1)    // anchored to the right or upper side
        return {-offset - size, -offset};
    return {offset - size / 2, offset + size / 2};    // anchored to the middle
}

/// Moves two edges so that the distance between them is `size`. `fixedPoint` stays in place: 0 is the lower edge, 1 the higher one.
void ResizeAround(float fixedPoint, float& lowEdge, float& highEdge, float size)
{
    const float excess = highEdge - lowEdge - size;
    lowEdge += excess * fixedPoint;
    highEdge -= excess * (1 - fixedPoint);
}

/// Calls `LayOutNow` for the areas of the object's children. If a child has no area, its own children are laid out instead.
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

AreaPlacement::AreaPlacement(Anchor on, Vec2 offset, Vec2 size) : AnchorPoints(on)
{
    const Offsets x = OffsetsFromAnchors(on.Low.x, on.High.x, offset.x, size.x);
    const Offsets y = OffsetsFromAnchors(on.Low.y, on.High.y, offset.y, size.y);
    LowOffset = {x.Low, y.Low};
    HighOffset = {x.High, y.High};
}

/// Changes the size only in the directions in which the area doesn't stretch.
void Area::SetSize(Vec2 size)
{
    // An area that is anchored to the left (0) keeps its left edge, one that is anchored to the middle (0.5) keeps its middle.
    const Vec2 fixedPoint = m_Placement.AnchorPoints.Low;
    if (!StretchesHorizontally())
        ResizeAround(fixedPoint.x, m_Placement.LowOffset.x, m_Placement.HighOffset.x, size.x);
    if (!StretchesVertically())
        ResizeAround(fixedPoint.y, m_Placement.LowOffset.y, m_Placement.HighOffset.y, size.y);
}

void Area::OnEnable() { Interface::RequestLayout(); }

/// Returns the size that the area asks for in a layout: its own, or that of its content in the dimensions that `m_Fit` names.
/// `width` is the available width; 0 means that it isn't limited.
Vec2 Area::WantedSize(float width) const
{
    Vec2 size;    // stays 0 in directions in which the area stretches, because it has no size of its own there
    if (!StretchesHorizontally())
        size.x = m_Placement.HighOffset.x - m_Placement.LowOffset.x;
    if (!StretchesVertically())
        size.y = m_Placement.HighOffset.y - m_Placement.LowOffset.y;
    if (m_Fit == Fit::None)
        return size;
    const auto content = Object().Get<SizedContent>();
    if (!content)
        return size;
    const bool fitsWidth = m_Fit == Fit::Width || m_Fit == Fit::Both;
    const bool fitsHeight = m_Fit == Fit::Height || m_Fit == Fit::Both;
    const bool hasFixedWidth = !fitsWidth && !StretchesHorizontally();
    const float contentWidth = hasFixedWidth ? size.x : width;
    const Vec2 contentSize = content->WantedSize(contentWidth);
    if (fitsWidth)
        size.x = contentSize.x;
    if (fitsHeight)
        size.y = contentSize.y;
    return size;
}

/// Sets the size, and moves the area to `middle`, which is relative to the middle of the parent area.
void Area::PlaceAt(Vec2 middle, Vec2 size)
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
    Vec2 low = m_Placement.AnchorPoints.Low * parentSize + m_Placement.LowOffset;
    Vec2 high = m_Placement.AnchorPoints.High * parentSize + m_Placement.HighOffset;
    if (m_Fit != Fit::None)
        FitToContent(low, high);
    const Vec2 fromParentsMiddle = (low + high - parentSize) * 0.5f;
    PlaceAt(fromParentsMiddle, high - low);
}

/// Moves the area's lower left and upper right corner so that it has the size of its content.
void Area::FitToContent(Vec2& low, Vec2& high) const
{
    const Vec2 wanted = WantedSize(high.x - low.x);
    const bool fitsWidth = m_Fit == Fit::Width || m_Fit == Fit::Both;
    const bool fitsHeight = m_Fit == Fit::Height || m_Fit == Fit::Both;
    // The anchor stays in place. An area that stretches has two anchors, so its left or upper edge stays in place instead.
    constexpr float LeftEdge = 0, UpperEdge = 1;
    const Vec2 anchor = m_Placement.AnchorPoints.Low;
    if (fitsWidth)
        ResizeAround(StretchesHorizontally() ? LeftEdge : anchor.x, low.x, high.x, wanted.x);
    if (fitsHeight && StretchesVertically()) {
        const float maxHeight = high.y - low.y;    // limited here, because `WantedSize` only limits the width
        ResizeAround(UpperEdge, low.y, high.y, std::min(wanted.y, maxHeight));
    } else if (fitsHeight) {
        ResizeAround(anchor.y, low.y, high.y, wanted.y);
    }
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
