#include "engine/drawing/canvas.h"

#include "engine/core/screen.h"

#include <array>

namespace {
constexpr int MaxCorners = 128;

uint32_t ToByte(float value) { return static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }

/// Multiplies two colors byte by byte. A byte of 255 stands for 1.
uint32_t Multiply(uint32_t a, uint32_t b)
{
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const uint32_t product = ((a >> shift) & 255) * ((b >> shift) & 255);
        const uint32_t raised = product + 128;                      // so that the result is rounded, not cut off
        const uint32_t quotient = (raised + (raised >> 8)) >> 8;    // product / 255, without a slow division
        result |= quotient << shift;
    }
    return result;
}

/// Returns a color as four bytes: r is the lowest one, then come g, b and a. Premultiplied: r, g and b are multiplied by a.
uint32_t ToPremultipliedBytes(Color color)
{
    return ToByte(color.r * color.a) | ToByte(color.g * color.a) << 8 | ToByte(color.b * color.a) << 16 | ToByte(color.a) << 24;
}

uint32_t InAllBytes(uint32_t byte) { return byte * 0x01010101; }

/// Mixes a color with the haze. `hazeAmount` lies between 0 and 255. The color is premultiplied, so the haze must be, too.
uint32_t MixHaze(uint32_t color, uint32_t opaqueHaze, uint32_t hazeAmount)
{
    const uint32_t alpha = color >> 24;
    const uint32_t haze = Multiply(opaqueHaze, InAllBytes(alpha));
    return Multiply(color, InAllBytes(255 - hazeAmount)) + Multiply(haze, InAllBytes(hazeAmount));
}

/// Removes the alpha of a premultiplied color. Such a color is added to the colors behind it, instead of covering them.
uint32_t WithoutAlpha(uint32_t color) { return color & 0xffffff; }

/// Returns a vertex that shows no letter: the pixel (0, 0) of the font's atlas is opaque.
Canvas::Vertex PlainVertex(Vec2 position, uint32_t color) { return {position.x, position.y, color, 0, 0}; }

/// Returns the corners of a regular polygon with the radius 1, counterclockwise from the right. The first one is repeated at the end. The
/// points are calculated at the first call for each number of corners, and kept.
const Vec2* Circle(int corners)
{
    static std::array<std::vector<Vec2>, MaxCorners + 1> knownCircles;
    auto& points = knownCircles[static_cast<size_t>(corners)];
    if (points.empty()) {
        for (int i = 0; i <= corners; ++i) {
            const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(corners);
            points.push_back({std::cos(angle), std::sin(angle)});
        }
    }
    return points.data();
}
}

void Canvas::Begin(float pixelsPerUnit)
{
    m_Vertices.Clear();
    m_Indices.Clear();
    m_Batches.clear();
    m_Clips.clear();
    m_PixelsPerUnit = pixelsPerUnit;
    m_Light = {};
    m_HazeAmount = 0;
    m_Glows = false;
    SetView({});    // positions are in screen units until the next `SetView`
}

void Canvas::SetView(const Affine& toScreen)
{
    m_View = toScreen;
    m_Scale = std::sqrt(std::abs(toScreen.a * toScreen.d - toScreen.b * toScreen.c));
}

void Canvas::SetHaze(Color haze, float amount)
{
    m_Haze = haze;
    m_HazeAmount = amount;
}

void Canvas::PushClip(Rect rect)
{
    EndBatch();
    m_Clips.push_back(m_Clips.empty() ? rect : rect.Intersection(m_Clips.back()));
}

void Canvas::PopClip()
{
    EndBatch();
    m_Clips.pop_back();
}

/// Makes a batch of all triangles that were added since the last one. With `skipsSmoothing`, their edges aren't smoothed.
void Canvas::EndBatch(bool skipsSmoothing)
{
    const uint32_t first = m_Batches.empty() ? 0 : m_Batches.back().FirstIndex + m_Batches.back().Count;
    const auto count = static_cast<uint32_t>(m_Indices.Size()) - first;
    if (count == 0)
        return;
    Batch batch{.FirstIndex = first, .Count = count, .Clip = {}, .IsClipped = !m_Clips.empty(), .SkipsSmoothing = skipsSmoothing};
    if (batch.IsClipped)
        batch.Clip = m_Clips.back();
    m_Batches.push_back(batch);
}

