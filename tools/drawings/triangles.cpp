#include "tools/drawings/triangles.h"

#include <GL/glu.h>

#include <deque>
#include <map>
#include <span>
#include <tuple>

namespace {
/// Points as they come: three for each triangle, or outlines that begin where `Starts` tells.
struct Output {
    std::vector<Vec2> Points;
    std::vector<size_t> Starts;
    std::deque<Vec2> Crossings;    // the tessellator keeps pointers to them
};

enum class Wanted : GLboolean { Triangles = GL_FALSE, Outlines = GL_TRUE };

using Callback = void (*)();

void HandleBegin(GLenum, void* output)
{
    auto& [points, starts, crossings] = *static_cast<Output*>(output);
    starts.push_back(points.size());
}

void HandleVertex(void* point, void* output) { static_cast<Output*>(output)->Points.push_back(*static_cast<Vec2*>(point)); }

void HandleCrossing(GLdouble place[3], void* [4], GLfloat[4], void** point, void* output)
{
    auto& crossings = static_cast<Output*>(output)->Crossings;
    crossings.push_back({static_cast<float>(place[0]), static_cast<float>(place[1])});
    *point = &crossings.back();
}

/// Its presence makes the tessellator send single triangles instead of strips and fans.
void HandleEdge(GLboolean, void*) {}

Output Tessellate(const Shape& shape, bool evenOdd, Wanted wanted)
{
    Output output;
    GLUtesselator* tessellator = gluNewTess();
    gluTessProperty(tessellator, GLU_TESS_WINDING_RULE, evenOdd ? GLU_TESS_WINDING_ODD : GLU_TESS_WINDING_NONZERO);
    gluTessProperty(tessellator, GLU_TESS_BOUNDARY_ONLY, static_cast<GLboolean>(wanted));
    gluTessNormal(tessellator, 0, 0, 1);
    gluTessCallback(tessellator, GLU_TESS_BEGIN_DATA, reinterpret_cast<Callback>(HandleBegin));
    gluTessCallback(tessellator, GLU_TESS_VERTEX_DATA, reinterpret_cast<Callback>(HandleVertex));
    gluTessCallback(tessellator, GLU_TESS_COMBINE_DATA, reinterpret_cast<Callback>(HandleCrossing));
    if (wanted == Wanted::Triangles)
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
    return output;
}

float DistanceToLine(Vec2 point, Vec2 from, Vec2 to)
{
    const Vec2 way = to - from;
    const float along = way.LengthSquared() > 0 ? Dot(point - from, way) / way.LengthSquared() : 0;
    return (point - from - way * std::clamp(along, 0.0f, 1.0f)).Length();
}

/// Appends the points that the line's shape needs, all but its first.
void AppendThinned(std::vector<Vec2>& kept, std::span<const Vec2> line)
{
    constexpr float Unseen = Flatness / 4;
    size_t farthest = 0;
    float distance = Unseen;
    for (size_t i = 1; i + 1 < line.size(); ++i) {
        if (const float own = DistanceToLine(line[i], line.front(), line.back()); own > distance)
            distance = own, farthest = i;
    }
    if (farthest > 0) {
        AppendThinned(kept, line.first(farthest + 1));
        AppendThinned(kept, line.subspan(farthest));
    } else {
        kept.push_back(line.back());
    }
}

/// A closed line has no ends to start from: it is thinned in two halves, between two points far apart.
Contour Thinned(std::vector<Vec2> ring)
{
    const auto isNearer = [start = ring[0]](Vec2 a, Vec2 b) { return (a - start).LengthSquared() < (b - start).LengthSquared(); };
    const auto half = static_cast<size_t>(std::max_element(ring.begin(), ring.end(), isNearer) - ring.begin());
    ring.push_back(ring[0]);
    Contour thinned{{}, true};
    AppendThinned(thinned.Points, std::span(ring).first(half + 1));
    AppendThinned(thinned.Points, std::span(ring).subspan(half));
    return thinned;
}

/// The lines around a shape. Where the pieces of a stroke overlap, their crossings lie so close together that most
/// triangles between them would be smaller than anybody can see.
Shape OutlineOf(const Shape& shape, bool evenOdd)
{
    const Output around = Tessellate(shape, evenOdd, Wanted::Outlines);
    Shape outline;
    for (size_t i = 0; i < around.Starts.size(); ++i) {
        const auto point = [&](size_t index) { return around.Points.begin() + static_cast<std::ptrdiff_t>(index); };
        const size_t end = i + 1 < around.Starts.size() ? around.Starts[i + 1] : around.Points.size();
        Contour contour = Thinned({point(around.Starts[i]), point(end)});
        if (contour.Points.size() > 2)
            outline.push_back(std::move(contour));
    }
    return outline;
}
}

std::vector<Vec2> Triangulate(const Shape& shape, bool evenOdd)
{
    return Tessellate(OutlineOf(shape, evenOdd), true, Wanted::Triangles).Points;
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
