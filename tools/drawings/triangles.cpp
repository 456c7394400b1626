#include "tools/drawings/triangles.h"

#include <GL/glu.h>

#include <deque>
#include <map>
#include <span>
#include <tuple>

namespace {
/// The result of the tessellator: triangles with three points each, or outlines.
struct Output {
    std::vector<Vec2> Points;
    std::vector<size_t> Starts;        // of each outline: the index of its first point
    std::deque<Vec2> Intersections;    // not a vector: the tessellator keeps pointers to these points
};

enum class Mode : GLboolean { Triangles = GL_FALSE, Outlines = GL_TRUE };    // values of GLU_TESS_BOUNDARY_ONLY

using Callback = void (*)();

/// Called before the first point of each outline, or once before all triangles.
void HandleBegin(GLenum, void* data)
{
    auto& output = *static_cast<Output*>(data);
    output.Starts.push_back(output.Points.size());
}

void HandleVertex(void* point, void* output) { static_cast<Output*>(output)->Points.push_back(*static_cast<Vec2*>(point)); }

/// Called where two edges of the shape cross each other: adds a point there.
void HandleIntersection(GLdouble position[3], void* [4], GLfloat[4], void** newPoint, void* output)
{
    auto& intersections = static_cast<Output*>(output)->Intersections;
    intersections.push_back({static_cast<float>(position[0]), static_cast<float>(position[1])});
    *newPoint = &intersections.back();
}

/// Does nothing, but with this callback the tessellator returns single triangles instead of strips and fans.
void HandleEdge(GLboolean, void*) {}

/// Lets the tessellator of the GL utility library divide a shape into triangles, or find its outlines.
Output Tessellate(const Shape& shape, FillRule rule, Mode mode)
{
    Output output;
    GLUtesselator* tessellator = gluNewTess();
    gluTessProperty(tessellator, GLU_TESS_WINDING_RULE, rule == FillRule::EvenOdd ? GLU_TESS_WINDING_ODD : GLU_TESS_WINDING_NONZERO);
    gluTessProperty(tessellator, GLU_TESS_BOUNDARY_ONLY, static_cast<GLboolean>(mode));    // `Mode` has the values of this property
    gluTessNormal(tessellator, 0, 0, 1);                                                   // the shape lies flat in the xy plane
    gluTessCallback(tessellator, GLU_TESS_BEGIN_DATA, reinterpret_cast<Callback>(HandleBegin));
    gluTessCallback(tessellator, GLU_TESS_VERTEX_DATA, reinterpret_cast<Callback>(HandleVertex));
    gluTessCallback(tessellator, GLU_TESS_COMBINE_DATA, reinterpret_cast<Callback>(HandleIntersection));
    if (mode == Mode::Triangles)    // with this callback, the tessellator returns single triangles instead of strips and fans
        gluTessCallback(tessellator, GLU_TESS_EDGE_FLAG_DATA, reinterpret_cast<Callback>(HandleEdge));
    gluTessBeginPolygon(tessellator, &output);    // the callbacks fill `output`
    for (const auto& contour : shape) {
        gluTessBeginContour(tessellator);
        for (const Vec2& point : contour.Points) {
            GLdouble position[3] = {point.x, point.y, 0};
            gluTessVertex(tessellator, position, const_cast<Vec2*>(&point));    // `HandleVertex` gets this pointer
        }
        gluTessEndContour(tessellator);
    }
    gluTessEndPolygon(tessellator);
    gluDeleteTess(tessellator);
    return output;
}

float DistanceToLine(Vec2 point, Vec2 from, Vec2 to)
{
    const Vec2 line = to - from;
    const float share = line.LengthSquared() > 0 ? Dot(point - from, line) / line.LengthSquared() : 0;
    return (point - from - line * std::clamp(share, 0.0f, 1.0f)).Length();
}

/// Appends the points of a line, without those that lie so near to the simplified line that nobody sees a difference. Also leaves out the
/// first point, because it is the last one of the line before.
void AppendSimplified(std::vector<Vec2>& points, std::span<const Vec2> line)
{
    constexpr float invisibleDistance = Flatness / 4;
    size_t farthest = 0;    // from the straight line between both ends; 0: all points are nearer than `invisibleDistance`
    float maxDistance = invisibleDistance;
    for (size_t i = 1; i + 1 < line.size(); ++i) {
        const float distance = DistanceToLine(line[i], line.front(), line.back());
        if (distance > maxDistance) {
            maxDistance = distance;
            farthest = i;
        }
    }
    const bool isStraight = farthest == 0;
    if (isStraight) {
        points.push_back(line.back());
        return;
    }
    AppendSimplified(points, line.first(farthest + 1));
    AppendSimplified(points, line.subspan(farthest));
}

/// Simplifies a closed line: splits it at its first point and at the point farthest from there, and simplifies both halves.
Contour Simplified(std::vector<Vec2> ring)
{
    const auto isNearer = [start = ring[0]](Vec2 a, Vec2 b) { return (a - start).LengthSquared() < (b - start).LengthSquared(); };
    const auto farthest = static_cast<size_t>(std::max_element(ring.begin(), ring.end(), isNearer) - ring.begin());
    ring.push_back(ring[0]);    // the second half ends where the first one begins
    Contour simplified{.Points = {}, .IsClosed = true};
    // Each call leaves out the first point of its half, because it is the last one of the other half.
    AppendSimplified(simplified.Points, std::span(ring).first(farthest + 1));
    AppendSimplified(simplified.Points, std::span(ring).subspan(farthest));
    return simplified;
}

/// Returns the outline of the area that a shape fills. Triangulating this outline instead of the shape avoids thousands of tiny triangles
/// where the pieces of a stroke overlap.
Shape OutlineOf(const Shape& shape, FillRule rule)
{
    const Output lines = Tessellate(shape, rule, Mode::Outlines);
    Shape outline;
    for (size_t i = 0; i < lines.Starts.size(); ++i) {
        const auto pointAt = [&](size_t index) { return lines.Points.begin() + static_cast<std::ptrdiff_t>(index); };
        const size_t end = i + 1 < lines.Starts.size() ? lines.Starts[i + 1] : lines.Points.size();
        Contour contour = Simplified(std::vector<Vec2>(pointAt(lines.Starts[i]), pointAt(end)));
        if (contour.Points.size() > 2)    // others have no area
            outline.push_back(std::move(contour));
    }
    return outline;
}

/// Cuts a polygon along a straight line and returns the part that stays. `distance` returns how far a point is from the line: positive on
/// the side that stays, negative on the side that is cut off.
template <class Distance>
std::vector<Vec2> CutOff(const std::vector<Vec2>& polygon, Distance distance)
{
    std::vector<Vec2> rest;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 from = polygon[i], to = polygon[(i + 1) % polygon.size()];
        const float fromDistance = distance(from), toDistance = distance(to);
        if (fromDistance >= 0)
            rest.push_back(from);
        const bool crossesLine = fromDistance * toDistance < 0;
        if (crossesLine)    // adds the point where the edge crosses the line
            rest.push_back(from + (to - from) * (fromDistance / (fromDistance - toDistance)));
    }
    return rest;
}
}