std::span<const Canvas::Batch> Canvas::Batches()
{
    EndBatch();
    return m_Batches;
}

uint32_t Canvas::ShownColor(Color color) const
{
    if (m_HazeAmount > 0)
        color = Lerp(color, m_Haze.WithAlpha(color.a), m_HazeAmount);
    const uint32_t bytes = ToPremultipliedBytes(color);
    return m_Glows ? WithoutAlpha(bytes) : bytes;
}

/// Adds the triangles of a mesh, unless the whole mesh is outside the screen. Multiplies its colors by `tint`.
void Canvas::Draw(const Mesh& mesh, const Affine& transform, Color tint)
{
    const Affine toScreen = m_View * transform;
    const Rect screen{{}, Screen::Size()};
    if (mesh.Vertices.empty() || !TransformedBounds(toScreen, mesh.Bounds).Overlaps(screen))
        return;
    const auto first = static_cast<uint32_t>(m_Vertices.Size());
    const size_t count = mesh.Vertices.size();
    Vertex* const vertices = m_Vertices.Extend(count);
    for (size_t i = 0; i < count; ++i)
        vertices[i] = PlainVertex(toScreen * Vec2{mesh.Vertices[i].x, mesh.Vertices[i].y}, mesh.Vertices[i].Tint);
    constexpr Color White;
    const bool keepsColors = tint == White && m_HazeAmount <= 0 && !m_Glows;
    if (!keepsColors)
        TintVertices({vertices, count}, tint);    // also adds the haze and the glow
    uint32_t* index = m_Indices.Extend(mesh.Triangles.size());
    for (const uint16_t corner : mesh.Triangles)
        *index++ = first + corner;    // `corner` counts from the first vertex of the mesh
}

/// Multiplies the colors of vertices by a tint, and mixes them with the haze. If `SetGlowing` is on, sets their alpha to 0, so that they
/// are added to the colors behind them.
void Canvas::TintVertices(std::span<Vertex> vertices, Color tint) const
{
    const uint32_t multiplier = ToPremultipliedBytes(tint);
    const uint32_t haze = ToPremultipliedBytes(m_Haze.WithAlpha(1));
    const uint32_t hazeAmount = ToByte(m_HazeAmount);
    const auto change = [&](uint32_t color) {
        color = Multiply(color, multiplier);
        if (m_HazeAmount > 0)
            color = MixHaze(color, haze, hazeAmount);
        return m_Glows ? WithoutAlpha(color) : color;
    };
    // Most vertices have the same color as the vertex before, so the last result is reused.
    uint32_t lastColor = 0, lastResult = 0;    // 0 is transparent, and stays 0 with any tint
    for (auto& vertex : vertices) {
        if (vertex.Tint != lastColor) {
            lastColor = vertex.Tint;
            lastResult = change(lastColor);
        }
        vertex.Tint = lastResult;
    }
}

void Canvas::Draw(const Picture& picture, const Affine& transform, Color tint)
{
    for (const auto& part : picture.Parts)
        Draw(part.Shape, transform, tint);
}

Canvas::Vertex Canvas::VertexAt(Vec2 point, uint32_t color) const { return PlainVertex(m_View * point, color); }

int Canvas::CirclePointsFor(float radius) const
{
    constexpr float MaxError = 0.2f;    // pixels between the polygon's edge and the circle
    // In this order, `max` returns `MaxError` if the product is NaN, as with the radius 0 at an infinite scale.
    const float pixelRadius = std::max(MaxError, radius * m_Scale * m_PixelsPerUnit);
    // The middle of an edge is radius * (1 - cos(Pi / corners)) away from the circle: about radius * (Pi / corners)^2 / 2.
    const float cornersPerQuarter = Pi / 4 / std::sqrt(2 * MaxError / pixelRadius);
    // Clamped before the conversion, because the radius may be infinite.
    return static_cast<int>(std::clamp(cornersPerQuarter + 1, 2.0f, MaxCorners / 4.0f)) * 4;
}

