#include "tools/drawings/triangles.h"

#include <GL/glu.h>

#include <deque>
#include <map>
#include <tuple>

namespace {
struct Output {
    std::vector<Vec2> Points;
    std::deque<Vec2> Crossings;    // the tessellator keeps pointers to them
};

using Callback = void (*)();

void HandleVertex(void* point, void* output) { static_cast<Output*>(output)->Points.push_back(*static_cast<Vec2*>(point)); }

void HandleCrossing(GLdouble place[3], void*[4], GLfloat[4], void** point, void* output)
{
    auto& crossings = static_cast<Output*>(output)->Crossings;
    crossings.push_back({static_cast<float>(place[0]), static_cast<float>(place[1])});
    *point = &crossings.back();
}

/// Its presence makes the tessellator send single triangles instead of strips and fans.
void HandleEdge(GLboolean, void*) {}
}

std::vector<Vec2> Triangulate(const Shape& shape, bool evenOdd)
{
    Output output;
    GLUtesselator* tessellator = gluNewTess();
    gluTessProperty(tessellator, GLU_TESS_WINDING_RULE, evenOdd ? GLU_TESS_WINDING_ODD : GLU_TESS_WINDING_NONZERO);
    gluTessNormal(tessellator, 0, 0, 1);
    gluTessCallback(tessellator, GLU_TESS_VERTEX_DATA, reinterpret_cast<Callback>(HandleVertex));
    gluTessCallback(tessellator, GLU_TESS_COMBINE_DATA, reinterpret_cast<Callback>(HandleCrossing));
    gluTessCallback(tessellator, GLU_TESS_EDGE_FLAG_DATA, reinterpret_cast<Callback>(HandleEdge));
    gluTessBeginPolygon(tessellator, &output);
    for (const auto& contour : shape) {
        gluTessBeginContour(tessellator);
        for (const Vec2& point : contour.Points) {
            GLdouble place[3] = {point.x, point.y, 0};
            gluTessVertex(tessellator, place, const_cast<Vec2*>(&point));
        }
        gluTessEndContour(tessellator);
    }
    gluTessEndPolygon(tessellator);
    gluDeleteTess(tessellator);
    return std::move(output.Points);
}

Mesh Cut(const Mesh& mesh, const Rect& frame)
{
    Mesh inside;
    std::map<std::tuple<float, float, uint32_t>, uint16_t> known;
    std::vector<Vec2> points, kept;
    for (size_t i = 0; i + 2 < mesh.Triangles.size(); i += 3) {
        points.clear();
        for (size_t corner = 0; corner < 3; ++corner) {
            const auto& vertex = mesh.Vertices[mesh.Triangles[i + corner]];
            points.push_back({vertex.x, vertex.y});
        }
        const auto keep = [&](auto depth) {    // how far inside of one edge a point lies
            kept.clear();
            for (size_t at = 0; at < points.size(); ++at) {
                const Vec2 from = points[at], to = points[(at + 1) % points.size()];
                const float a = depth(from), b = depth(to);
                if (a >= 0)
                    kept.push_back(from);
                if (a * b < 0)
                    kept.push_back(from + (to - from) * (a / (a - b)));
            }
            points.swap(kept);
        };
        keep([&](Vec2 point) { return point.x - frame.Min.x; });
        keep([&](Vec2 point) { return frame.Max.x - point.x; });
        keep([&](Vec2 point) { return point.y - frame.Min.y; });
        keep([&](Vec2 point) { return frame.Max.y - point.y; });
        const uint32_t tint = mesh.Vertices[mesh.Triangles[i]].Tint;
        for (size_t corner = 2; corner < points.size(); ++corner) {
            for (const Vec2 point : {points[0], points[corner - 1], points[corner]}) {
                const auto [entry, isNew] = known.try_emplace({point.x, point.y, tint}, static_cast<uint16_t>(inside.Vertices.size()));
                if (isNew)
                    inside.Vertices.push_back({point.x, point.y, tint});
                inside.Triangles.push_back(entry->second);
            }
        }
    }
    return inside;
}
