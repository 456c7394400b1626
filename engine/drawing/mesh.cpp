#include "engine/drawing/mesh.h"

void Mesh::UpdateBounds()
{
    if (Vertices.empty()) {
        Bounds = {};
        return;
    }
    Bounds = {{Vertices[0].x, Vertices[0].y}, {Vertices[0].x, Vertices[0].y}};
    for (const auto& vertex : Vertices)
        Bounds = Bounds.Union({{vertex.x, vertex.y}, {vertex.x, vertex.y}});
}

bool Mesh::IsOpaqueAt(Vec2 point) const
{
    if (!Bounds.Contains(point))
        return false;
    const auto corner = [this](size_t i) -> const Vertex& { return Vertices[Triangles[i]]; };
    // Positive if the point is to the left of an edge, negative if it is to the right.
    const auto sideOf = [point](const Vertex& from, const Vertex& to) {
        return Cross({to.x - from.x, to.y - from.y}, point - Vec2{from.x, from.y});
    };
    for (size_t i = 0; i < Triangles.size(); i += 3) {
        const auto &a = corner(i), &b = corner(i + 1), &c = corner(i + 2);
        if (point.x < std::min({a.x, b.x, c.x}) || point.x > std::max({a.x, b.x, c.x}))
            continue;    // a quick test that rules out most triangles
        const auto [lowest, highest] = std::minmax({sideOf(a, b), sideOf(b, c), sideOf(c, a)});
        const uint32_t alpha = a.Tint >> 24;    // only that of the first corner is tested
        const bool isOpaque = alpha == 255;
        // Inside a triangle, the point is on the same side of all edges. If the triangle has no area, both comparisons are
        // true, and the point doesn't count as inside.
        const bool isInside = (lowest >= 0) != (highest <= 0);
        if (isOpaque && isInside)
            return true;
    }
    return false;
}
