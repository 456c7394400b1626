#include "engine/drawing/mesh.h"

void Mesh::UpdateBounds()
{
    if (Vertices.empty()) {
        Bounds = {};
        return;
    }
    Bounds = {{Vertices[0].x, Vertices[0].y}, {Vertices[0].x, Vertices[0].y}};
    for (const auto& vertex : Vertices) {
        Bounds.Min = {std::min(Bounds.Min.x, vertex.x), std::min(Bounds.Min.y, vertex.y)};
        Bounds.Max = {std::max(Bounds.Max.x, vertex.x), std::max(Bounds.Max.y, vertex.y)};
    }
}
