#include "engine/drawing/mesh.h"

void Mesh::UpdateBounds()
{
    if (Vertices.empty()) {
        Bounds = {};
        return;
    }
    Bounds = {{Vertices[0].x, Vertices[0].y}, {Vertices[0].x, Vertices[0].y}};
    for (const auto& vertex : Vertices)
        Bounds = Bounds.Joined({{vertex.x, vertex.y}, {vertex.x, vertex.y}});
}

bool Mesh::IsSolid(Vec2 point) const
{
    if (!Bounds.Contains(point))
        return false;
    const auto corner = [this](size_t i) -> const Vertex& { return Vertices[Triangles[i]]; };
    const auto side = [point](const Vertex& from, const Vertex& to) {
        return Cross({to.x - from.x, to.y - from.y}, point - Vec2{from.x, from.y});
    };
    for (size_t i = 0; i < Triangles.size(); i += 3) {
        const auto &a = corner(i), &b = corner(i + 1), &c = corner(i + 2);
        if (point.x < std::min({a.x, b.x, c.x}) || point.x > std::max({a.x, b.x, c.x}))
            continue;    // as with most of them
        const auto [least, most] = std::minmax({side(a, b), side(b, c), side(c, a)});
        if (a.Tint >> 24 == 255 && (least >= 0) != (most <= 0))    // both are true of one without an area
            return true;
    }
    return false;
}
