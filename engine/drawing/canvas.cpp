#include "engine/drawing/canvas.h"

#include "engine/core/screen.h"

#include <cstring>

namespace {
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

/// What the colour covers, from what it is.
uint32_t Premultiply(uint32_t tint)
{
    const uint32_t alpha = tint >> 24;
    return alpha == 255 ? tint : Multiply(tint, alpha * 0x010101 | 0xff000000);
}
}

void Canvas::Begin(float pixelsPerUnit)
{
    m_Vertices.clear();
    m_Indices.clear();
    m_Batches.clear();
    m_Clips.clear();
    m_PixelsPerUnit = pixelsPerUnit;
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
    if (!m_Clips.empty()) {
        const Rect outer = m_Clips.back();
        rect.Min = {std::max(rect.Min.x, outer.Min.x), std::max(rect.Min.y, outer.Min.y)};
        rect.Max = {std::max(std::min(rect.Max.x, outer.Max.x), rect.Min.x), std::max(std::min(rect.Max.y, outer.Max.y), rect.Min.y)};
    }
    m_Clips.push_back(rect);
}

void Canvas::PopClip()
{
    EndBatch();
    m_Clips.pop_back();
}

void Canvas::EndBatch()
{
    const uint32_t first = m_Batches.empty() ? 0 : m_Batches.back().FirstIndex + m_Batches.back().Count;
    const auto count = static_cast<uint32_t>(m_Indices.size()) - first;
    if (count > 0)
        m_Batches.push_back({first, count, m_Clips.empty() ? Rect{} : m_Clips.back(), !m_Clips.empty()});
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

/// Whether any of it can be on the screen.
static bool IsSeen(const Rect& bounds, const Affine& map)
{
    const Vec2 middle = map * bounds.Center(), half = bounds.Size() * 0.5f;
    const float width = std::abs(map.a) * half.x + std::abs(map.c) * half.y;
    const float height = std::abs(map.b) * half.x + std::abs(map.d) * half.y;
    return middle.x + width >= 0 && middle.x - width <= Screen::Width() && middle.y + height >= 0 && middle.y - height <= Screen::Height;
}

void Canvas::Draw(const Mesh& mesh, const Affine& place, Color tint)
{
    const Affine map = m_View * place;
    if (mesh.Vertices.empty() || !IsSeen(mesh.Bounds, map))
        return;
    const bool isPlain = tint == Color{};
    const uint32_t multiplier = Byte(tint.r) | Byte(tint.g) << 8 | Byte(tint.b) << 16 | Byte(tint.a) << 24;
    const uint32_t haze = Byte(m_Haze.r) | Byte(m_Haze.g) << 8 | Byte(m_Haze.b) << 16 | 0xff000000;
    const uint32_t hazePart = Byte(m_HazeAmount) * 0x01010101;
    const auto shown = [&](uint32_t drawn) {
        uint32_t color = Premultiply(isPlain ? drawn : Multiply(drawn, multiplier));
        if (m_HazeAmount > 0)
            color = Multiply(color, ~hazePart) + Multiply(Multiply(haze, (color >> 24) * 0x01010101), hazePart);
        return m_Glows ? color & 0xffffff : color;
    };

    const auto first = static_cast<uint32_t>(m_Vertices.size());
    m_Vertices.resize(first + mesh.Vertices.size());
    Vertex* to = m_Vertices.data() + first;
    uint32_t drawn = mesh.Vertices[0].Tint, color = shown(drawn);    // neighbours mostly share their colour
    for (const auto& vertex : mesh.Vertices) {
        if (vertex.Tint != drawn) {
            drawn = vertex.Tint;
            color = shown(drawn);
        }
        const Vec2 at = map * Vec2{vertex.x, vertex.y};
        *to++ = {at.x, at.y, color, 0, 0};
    }
    const size_t start = m_Indices.size();
    m_Indices.resize(start + mesh.Triangles.size());
    for (size_t i = 0; i < mesh.Triangles.size(); ++i)
        m_Indices[start + i] = first + mesh.Triangles[i];
}

void Canvas::Draw(const Picture& picture, const Affine& place, Color tint)
{
    for (const auto& part : picture.Parts)
        Draw(part.Shape, place, tint);
}

int Canvas::StepsFor(float radius, float angle) const
{
    constexpr float Flatness = 0.2f;    // pixels that a straight piece may lie off its curve
    const float pixels = std::max(radius * m_Scale * m_PixelsPerUnit, Flatness);
    const float step = 2 * std::acos(std::max(1 - Flatness / pixels, 0.0f));
    return std::clamp(static_cast<int>(std::ceil(angle / std::max(step, 0.05f))), 2, 64);
}

void Canvas::Fan(std::span<const Vec2> outline, uint32_t tint)
{
    const auto first = static_cast<uint32_t>(m_Vertices.size());
    for (const Vec2 point : outline)
        Add(point, tint);
    for (uint32_t i = 2; i < outline.size(); ++i)
        AddTriangle(first, first + i - 1, first + i);
}

void Canvas::Triangle(Vec2 a, Vec2 b, Vec2 c, Color color)
{
    const Vec2 corners[] = {a, b, c};
    Fan(corners, Tinted(color));
}

void Canvas::Quad(const Vec2 (&corners)[4], Color color) { Fan(corners, Tinted(color)); }

void Canvas::Gradient(Rect rect, Color lower, Color upper)
{
    const uint32_t below = Tinted(lower), above = Tinted(upper);
    const uint32_t a = Add(rect.Min, below), b = Add({rect.Max.x, rect.Min.y}, below);
    const uint32_t c = Add(rect.Max, above), d = Add({rect.Min.x, rect.Max.y}, above);
    AddTriangle(a, b, c);
    AddTriangle(a, c, d);
}

namespace {
/// The points of a rectangle with round corners, against the clock.
void RoundOutline(std::vector<Vec2>& outline, Rect rect, float corner, int steps)
{
    const Vec2 size = rect.Size();
    corner = std::clamp(corner, 0.0f, std::min(size.x, size.y) / 2);
    if (corner <= 0) {
        outline.insert(outline.end(), {rect.Min, {rect.Max.x, rect.Min.y}, rect.Max, {rect.Min.x, rect.Max.y}});
        return;
    }
    const Vec2 centers[] = {{rect.Max.x - corner, rect.Max.y - corner},
                            {rect.Min.x + corner, rect.Max.y - corner},
                            {rect.Min.x + corner, rect.Min.y + corner},
                            {rect.Max.x - corner, rect.Min.y + corner}};
    for (int quarter = 0; quarter < 4; ++quarter) {
        for (int i = 0; i <= steps; ++i) {
            const float angle = Pi / 2 * (static_cast<float>(quarter) + static_cast<float>(i) / static_cast<float>(steps));
            outline.push_back(centers[quarter] + Vec2{std::cos(angle), std::sin(angle)} * corner);
        }
    }
}
}

void Canvas::Box(Rect rect, float corner, Color color)
{
    m_Outline.clear();
    RoundOutline(m_Outline, rect, corner, StepsFor(corner, Pi / 2));
    Fan(m_Outline, Tinted(color));
}

void Canvas::Frame(Rect rect, float corner, float width, Color color)
{
    const int steps = StepsFor(corner, Pi / 2);
    m_Outline.clear();
    RoundOutline(m_Outline, rect, std::max(corner, 0.001f), steps);
    const size_t count = m_Outline.size();
    RoundOutline(m_Outline, {rect.Min + Vec2{width, width}, rect.Max - Vec2{width, width}}, std::max(corner - width, 0.001f), steps);
    const uint32_t tint = Tinted(color);
    const auto first = static_cast<uint32_t>(m_Vertices.size());
    for (const Vec2 point : m_Outline)
        Add(point, tint);
    for (size_t i = 0; i < count; ++i) {
        const auto a = static_cast<uint32_t>(i), b = static_cast<uint32_t>((i + 1) % count), n = static_cast<uint32_t>(count);
        AddTriangle(first + a, first + b, first + n + b);
        AddTriangle(first + a, first + n + b, first + n + a);
    }
}

void Canvas::Disc(Vec2 center, float radius, Color middle, Color edge)
{
    const int steps = std::max(StepsFor(radius, 2 * Pi), 8);
    const uint32_t tint = Tinted(edge);
    const uint32_t hub = Add(center, Tinted(middle));
    for (int i = 0; i < steps; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(steps);
        Add(center + Vec2{std::cos(angle), std::sin(angle)} * radius, tint);
    }
    for (int i = 0; i < steps; ++i)
        AddTriangle(hub, hub + 1 + static_cast<uint32_t>(i), hub + 1 + static_cast<uint32_t>((i + 1) % steps));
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

void Canvas::Line(std::span<const Vec2> points, float width, Color color)
{
    const uint32_t tint = Tinted(color);
    const float half = width / 2;
    const int steps = StepsFor(half, Pi);
    for (size_t i = 1; i < points.size(); ++i) {
        // One capsule a piece: half a circle at both ends.
        const Vec2 way = (points[i] - points[i - 1]).Normalized();
        const float start = std::atan2(way.y, way.x) + Pi / 2;
        m_Outline.clear();
        for (int end = 0; end < 2; ++end) {
            const Vec2 center = points[end == 0 ? i - 1 : i];
            for (int step = 0; step <= steps; ++step) {
                const float angle = start + Pi * (static_cast<float>(end) + static_cast<float>(step) / static_cast<float>(steps));
                m_Outline.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * half);
            }
        }
        Fan(m_Outline, tint);
    }
}

void Canvas::Streak(Vec2 from, Vec2 to, float width, Color color)
{
    const Vec2 way = (to - from).Normalized();
    const Vec2 side = Vec2{-way.y, way.x} * (width / 2);
    const uint32_t tail = Add(from, Tinted(color.WithAlpha(0)));
    const uint32_t left = Add(to + side, Tinted(color)), right = Add(to - side, Tinted(color));
    AddTriangle(tail, right, left);
}

void Canvas::Glyph(Rect rect, float slant, uint16_t u0, uint16_t v0, uint16_t u1, uint16_t v1, Color color)
{
    const uint32_t tint = Tinted(color);
    const auto first = static_cast<uint32_t>(m_Vertices.size());
    const float lean = slant * rect.Size().y;
    m_Vertices.push_back({rect.Min.x, rect.Min.y, tint, u0, v1});
    m_Vertices.push_back({rect.Max.x, rect.Min.y, tint, u1, v1});
    m_Vertices.push_back({rect.Max.x + lean, rect.Max.y, tint, u1, v0});
    m_Vertices.push_back({rect.Min.x + lean, rect.Max.y, tint, u0, v0});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}
