#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// Colored triangles. Positions are in units; y points up.
struct Mesh {
    struct Vertex {
        float x, y;
        uint32_t Tint;    // premultiplied color; r is the lowest byte, then come g, b and a
    };

    std::vector<Vertex> Vertices;
    std::vector<uint16_t> Triangles;    // three indices of vertices for each triangle
    Rect Bounds;

    void UpdateBounds();
    bool IsOpaqueAt(Vec2 point) const;
};

/// A drawing as the game loads it.
struct Picture {
    struct Part {
        std::string Name;    // empty for shapes outside named groups
        Mesh Shape;
    };

    std::vector<Part> Parts;                            // from back to front
    std::map<std::string, Vec2, std::less<>> Points;    // by name
    Rect Frame;    // rectangle in which the artist has placed the drawing; icons are scaled so that it fits
};
