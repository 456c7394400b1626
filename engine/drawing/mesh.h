#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// Triangles of flat colour, in units, y up.
struct Mesh {
    struct Vertex {
        float x, y;
        uint32_t Tint;    // premultiplied bytes r, g, b, a from the lowest
    };

    std::vector<Vertex> Vertices;
    std::vector<uint16_t> Triangles;    // three indices each
    Rect Bounds;

    void UpdateBounds();
    /// Whether nothing shows through there.
    bool IsSolid(Vec2 point) const;
};

/// One picture made of triangles: its parts in the order of drawing, and its named points.
struct Picture {
    struct Part {
        std::string Name;    // empty for what belongs to no named group
        Mesh Shape;
    };

    std::vector<Part> Parts;
    std::map<std::string, Vec2, std::less<>> Points;
    Rect Frame;    // what the artist drew in; icons are fitted by it
};
