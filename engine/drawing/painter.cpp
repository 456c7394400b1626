#include "engine/drawing/painter.h"

#include "engine/core/screen.h"
#include "engine/text/font.h"

#include <cmath>
#include <cstring>
#include <optional>

namespace {
constexpr int BandRows = 16;
constexpr uint32_t Black = 0xff000000;

using Floats = float __attribute__((vector_size(16)));
using Ints = int32_t __attribute__((vector_size(16)));
using FourBytes = uint8_t __attribute__((vector_size(4)));
using Bytes = uint8_t __attribute__((vector_size(16)));
using Words = uint16_t __attribute__((vector_size(32)));

// Where in its pixel each sample lies: no two in one row or column.
constexpr Floats SampleX = {0.375f, 0.875f, 0.125f, 0.625f}, SampleY = {0.125f, 0.375f, 0.625f, 0.875f};
constexpr Floats Middle = {0.5f, 0.5f, 0.5f, 0.5f};

Floats Clamp(Floats value, Floats low, Floats high) { return __builtin_elementwise_min(__builtin_elementwise_max(value, low), high); }

/// Of numbers that aren't negative.
Ints RoundUp(Floats value)
{
    const Ints whole = __builtin_convertvector(value, Ints);
    return whole - (__builtin_convertvector(whole, Floats) < value);    // a true comparison is -1
}

/// A side of a triangle, always from its lower end: two triangles that share it agree on each of its points, so that
/// every sample belongs to one of them.
struct Side {
    Vec2 Low;
    float Slope;

    Side(Vec2 low, Vec2 high) : Low(low), Slope((high.x - low.x) / std::max(high.y - low.y, 1e-12f)) {}
    Floats At(Floats y) const { return Low.x + (y - Low.y) * Slope; }
};

/// Four values that run evenly over a triangle.
struct Slope {
    Floats Start, AlongX, AlongY;
    Vec2 From;

    Slope(const Vec2 (&at)[3], const Floats (&values)[3]) : Start(values[0]), From(at[0])
    {
        const Vec2 a = at[1] - at[0], b = at[2] - at[0];
        const Floats toA = values[1] - values[0], toB = values[2] - values[0];
        const float area = a.x * b.y - b.x * a.y;
        AlongX = (toA * b.y - toB * a.y) / area;
        AlongY = (toB * a.x - toA * b.x) / area;
    }
    Floats At(float x, float y) const { return Start + AlongX * (x - From.x) + AlongY * (y - From.y); }
};

Floats Parts(uint32_t color)
{
    FourBytes bytes;
    std::memcpy(&bytes, &color, sizeof bytes);
    return __builtin_convertvector(bytes, Floats);
}

uint32_t Packed(Floats parts)
{
    const FourBytes bytes = __builtin_convertvector(__builtin_convertvector(parts, Ints), FourBytes);
    uint32_t color;
    std::memcpy(&color, &bytes, sizeof color);
    return color;
}

/// The parts of four pixels, one after the other.
void Put(Words& to, const Floats (&pixels)[4])
{
    using FourWords = int16_t __attribute__((vector_size(8)));
    for (size_t i = 0; i < 4; ++i) {
        const auto parts = __builtin_convertvector(__builtin_convertvector(pixels[i], Ints), FourWords);
        std::memcpy(reinterpret_cast<char*>(&to) + i * sizeof parts, &parts, sizeof parts);
    }
}

/// Grain finer than one step of a colour: wide gradients show no rings. For each part of a pixel's colour, in 1/256.
constexpr int GrainSize = 32, Wide = 16;    // pixels
const auto Grain = [] {
    std::array<std::array<uint16_t, (GrainSize + Wide) * 4>, GrainSize> grain;
    for (size_t y = 0; y < GrainSize; ++y) {
        for (size_t i = 0; i < grain[y].size(); ++i) {
            const float turn = std::fmod(static_cast<float>(i / 4 % GrainSize) * 0.0671f + static_cast<float>(y) * 0.00584f, 1.0f) * 52.98f;
            grain[y][i] = static_cast<uint16_t>(128 + 250 * (turn - std::floor(turn) - 0.5f));    // 128 rounds
        }
    }
    return grain;
}();

class Gradient {
public:
    Gradient(const Vec2 (&at)[3], const Floats (&tints)[3])
        : m_Slope(at, tints), m_Lowest(__builtin_elementwise_min(__builtin_elementwise_min(tints[0], tints[1]), tints[2])),
          m_Highest(__builtin_elementwise_max(__builtin_elementwise_max(tints[0], tints[1]), tints[2]))
    {
    }

