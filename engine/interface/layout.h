#pragma once

#include "engine/core/math.h"

#include <vector>

class Area;
class SceneObject;

/// A component with content that has a size of its own: a text, a list.
class SizedContent {
public:
    virtual ~SizedContent() = default;
    /// The size it would take if it may be this wide; 0 is as wide as it likes.
    virtual Vec2 WantedSize(float width) const = 0;
};

/// A component that says where the controls right below its object lie.
class Layout : public SizedContent {
public:
    virtual void Arrange(Vec2 size) = 0;

protected:
    /// The areas right below that are active and not about to be destroyed.
    static std::vector<Area*> Arranged(const SceneObject& object);
};