std::vector<Vec2> Triangulate(const Shape& shape, FillRule rule)
{
    return Tessellate(OutlineOf(shape, rule), FillRule::EvenOdd, Mode::Triangles).Points;
}

Mesh Crop(const Mesh& mesh, const Rect& frame)
{
    Mesh cropped;
    std::map<std::tuple<float, float, uint32_t>, uint16_t> vertexIndices;    // by position and color, so that triangles share vertices
    for (size_t i = 0; i + 2 < mesh.Triangles.size(); i += 3) {
        std::vector<Vec2> polygon;
        for (size_t corner = 0; corner < 3; ++corner) {
            const auto& vertex = mesh.Vertices[mesh.Triangles[i + corner]];
            polygon.push_back({vertex.x, vertex.y});
        }
        // Cuts off what lies beyond each side of the frame.
        polygon = CutOff(polygon, [&](Vec2 point) { return point.x - frame.Min.x; });
        polygon = CutOff(polygon, [&](Vec2 point) { return frame.Max.x - point.x; });
        polygon = CutOff(polygon, [&](Vec2 point) { return point.y - frame.Min.y; });
        polygon = CutOff(polygon, [&](Vec2 point) { return frame.Max.y - point.y; });
        const uint32_t tint = mesh.Vertices[mesh.Triangles[i]].Tint;    // all corners of a triangle have the same color
        // Divides the polygon into triangles that share its first corner.
        for (size_t corner = 2; corner < polygon.size(); ++corner) {
            for (const Vec2 point : {polygon[0], polygon[corner - 1], polygon[corner]}) {
                const auto newIndex = static_cast<uint16_t>(cropped.Vertices.size());
                const auto [entry, isNew] = vertexIndices.try_emplace({point.x, point.y, tint}, newIndex);
                if (isNew)
                    cropped.Vertices.push_back({point.x, point.y, tint});
                cropped.Triangles.push_back(entry->second);
            }
        }
    }
    return cropped;
}