    /// The colours of a row.
    void Write(uint32_t* colors, int from, int to, int y) const
    {
        for (; from + Wide <= to; from += Wide)
            WriteWide(colors + from, from, y);
        for (; from < to; ++from)
            colors[from] = Packed(At(from, y) + 0.5f);
    }

private:
    /// Pixels on an edge may have their middle outside: they get the colour of the edge.
    Floats At(int x, int y) const
    {
        return Clamp(m_Slope.At(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f), m_Lowest, m_Highest);
    }

    /// Four pixels at once, in 1/256 of a colour's steps.
    void WriteWide(uint32_t* colors, int x, int y) const
    {
        const Floats first = At(x, y) * 256, step = (At(x + Wide - 1, y) * 256 - first) / (Wide - 1);
        Words color, next;
        Put(color, {first, first + step, first + step * 2, first + step * 3});
        Put(next, {step * 4, step * 4, step * 4, step * 4});
        const uint16_t* const grain = &Grain[static_cast<size_t>(y % GrainSize)][static_cast<size_t>(x % GrainSize * 4)];
        for (int i = 0; i < Wide; i += 4, color += next) {
            Words rough;
            std::memcpy(&rough, grain + i * 4, sizeof rough);
            const auto bytes = __builtin_convertvector((color + rough) >> 8, Bytes);
            std::memcpy(colors + i, &bytes, sizeof bytes);
        }
    }

    Slope m_Slope;
    Floats m_Lowest, m_Highest;
};

/// How solid the atlas is at a place, from 0 to 1.
float Solidity(float u, float v)
{
    const uint8_t* const atlas = Font::Atlas().data();
    constexpr float Last = Font::AtlasSize - 1.001f;
    u = std::clamp(u - 0.5f, 0.0f, Last), v = std::clamp(v - 0.5f, 0.0f, Last);
    const int column = static_cast<int>(u), row = static_cast<int>(v);
    const uint8_t* const here = atlas + row * Font::AtlasSize + column;
    const float right = u - static_cast<float>(column), down = v - static_cast<float>(row);
    const float upper = Lerp(static_cast<float>(here[0]), static_cast<float>(here[1]), right);
    const float lower = Lerp(static_cast<float>(here[Font::AtlasSize]), static_cast<float>(here[Font::AtlasSize + 1]), right);
    return Lerp(upper, lower, down) / 255;
}

/// A letter of one colour. Its triangles have places in the atlas in place of other colours.
class Letter {
public:
    Letter(const Vec2 (&at)[3], const Floats (&places)[3], Floats tint) : m_Place(at, places), m_Tint(tint) {}

    void Write(uint32_t* colors, int from, int to, int y) const
    {
        Floats place = m_Place.At(static_cast<float>(from) + 0.5f, static_cast<float>(y) + 0.5f);
        for (; from < to; ++from, place += m_Place.AlongX)
            colors[from] = Packed(m_Tint * Solidity(place[0], place[1]) + 0.5f);
    }

private:
    Slope m_Place;
    Floats m_Tint;
};

/// Which samples of each row lie inside a triangle.
class Inside {
public:
    /// With a sample of its own for each of the four, or all in the pixel's middle.
    Inside(const Vec2 (&at)[3], int left, int right, bool smoothEdges)
        : m_Corners(Sorted(at)), m_Whole(m_Corners[0], m_Corners[2]), m_Lower(m_Corners[0], m_Corners[1]),
          m_Upper(m_Corners[1], m_Corners[2]), m_Left(Floats{} + static_cast<float>(left)), m_Right(Floats{} + static_cast<float>(right)),
          m_SampleX(smoothEdges ? SampleX : Middle), m_SampleY(smoothEdges ? SampleY : Middle)
    {
        const Vec2 toMiddle = m_Corners[1] - m_Corners[0], toHigh = m_Corners[2] - m_Corners[0];
        m_Turn = toMiddle.x * toHigh.y - toHigh.x * toMiddle.y;
    }

    float Low() const { return m_Corners[0].y; }
    float High() const { return m_Corners[2].y; }
    bool IsEmpty() const { return std::abs(m_Turn) < 1e-6f; }

    SampleRows::Span At(int row) const
    {
        const Floats y = static_cast<float>(row) + m_SampleY;
        const Ints isInside = (y >= Low()) & (y < High());
        const Floats one = m_Whole.At(y), other = y < m_Corners[1].y ? m_Lower.At(y) : m_Upper.At(y);
        const Ints from = RoundUp(isInside ? Clamp((m_Turn < 0 ? other : one) - m_SampleX, m_Left, m_Right) : m_Right);
        const Ints to = RoundUp(isInside ? Clamp((m_Turn < 0 ? one : other) - m_SampleX, m_Left, m_Right) : m_Left);
        SampleRows::Span span;
        std::memcpy(span.From.data(), &from, sizeof from);
        std::memcpy(span.To.data(), &to, sizeof to);
        return span;
    }

private:
    static std::array<Vec2, 3> Sorted(const Vec2 (&at)[3])
    {
        std::array<Vec2, 3> corners{at[0], at[1], at[2]};
        for (const auto& [one, next] : {std::pair(0, 1), std::pair(1, 2), std::pair(0, 1)}) {
            if (corners[static_cast<size_t>(next)].y < corners[static_cast<size_t>(one)].y)
                std::swap(corners[static_cast<size_t>(one)], corners[static_cast<size_t>(next)]);
        }
        return corners;
    }

