#include "engine/drawing/canvas.h"

#include "engine/core/screen.h"

#include <array>

namespace {
constexpr int MostCorners = 128;

uint32_t Byte(float part) { return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

/// Multiplies the four bytes of two colours.
uint32_t Multiply(uint32_t a, uint32_t b)
{
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const uint32_t product = ((a >> shift) & 255) * ((b >> shift) & 255);
        result |= ((product + 128 + (product >> 8)) >> 8) << shift;
    }
    return result;
}

/// The corners of a circle of radius 1, against the clock from the right; the first one again at the end.
const Vec2* Circle(int corners)
{
    static std::array<std::vector<Vec2>, MostCorners + 1> known;
    auto& points = known[static_cast<size_t>(corners)];
    for (int i = 0; points.size() <= static_cast<size_t>(corners); ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(corners);
        points.push_back({std::cos(angle), std::sin(angle)});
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
    SetView({});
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
    m_Clips.push_back(m_Clips.empty() ? rect : rect.Cut(m_Clips.back()));
}

void Canvas::PopClip()
{
    EndBatch();
    m_Clips.pop_back();
}

void Canvas::EndBatch(bool isGrid)
{
    const uint32_t first = m_Batches.empty() ? 0 : m_Batches.back().FirstIndex + m_Batches.back().Count;
    const auto count = static_cast<uint32_t>(m_Indices.Size()) - first;
    if (count > 0)
        m_Batches.push_back({first, count, m_Clips.empty() ? Rect{} : m_Clips.back(), !m_Clips.empty(), isGrid});
}

std::span<const Canvas::Batch> Canvas::Batches()
{
    EndBatch();
    return m_Batches;
}

uint32_t Canvas::Tinted(Color color) const
{
    if (m_HazeAmount > 0)
        color = Lerp(color, m_Haze.WithAlpha(color.a), m_HazeAmount);
    const uint32_t tint = Byte(color.r * color.a) | Byte(color.g * color.a) << 8 | Byte(color.b * color.a) << 16;
    return m_Glows ? tint : tint | Byte(color.a) << 24;
}

void Canvas::Draw(const Mesh& mesh, const Affine& place, Color tint)
{
    const Affine map = m_View * place;
    if (mesh.Vertices.empty() || !Around(map, mesh.Bounds).Overlaps({{}, Screen::Size()}))
        return;
    const size_t first = m_Vertices.Size(), count = mesh.Vertices.size();
    Vertex* const vertices = m_Vertices.Extend(count);
    std::transform(mesh.Vertices.begin(), mesh.Vertices.end(), vertices, [map](const Mesh::Vertex& vertex) {
        const Vec2 at = map * Vec2{vertex.x, vertex.y};
        return Vertex{at.x, at.y, vertex.Tint, 0, 0};
    });
    if (tint != Color{} || m_HazeAmount > 0 || m_Glows)
        Tint({vertices, count}, tint);
    std::transform(mesh.Triangles.begin(), mesh.Triangles.end(), m_Indices.Extend(mesh.Triangles.size()),
                   [hub = static_cast<uint32_t>(first)](uint16_t index) { return hub + index; });
}

/// Neighbours mostly share their colour.
void Canvas::Tint(std::span<Vertex> vertices, Color tint) const
{
    const uint32_t multiplier = Byte(tint.r * tint.a) | Byte(tint.g * tint.a) << 8 | Byte(tint.b * tint.a) << 16 | Byte(tint.a) << 24;
    const uint32_t haze = Byte(m_Haze.r) | Byte(m_Haze.g) << 8 | Byte(m_Haze.b) << 16 | 0xff000000;
    const uint32_t hazePart = Byte(m_HazeAmount) * 0x01010101;
    uint32_t drawn = 0, shown = 0;
    for (auto& vertex : vertices) {
        if (vertex.Tint != drawn) {
            drawn = vertex.Tint;
            shown = Multiply(drawn, multiplier);
            if (m_HazeAmount > 0)
                shown = Multiply(shown, ~hazePart) + Multiply(Multiply(haze, (shown >> 24) * 0x01010101), hazePart);
            if (m_Glows)
                shown &= 0xffffff;
        }
        vertex.Tint = shown;
    }
}

void Canvas::Draw(const Picture& picture, const Affine& place, Color tint)
{
    for (const auto& part : picture.Parts)
        Draw(part.Shape, place, tint);
}

int Canvas::CornersFor(float radius) const
{
    constexpr float Flatness = 0.2f;    // pixels that a straight piece may lie off its curve
    const float pixels = std::max(radius * m_Scale * m_PixelsPerUnit, Flatness);
    const float quarter = Pi / 4 / std::sqrt(2 * Flatness / pixels);
    return std::clamp(static_cast<int>(quarter) + 1, 2, MostCorners / 4) * 4;
}

void Canvas::AddFan(size_t first, size_t corners)
{
    uint32_t* to = m_Indices.Extend((corners - 2) * 3);
    const auto hub = static_cast<uint32_t>(first);
    for (uint32_t i = 2; i < corners; ++i, to += 3)
        to[0] = hub, to[1] = hub + i - 1, to[2] = hub + i;
}

void Canvas::Fan(std::span<const Vec2> outline, uint32_t tint)
{
    const size_t first = m_Vertices.Size();
    Vertex* to = m_Vertices.Extend(outline.size());
    for (const Vec2 point : outline) {
        const Vec2 at = m_View * point;
        *to++ = {at.x, at.y, tint, 0, 0};
    }
    AddFan(first, outline.size());
}

void Canvas::Triangle(Vec2 a, Vec2 b, Vec2 c, Color color)
{
    const Vec2 corners[] = {a, b, c};
    Fan(corners, Tinted(color));
}

void Canvas::Quad(const Vec2 (&corners)[4], Color color) { Fan(corners, Tinted(color)); }

void Canvas::Gradient(Rect rect, Color lower, Color upper)
{
    const Vec2 corners[] = {rect.Min, {rect.Max.x, rect.Min.y}, rect.Max, {rect.Min.x, rect.Max.y}};
    Fan(corners, Tinted(lower));
    Vertex* const vertices = m_Vertices.Extend(0) - 4;
    vertices[2].Tint = vertices[3].Tint = Tinted(upper);
}

void Canvas::Grid(std::span<const float> columns, std::span<const float> rows, std::span<const Color> colors)
{
    EndBatch();
    const size_t first = m_Vertices.Size(), width = columns.size();
    Vertex* to = m_Vertices.Extend(colors.size());
    for (size_t i = 0; i < colors.size(); ++i) {
        const Vec2 at = m_View * Vec2{columns[i % width], rows[i / width]};
        to[i] = {at.x, at.y, Tinted(colors[i]), 0, 0};
    }
    const auto difference = [&](size_t a, size_t b) {
        const Color &one = colors[a], &other = colors[b];
        return std::abs(one.r * one.a - other.r * other.a) + std::abs(one.a - other.a);
    };
    for (size_t row = 0; row + 1 < rows.size(); ++row) {
        for (size_t column = 0; column + 1 < width; ++column) {
            const size_t a = row * width + column, b = a + 1, c = b + width, d = a + width;    // against the clock
            if (colors[a].a + colors[b].a + colors[c].a + colors[d].a <= 0)
                continue;
            // Each field is cut between the corners that are more alike, or rings of colour would get teeth.
            const bool isCutAtA = difference(a, c) < difference(b, d);
            uint32_t* index = m_Indices.Extend(6);
            for (const size_t corner : {a, b, isCutAtA ? c : d, isCutAtA ? a : b, c, d})
                *index++ = static_cast<uint32_t>(first + corner);
        }
    }
    EndBatch(true);
}

namespace {
/// The points of a rectangle with round corners, against the clock. `corners` are those of a whole circle.
void RoundOutline(std::vector<Vec2>& outline, Rect rect, float radius, int corners)
{
    const Vec2 size = rect.Size();
    radius = std::clamp(radius, 0.0f, std::min(size.x, size.y) / 2);
    if (radius <= 0) {
        outline.insert(outline.end(), {rect.Min, {rect.Max.x, rect.Min.y}, rect.Max, {rect.Min.x, rect.Max.y}});
        return;
    }
    const Vec2 centers[] = {{rect.Max.x - radius, rect.Max.y - radius},
                            {rect.Min.x + radius, rect.Max.y - radius},
                            {rect.Min.x + radius, rect.Min.y + radius},
                            {rect.Max.x - radius, rect.Min.y + radius}};
    const Vec2* circle = Circle(corners);
    for (int quarter = 0; quarter < 4; ++quarter) {
        for (int i = 0; i <= corners / 4; ++i)
            outline.push_back(centers[quarter] + circle[quarter * corners / 4 + i] * radius);
    }
}
}

void Canvas::Box(Rect rect, float corner, Color color)
{
    m_Outline.clear();
    RoundOutline(m_Outline, rect, corner, CornersFor(corner));
    Fan(m_Outline, Tinted(color));
}

void Canvas::Frame(Rect rect, float corner, float width, Color color)
{
    const int corners = CornersFor(corner);
    m_Outline.clear();
    RoundOutline(m_Outline, rect, std::max(corner, 0.001f), corners);
    const auto count = static_cast<uint32_t>(m_Outline.size());
    RoundOutline(m_Outline, {rect.Min + Vec2{width, width}, rect.Max - Vec2{width, width}}, std::max(corner - width, 0.001f), corners);
    const uint32_t tint = Tinted(color);
    const auto outer = static_cast<uint32_t>(m_Vertices.Size()), inner = outer + count;
    Vertex* vertex = m_Vertices.Extend(m_Outline.size());
    for (const Vec2 point : m_Outline) {
        const Vec2 at = m_View * point;
        *vertex++ = {at.x, at.y, tint, 0, 0};
    }
    uint32_t* to = m_Indices.Extend(count * 6);
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t next = (i + 1) % count;
        for (const uint32_t index : {outer + i, outer + next, inner + next, outer + i, inner + next, inner + i})
            *to++ = index;
    }
}

void Canvas::Disc(Vec2 center, float radius, Color middle, Color edge)
{
    const auto corners = static_cast<size_t>(CornersFor(radius));
    const Vec2* circle = Circle(static_cast<int>(corners));
    const uint32_t tint = Tinted(edge);
    const Vec2 hub = m_View * center, x = m_View.Direction({radius, 0}), y = m_View.Direction({0, radius});
    const size_t first = m_Vertices.Size();
    Vertex* to = m_Vertices.Extend(corners + 2);
    *to++ = {hub.x, hub.y, Tinted(middle), 0, 0};
    for (size_t i = 0; i <= corners; ++i)
        *to++ = {hub.x + x.x * circle[i].x + y.x * circle[i].y, hub.y + x.y * circle[i].x + y.y * circle[i].y, tint, 0, 0};
    AddFan(first, corners + 2);
}

void Canvas::Ring(Vec2 center, float radius, float width, Color color)
{
    const Vec2 reach{radius, radius};
    Frame({center - reach, center + reach}, radius, width, color);
}

void Canvas::Line(Vec2 a, Vec2 b, float width, Color color)
{
    const Vec2 points[] = {a, b};
    Line(points, width, color);
}

/// One capsule a piece. A bend is round already by the end of the piece before it.
void Canvas::Line(std::span<const Vec2> points, float width, Color color)
{
    const uint32_t tint = Tinted(color);
    const float half = width / 2;
    const auto steps = static_cast<size_t>(CornersFor(half) / 2);
    const Vec2* circle = Circle(static_cast<int>(steps) * 2);
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec2 way = points[i] == points[i - 1] ? Vec2{half, 0} : (points[i] - points[i - 1]).Normalized() * half;
        const Vec2 x = m_View.Direction({way.y, -way.x}), y = m_View.Direction(way);
        const auto place = [=](Vec2 center, Vec2 at) {
            return Vertex{center.x + x.x * at.x + y.x * at.y, center.y + x.y * at.x + y.y * at.y, tint, 0, 0};
        };
        const Vec2 end = m_View * points[i], start = m_View * points[i - 1];
        const size_t first = m_Vertices.Size(), corners = steps + 1 + (i == 1 ? steps + 1 : 2);
        Vertex* to = m_Vertices.Extend(corners);
        to = std::transform(circle, circle + steps + 1, to, [=](Vec2 at) { return place(end, at); });
        if (i == 1)
            std::transform(circle + steps, circle + steps * 2 + 1, to, [=](Vec2 at) { return place(start, at); });
        else
            to[0] = place(start, circle[steps]), to[1] = place(start, circle[steps * 2]);
        AddFan(first, corners);
    }
}

void Canvas::Streak(Vec2 from, Vec2 to, float width, Color color)
{
    const Vec2 way = (to - from).Normalized();
    const Vec2 side = Vec2{-way.y, way.x} * (width / 2);
    const Vec2 corners[] = {from, to - side, to + side};
    Fan(corners, Tinted(color));
    (m_Vertices.Extend(0) - 3)->Tint = 0;
}

void Canvas::Glyph(Rect rect, float slant, uint16_t u0, uint16_t v0, uint16_t u1, uint16_t v1, Color color)
{
    const uint32_t tint = Tinted(color);
    const float lean = slant * rect.Size().y;
    const size_t first = m_Vertices.Size();
    Vertex* const to = m_Vertices.Extend(4);
    to[0] = {rect.Min.x, rect.Min.y, tint, u0, v1};
    to[1] = {rect.Max.x, rect.Min.y, tint, u1, v1};
    to[2] = {rect.Max.x + lean, rect.Max.y, tint, u1, v0};
    to[3] = {rect.Min.x + lean, rect.Max.y, tint, u0, v0};
    AddFan(first, 4);
}