/// Adds the triangles of a convex polygon, whose corners are the vertices from `first` on. They form a fan around the first corner.
void Canvas::AddPolygonIndices(size_t first, size_t corners)
{
    const auto start = static_cast<uint32_t>(first);
    uint32_t* index = m_Indices.Extend((corners - 2) * 3);
    for (uint32_t i = 2; i < corners; ++i) {
        *index++ = start;
        *index++ = start + i - 1;
        *index++ = start + i;
    }
}

void Canvas::AddPolygon(std::span<const Vec2> corners, uint32_t color)
{
    const size_t first = m_Vertices.Size();
    Vertex* vertex = m_Vertices.Extend(corners.size());
    for (const Vec2 corner : corners)
        *vertex++ = VertexAt(corner, color);
    AddPolygonIndices(first, corners.size());
}

void Canvas::Triangle(Vec2 a, Vec2 b, Vec2 c, Color color)
{
    const Vec2 corners[] = {a, b, c};
    AddPolygon(corners, ShownColor(color));
}

void Canvas::Quad(const Vec2 (&corners)[4], Color color) { AddPolygon(corners, ShownColor(color)); }

void Canvas::Gradient(Rect rect, Color lower, Color upper)
{
    const Vec2 corners[] = {rect.Min, {rect.Max.x, rect.Min.y}, rect.Max, {rect.Min.x, rect.Max.y}};
    AddPolygon(corners, ShownColor(lower));
    Vertex* const vertices = m_Vertices.Last(4);
    vertices[2].Tint = ShownColor(upper);
    vertices[3].Tint = ShownColor(upper);
}

/// Returns the corners of the two triangles into which a field of a grid is cut. `a` to `d` are the field's corners, counterclockwise.
/// Their colors decide along which diagonal the field is cut.
static std::array<size_t, 6> SplitIntoTriangles(std::span<const Color> colors, size_t a, size_t b, size_t c, size_t d)
{
    // Estimates how much two colors differ. A rough estimate is enough, so red also stands for green and blue.
    const auto difference = [&](size_t first, size_t second) {
        const Color &one = colors[first], &other = colors[second];
        return std::abs(one.r * one.a - other.r * other.a) + std::abs(one.a - other.a);
    };
    // A round glow looks smoother if each cut joins two similar colors.
    const bool isCutFromAToC = difference(a, c) < difference(b, d);
    return isCutFromAToC ? std::array{a, b, c, a, c, d} : std::array{a, b, d, b, c, d};
}

/// Fills a grid whose lines cross at the x of `columns` and the y of `rows`. `colors` has one color for each crossing, row by row from the
/// lower left one.
void Canvas::Grid(std::span<const float> columns, std::span<const float> rows, std::span<const Color> colors)
{
    EndBatch();    // the grid gets a batch of its own, because its triangles aren't smoothed: they join without gaps
    const size_t first = m_Vertices.Size(), columnCount = columns.size();
    Vertex* const vertices = m_Vertices.Extend(colors.size());
    for (size_t i = 0; i < colors.size(); ++i)
        vertices[i] = VertexAt({columns[i % columnCount], rows[i / columnCount]}, ShownColor(colors[i]));
    for (size_t row = 0; row + 1 < rows.size(); ++row) {
        for (size_t column = 0; column + 1 < columnCount; ++column) {
            const size_t lowerLeft = row * columnCount + column, upperLeft = lowerLeft + columnCount;
            const size_t lowerRight = lowerLeft + 1, upperRight = upperLeft + 1;
            const float alphaSum = colors[lowerLeft].a + colors[lowerRight].a + colors[upperRight].a + colors[upperLeft].a;
            if (alphaSum <= 0)
                continue;
            const auto corners = SplitIntoTriangles(colors, lowerLeft, lowerRight, upperRight, upperLeft);
            uint32_t* index = m_Indices.Extend(corners.size());
            for (const size_t corner : corners)
                *index++ = static_cast<uint32_t>(first + corner);
        }
    }
    constexpr bool SkipsSmoothing = true;
    EndBatch(SkipsSmoothing);
}