    std::array<Vec2, 3> m_Corners;    // from the lowest
    Side m_Whole, m_Lower, m_Upper;
    Floats m_Left, m_Right, m_SampleX, m_SampleY;
    float m_Turn;    // twice its area; positive if the middle corner lies to the right of the longest side
};
}

/// Whether the two triangles from `first` on are an upright rectangle that lets nothing shine through. Then its corners.
static std::optional<Rect> CoveringRect(const Canvas::Vertex* vertices, std::span<const uint32_t> indices, size_t first)
{
    if (first + 6 > indices.size() || indices[first] != indices[first + 3] || indices[first + 2] != indices[first + 4])
        return std::nullopt;
    const auto &a = vertices[indices[first]], &b = vertices[indices[first + 1]], &c = vertices[indices[first + 2]],
               &d = vertices[indices[first + 5]];
    if ((a.Tint & b.Tint & c.Tint & d.Tint) >> 24 != 255 || (a.u | a.v | b.u | b.v | c.u | c.v | d.u | d.v) != 0)
        return std::nullopt;
    if (a.y != b.y || b.x != c.x || c.y != d.y || d.x != a.x)
        return std::nullopt;
    return Rect{{std::min(a.x, c.x), std::min(a.y, c.y)}, {std::max(a.x, c.x), std::max(a.y, c.y)}};
}

void Painter::Draw(std::initializer_list<Canvas*> canvases, int width, int height, bool smoothEdges, bool asWindow)
{
    m_IsAsWindow = asWindow;
    m_Width = width, m_Height = height, m_HasSmoothEdges = smoothEdges;
    m_Pixels.resize(static_cast<size_t>(width * height));
    m_Batches.clear();
    m_Bands.resize(static_cast<size_t>((height + BandRows - 1) / BandRows));
    for (auto& band : m_Bands)
        band.clear();
    for (Canvas* canvas : canvases)
        Sort(*canvas);
    m_Crew.Share(static_cast<int>(m_Bands.size()), [this](int band, int worker) { DrawBand(band, m_Desks[static_cast<size_t>(worker)]); });
}

/// Finds the bands that each triangle touches.
void Painter::Sort(Canvas& canvas)
{
    const auto indices = canvas.Indices();
    const Canvas::Vertex* const vertices = canvas.Vertices().data();
    const float scale = static_cast<float>(m_Height) / Screen::Height;
    const auto pixel = [&](float units, int most) { return std::clamp(static_cast<int>(std::lround(units * scale)), 0, most); };
    for (const auto& batch : canvas.Batches()) {
        const auto number = static_cast<uint32_t>(m_Batches.size());
        m_Batches.push_back({vertices, indices, scale, 0, m_Width, 0, m_Height, batch.IsGrid});
        auto& own = m_Batches.back();
        if (batch.IsClipped) {
            own.Left = pixel(batch.Clip.Min.x, m_Width), own.Right = pixel(batch.Clip.Max.x, m_Width);
            own.Bottom = pixel(batch.Clip.Min.y, m_Height), own.Top = pixel(batch.Clip.Max.y, m_Height);
        }
        if (own.Left >= own.Right || own.Bottom >= own.Top)
            continue;
        const auto lowest = static_cast<float>(own.Bottom), highest = static_cast<float>(own.Top - 1);
        const bool isWide = own.Left == 0 && own.Right == m_Width;
        for (uint32_t i = batch.FirstIndex; i < batch.FirstIndex + batch.Count; i += 3) {
            if (isWide)
                ForgetHidden(vertices, indices.first(batch.FirstIndex + batch.Count), i, own);
            const float a = vertices[indices[i]].y * scale, b = vertices[indices[i + 1]].y * scale, c = vertices[indices[i + 2]].y * scale;
            const float low = std::min({a, b, c}), high = std::max({a, b, c});
            if (!(high > lowest && low < highest + 1))
                continue;
            const int last = static_cast<int>(std::min(high, highest)) / BandRows;
            for (int band = static_cast<int>(std::max(low, lowest)) / BandRows; band <= last; ++band)
                m_Bands[static_cast<size_t>(band)].push_back({number, i});
        }
    }
}

