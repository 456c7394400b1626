#pragma once

#include "engine/drawing/mesh.h"

#include <optional>
#include <string>
#include <string_view>

/// A drawing by its name, or one part of it: `Drawing("scenery/lamp")`, `Drawing("weapons/glock17#magazine")`. Cheap to
/// copy. None shows nothing; a missing one is logged once and shows a stand-in that nobody overlooks.
class Drawing {
public:
    Drawing() = default;
    explicit Drawing(std::string_view name);

    bool IsNone() const { return m_Picture == nullptr; }
    explicit operator bool() const { return !IsNone(); }
    bool operator==(const Drawing&) const = default;

    /// What it covers, in units from its pivot.
    Rect Bounds() const;
    /// Whether nothing shows through there, in units from its pivot.
    bool IsSolid(Vec2 point) const;
    /// The rectangle that the artist drew in.
    Rect Frame() const;
    /// A named point, in units from the pivot.
    std::optional<Vec2> Point(std::string_view name) const;
    bool HasPart(std::string_view name) const;
    /// The names of all parts, in the order of drawing; what belongs to no named group has an empty one.
    std::vector<std::string> Parts() const;

    void Draw(class Canvas& canvas, const Affine& place, Color tint) const;
    /// As large as it fits into a rectangle, in its middle: with the frame that the artist drew in, or what it covers alone.
    void DrawInto(class Canvas& canvas, Rect rect, Color tint, bool withoutFrame = false) const;

    static bool Exists(std::string_view name);
    /// The names of all drawings that begin so: "icons/perks/".
    static std::vector<std::string> Names(std::string_view beginning);

private:
    const Picture* m_Picture = nullptr;    // lives as long as the program
    const Mesh* m_Part = nullptr;          // null for the whole drawing
};