namespace {
/// Adds the points of a rectangle with round corners to an outline, counterclockwise. `circlePoints` is the number of points of a whole
/// circle, a multiple of four.
void AddRoundRect(std::vector<Vec2>& outline, Rect rect, float radius, int circlePoints)
{
    const Vec2 size = rect.Size();
    radius = std::clamp(radius, 0.0f, std::min(size.x, size.y) / 2);
    if (radius <= 0) {
        outline.insert(outline.end(), {rect.Min, {rect.Max.x, rect.Min.y}, rect.Max, {rect.Min.x, rect.Max.y}});
        return;
    }
    // The centers of the quarter circles at the corners, from the upper right one.
    const Vec2 centers[] = {{rect.Max.x - radius, rect.Max.y - radius},
                            {rect.Min.x + radius, rect.Max.y - radius},
                            {rect.Min.x + radius, rect.Min.y + radius},
                            {rect.Max.x - radius, rect.Min.y + radius}};
    const Vec2* circle = Circle(circlePoints);    // its first point is repeated at the end
    for (int quarter = 0; quarter < 4; ++quarter) {
        for (int i = 0; i <= circlePoints / 4; ++i)    // `<=`, because a quarter has points at both ends
            outline.push_back(centers[quarter] + circle[quarter * circlePoints / 4 + i] * radius);
    }
}
}

void Canvas::Box(Rect rect, float cornerRadius, Color color)
{
    m_Outline.clear();
    AddRoundRect(m_Outline, rect, cornerRadius, CirclePointsFor(cornerRadius));
    AddPolygon(m_Outline, ShownColor(color));
}

/// Draws only the border of a box. `width` is the thickness of the border.
void Canvas::Frame(Rect rect, float cornerRadius, float width, Color color)
{
    const Vec2 size = rect.Size();
    if (std::min(size.x, size.y) <= 2 * width) {
        Box(rect, cornerRadius, color);    // the border covers the whole rectangle
        return;
    }
    // Both outlines must have equally many points. With a radius of 0, an outline would have only four, so a radius is used that is too
    // small to be seen.
    constexpr float MinRadius = 0.001f;
    const Rect innerRect{rect.Min + Vec2{width, width}, rect.Max - Vec2{width, width}};
    const int circlePoints = CirclePointsFor(cornerRadius);
    m_Outline.clear();
    AddRoundRect(m_Outline, rect, std::max(cornerRadius, MinRadius), circlePoints);
    const auto outerCount = static_cast<uint32_t>(m_Outline.size());
    AddRoundRect(m_Outline, innerRect, std::max(cornerRadius - width, MinRadius), circlePoints);
    const uint32_t shownColor = ShownColor(color);
    const auto firstOuter = static_cast<uint32_t>(m_Vertices.Size());
    const uint32_t firstInner = firstOuter + outerCount;
    Vertex* vertex = m_Vertices.Extend(m_Outline.size());
    for (const Vec2 point : m_Outline)
        *vertex++ = VertexAt(point, shownColor);
    uint32_t* index = m_Indices.Extend(outerCount * 6);
    for (uint32_t i = 0; i < outerCount; ++i) {
        const uint32_t next = (i + 1) % outerCount;
        const uint32_t a = firstOuter + i, b = firstOuter + next, c = firstInner + next, d = firstInner + i;
        for (const uint32_t point : {a, b, c, a, c, d})    // two triangles
            *index++ = point;
    }
}

void Canvas::Disc(Vec2 center, float radius, Color middle, Color edge)
{
    const auto corners = static_cast<size_t>(CirclePointsFor(radius));
    const Vec2* circle = Circle(static_cast<int>(corners));    // its first point is repeated at the end
    const uint32_t edgeColor = ShownColor(edge);
    const Vec2 screenCenter = m_View * center;
    const Vec2 x = m_View.Direction({radius, 0}), y = m_View.Direction({0, radius});    // the disc's axes on the screen
    const size_t first = m_Vertices.Size();
    Vertex* vertex = m_Vertices.Extend(corners + 2);    // the middle, the corners, and the first corner again
    *vertex++ = PlainVertex(screenCenter, ShownColor(middle));
    for (size_t i = 0; i <= corners; ++i)
        *vertex++ = PlainVertex(screenCenter + x * circle[i].x + y * circle[i].y, edgeColor);
    AddPolygonIndices(first, corners + 2);    // a fan of triangles around the middle
}

