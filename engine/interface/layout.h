#pragma once

#include "engine/core/math.h"

#include <vector>

class Area;
class SceneObject;

/// A component whose content needs a certain size, for example a text or a list.
class SizedContent {
public:
    virtual ~SizedContent() = default;
    /// The size that the content needs if it may be at most `width` wide. 0 means any width.
    virtual Vec2 WantedSize(float width) const = 0;
};

/// A component that places the child controls of its object.
class Layout : public SizedContent {
public:
    /// Places the child controls in an area of this size.
    virtual void Arrange(Vec2 size) = 0;

protected:
    /// The areas of the object's active children, in their order.
    static std::vector<Area*> ChildAreas(const SceneObject& object);
};
