#pragma once

#include "engine/drawing/mesh.h"

#include <optional>
#include <string>
#include <string_view>

/// A drawing or one of its parts, addressed by name: `Drawing("scenery/lamp")`, `Drawing("weapons/glock17#magazine")`. Cheap to
/// copy. A `Drawing` without a name shows nothing, and so does a part that the drawing doesn't have. If there is no drawing of
/// the name, this is logged once, and a pink box is shown.
class Drawing {
public:
    Drawing() = default;
    explicit Drawing(std::string_view name);

    bool IsNone() const { return m_Picture == nullptr; }
    explicit operator bool() const { return !IsNone(); }
    bool operator==(const Drawing&) const = default;

    /// Returns the rectangle that the drawing covers, in units from its pivot.
    Rect Bounds() const;
    /// Whether the drawing is opaque at a point, which is given in units from the pivot.
    bool IsOpaqueAt(Vec2 point) const;
    /// Returns the frame in which the artist has placed the drawing, in units from its pivot. It may be larger than `Bounds`.
    Rect Frame() const;
    /// Returns a named point in units from the pivot, or nothing if the drawing has no such point.
    std::optional<Vec2> Point(std::string_view name) const;
    bool HasPart(std::string_view name) const;
    /// Returns the names of all parts, from back to front. Shapes outside named groups are parts with an empty name.
    std::vector<std::string> Parts() const;

    void Draw(class Canvas& canvas, const Affine& transform, Color tint) const;
    /// Draws the drawing in the middle of a rectangle, scaled so that its `Frame` just fits in, or its `Bounds` if
    /// `ignoresFrame` is true or this is a single part.
    void DrawInto(class Canvas& canvas, Rect rect, Color tint, bool ignoresFrame = false) const;

    static bool Exists(std::string_view name);
    /// Returns the names of all drawings that begin with a prefix, such as "icons/perks/".
    static std::vector<std::string> Names(std::string_view prefix);

private:
    const Picture* m_Picture = nullptr;    // null without a name; pictures exist until the program ends
    const Mesh* m_PartShape = nullptr;     // null for the whole drawing
};