void Canvas::Ring(Vec2 center, float outerRadius, float width, Color color)
{
    const Vec2 half{outerRadius, outerRadius};
    Frame({center - half, center + half}, outerRadius, width, color);
}

void Canvas::Line(Vec2 a, Vec2 b, float width, Color color)
{
    const Vec2 points[] = {a, b};
    Line(points, width, color);
}

void Canvas::Line(std::span<const Vec2> points, float width, Color color)
{
    const uint32_t shownColor = ShownColor(color);
    const float radius = width / 2;
    const int circlePoints = CirclePointsFor(radius);
    for (size_t i = 1; i < points.size(); ++i) {
        const bool hasRoundStart = i == 1;    // each further segment begins at the round end of the previous segment
        AddSegment(points[i - 1], points[i], radius, hasRoundStart, circlePoints, shownColor);
    }
}

/// Adds a straight part of a line as one polygon. Its end is half a circle, and so is its start if `hasRoundStart` is true.
void Canvas::AddSegment(Vec2 from, Vec2 to, float radius, bool hasRoundStart, int circlePoints, uint32_t color)
{
    const Vec2* circle = Circle(circlePoints);    // its first point is repeated at the end
    const auto halfCircle = static_cast<size_t>(circlePoints / 2);
    const Vec2 forward = from == to ? Vec2{radius, 0} : (to - from).Normalized() * radius;
    const Vec2 right{forward.y, -forward.x};
    // The circle's axes on the screen. y points forward, so the first half of the corners forms the end, the second half the start.
    const Vec2 x = m_View.Direction(right), y = m_View.Direction(forward);
    const auto onCircle = [=](Vec2 center, Vec2 point) { return PlainVertex(center + x * point.x + y * point.y, color); };
    const Vec2 end = m_View * to, start = m_View * from;
    const size_t endCorners = halfCircle + 1;
    const size_t startCorners = hasRoundStart ? halfCircle + 1 : 2;    // a straight start has only its left and right corner
    const size_t first = m_Vertices.Size();
    Vertex* vertex = m_Vertices.Extend(endCorners + startCorners);
    for (size_t corner = 0; corner <= halfCircle; ++corner)
        *vertex++ = onCircle(end, circle[corner]);
    if (hasRoundStart) {
        for (size_t corner = halfCircle; corner <= halfCircle * 2; ++corner)
            *vertex++ = onCircle(start, circle[corner]);
    } else {
        *vertex++ = onCircle(start, circle[halfCircle]);
        *vertex++ = onCircle(start, circle[halfCircle * 2]);
    }
    AddPolygonIndices(first, endCorners + startCorners);
}

/// Draws a triangle that begins as a transparent point at `from`, and has its full width and color at `to`.
void Canvas::Streak(Vec2 from, Vec2 to, float width, Color color)
{
    const Vec2 direction = (to - from).Normalized();
    const Vec2 side = Vec2{-direction.y, direction.x} * (width / 2);
    const Vec2 corners[] = {from, to - side, to + side};
    AddPolygon(corners, ShownColor(color));
    Vertex* const start = m_Vertices.Last(3);    // of the last three vertices, the first is the one at `from`
    start->Tint = 0;                             // transparent
}

/// Draws a letter from the font's atlas, in which (u0, v0) and (u1, v1) are the letter's corners. `slant` shifts the upper edge to the
/// right, as a share of the height.
void Canvas::Glyph(Rect rect, float slant, uint16_t u0, uint16_t v0, uint16_t u1, uint16_t v1, Color color)
{
    const uint32_t shownColor = ShownColor(color);
    const float shift = slant * rect.Size().y;
    const size_t first = m_Vertices.Size();
    Vertex* const corners = m_Vertices.Extend(4);
    // In the atlas, v counts downwards: the lower corners have `v1`.
    corners[0] = {rect.Min.x, rect.Min.y, shownColor, u0, v1};
    corners[1] = {rect.Max.x, rect.Min.y, shownColor, u1, v1};
    corners[2] = {rect.Max.x + shift, rect.Max.y, shownColor, u1, v0};
    corners[3] = {rect.Min.x + shift, rect.Max.y, shownColor, u0, v0};
    AddPolygonIndices(first, 4);
}
