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
        const bool isLeftOfAll = lowest >= 0;
        const bool isRightOfAll = highest <= 0;
        const bool hasNoArea = isLeftOfAll && isRightOfAll;
        const bool isInside = (isLeftOfAll || isRightOfAll) && !hasNoArea;
        const bool isOpaque = (a.Tint >> 24) == 255;    // all corners of a triangle have the same color
        if (isOpaque && isInside)
            return true;
    }
    return false;
}