/// What lies below a rectangle as wide as the picture needs no drawing: a screen over another one, a backdrop.
void Painter::ForgetHidden(const Canvas::Vertex* vertices, std::span<const uint32_t> indices, size_t first, const Batch& batch)
{
    const auto rect = CoveringRect(vertices, indices, first);
    if (!rect || rect->Min.x > 0 || rect->Max.x * batch.Scale < static_cast<float>(m_Width))
        return;
    const float bottom = std::max(rect->Min.y * batch.Scale, static_cast<float>(batch.Bottom));
    const float top = std::min(rect->Max.y * batch.Scale, static_cast<float>(batch.Top));
    for (int band = static_cast<int>(std::ceil(bottom / BandRows)); band < static_cast<int>(m_Bands.size()); ++band) {
        if (static_cast<float>(std::min((band + 1) * BandRows, m_Height)) > top)
            break;
        m_Bands[static_cast<size_t>(band)].clear();
    }
}

void Painter::DrawBand(int band, Desk& desk)
{
    const int first = band * BandRows, last = std::min(first + BandRows, m_Height);
    desk.Colors.resize(static_cast<size_t>(m_Width + Wide));    // whole blocks are read
    desk.Rows.Begin(m_Width, BandRows, Black);
    for (const auto& triangle : m_Bands[static_cast<size_t>(band)])
        DrawTriangle(triangle, first, desk);
    for (int row = first; row < last; ++row) {
        uint32_t* const to = m_Pixels.data() + (m_IsAsWindow ? m_Height - 1 - row : row) * m_Width;
        desk.Rows.Merge(row - first, to);
        if (m_IsAsWindow)
            std::transform(to, to + m_Width, to, [](uint32_t c) { return (c & 0xff00ff00) | (c & 0xff) << 16 | ((c >> 16) & 0xff); });
    }
}

/// Whether a triangle shares no corner with the ones before and after it, as the tail of a shot. Gradients of many
/// triangles are light, which ends where it is clear: nobody sees its edges.
static bool IsAlone(std::span<const uint32_t> indices, size_t first)
{
    const auto own = indices.subspan(first, 3);
    const auto shares = [own](uint32_t corner) { return std::ranges::find(own, corner) != own.end(); };
    const size_t from = first >= 3 ? first - 3 : first + 3, to = std::min(first + 6, indices.size());
    for (size_t i = from; i < to; ++i) {
        if ((i < first || i >= first + 3) && shares(indices[i]))
            return false;
    }
    return true;
}

KORVANE_WIDE void Painter::DrawTriangle(const Triangle& triangle, int firstRow, Desk& desk) const
{
    const Batch& batch = m_Batches[triangle.Batch];
    const auto corner = [&](uint32_t i) -> const Canvas::Vertex& { return batch.Vertices[batch.Indices[triangle.FirstIndex + i]]; };
    const auto &a = corner(0), &b = corner(1), &c = corner(2);
    const Vec2 at[] = {Vec2{a.x, a.y} * batch.Scale, Vec2{b.x, b.y} * batch.Scale, Vec2{c.x, c.y} * batch.Scale};
    const bool isLetter = a.u | a.v | b.u | b.v | c.u | c.v, isFlat = !isLetter && a.Tint == b.Tint && a.Tint == c.Tint;
    const bool needsSmoothEdges = m_HasSmoothEdges && !batch.IsGrid && !isLetter && (isFlat || IsAlone(batch.Indices, triangle.FirstIndex));
    const Inside inside(at, batch.Left, batch.Right, needsSmoothEdges);
    if (inside.IsEmpty())
        return;
    const int first = std::max({static_cast<int>(std::max(inside.Low(), 0.0f)), batch.Bottom, firstRow});
    const int end = std::min({static_cast<int>(std::min(inside.High(), static_cast<float>(m_Height))) + 1, batch.Top, firstRow + BandRows});
    const auto draw = [&](const auto& colors, bool hides) __attribute__((always_inline)) {
        for (int row = first; row < end; ++row) {
            const auto span = inside.At(row);
            colors.Write(desk.Colors.data(), std::ranges::min(span.From), std::ranges::max(span.To), row);
            desk.Rows.Draw(row - firstRow, span, desk.Colors.data(), hides);
        }
    };
    if (isLetter) {
        const auto place = [](const Canvas::Vertex& at) { return Floats{static_cast<float>(at.u), static_cast<float>(at.v)}; };
        draw(Letter(at, {place(a), place(b), place(c)}, Parts(a.Tint)), false);
    } else if (!isFlat) {
        draw(Gradient(at, {Parts(a.Tint), Parts(b.Tint), Parts(c.Tint)}), (a.Tint & b.Tint & c.Tint) >> 24 == 255);
    } else if (a.Tint != 0) {
        for (int row = first; row < end; ++row)
            desk.Rows.Draw(row - firstRow, inside.At(row), a.Tint);
    }
}
