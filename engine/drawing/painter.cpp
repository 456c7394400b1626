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

// The positions of the four samples in their pixel. No two have the same x or y, which makes edges smoother.
constexpr Floats SampleX = {0.375f, 0.875f, 0.125f, 0.625f}, SampleY = {0.125f, 0.375f, 0.625f, 0.875f};
constexpr Floats Middle = {0.5f, 0.5f, 0.5f, 0.5f};

Floats Clamp(Floats value, Floats low, Floats high) { return __builtin_elementwise_min(__builtin_elementwise_max(value, low), high); }

/// Rounds up. Only works for numbers that aren't negative.
Ints RoundUp(Floats value)
{
    const Ints whole = __builtin_convertvector(value, Ints);
    return whole - (__builtin_convertvector(whole, Floats) < value);    // a true comparison is -1
}

/// An edge of a triangle. It is always calculated from its lower end: so two triangles with a common edge get exactly the same
/// x for it, and each sample belongs to only one of them.
struct Edge {
    Vec2 Low;
    float XPerY;

    Edge(Vec2 low, Vec2 high) : Low(low), XPerY((high.x - low.x) / std::max(high.y - low.y, 1e-12f)) {}
    Floats XAt(Floats y) const { return Low.x + (y - Low.y) * XPerY; }
};

/// Four values that change evenly over a triangle, such as r, g, b and a.
struct Interpolation {
    Floats Start;         // the values at `StartPosition`
    Floats PerX, PerY;    // how much the values change for each pixel to the right, and up
    Vec2 StartPosition;

    Interpolation(const Vec2 (&corners)[3], const Floats (&values)[3]) : Start(values[0]), StartPosition(corners[0])
    {
        const Vec2 a = corners[1] - corners[0], b = corners[2] - corners[0];
        const Floats toA = values[1] - values[0], toB = values[2] - values[0];
        // Solves the two equations PerX * a.x + PerY * a.y = toA and PerX * b.x + PerY * b.y = toB.
        const float determinant = a.x * b.y - b.x * a.y;
        PerX = (toA * b.y - toB * a.y) / determinant;
        PerY = (toB * a.x - toA * b.x) / determinant;
    }
    Floats At(float x, float y) const { return Start + PerX * (x - StartPosition.x) + PerY * (y - StartPosition.y); }
};

/// Returns r, g, b and a of a color, from 0 to 255.
Floats Unpack(uint32_t color)
{
    FourBytes bytes;
    std::memcpy(&bytes, &color, sizeof bytes);
    return __builtin_convertvector(bytes, Floats);
}

/// The inverse of `Unpack`. Rounds down.
uint32_t Pack(Floats values)
{
    const FourBytes bytes = __builtin_convertvector(__builtin_convertvector(values, Ints), FourBytes);
    uint32_t color;
    std::memcpy(&color, &bytes, sizeof color);
    return color;
}

/// Writes r, g, b and a of four pixels, 16 numbers in all, into one vector. Drops their fractions.
void StoreAsWords(Words& words, const Floats (&pixels)[4])
{
    using FourWords = int16_t __attribute__((vector_size(8)));
    for (size_t i = 0; i < 4; ++i) {
        // Not directly: a `float` above 32767 can't be converted to a word of 16 bits, but a whole number keeps its lowest 16 bits.
        const Ints wholeNumbers = __builtin_convertvector(pixels[i], Ints);
        const FourWords pixel = __builtin_convertvector(wholeNumbers, FourWords);
        std::memcpy(reinterpret_cast<char*>(&words) + i * sizeof pixel, &pixel, sizeof pixel);
    }
}

constexpr int WideStep = 16;     // pixels that `Gradient::WriteWide` writes at once
constexpr int NoiseSize = 32;    // width and height of the noise in pixels; it is repeated over the picture

/// Noise that is added to the colors of gradients before they are rounded. Without it, wide gradients have visible bands. Each
/// pixel has four values, for r, g, b and a. They are in 1/256 of a color step: 128 adds 0.5 to a color value between 0 and 255. The rows
/// are longer than `NoiseSize`, so that `WideStep` pixels can be read from any x.
const auto Noise = [] {
    std::array<std::array<uint16_t, (NoiseSize + WideStep) * 4>, NoiseSize> noise;
    for (size_t y = 0; y < NoiseSize; ++y) {
        for (size_t i = 0; i < noise[y].size(); ++i) {
            const float x = static_cast<float>(i / 4 % NoiseSize);
            // The same formula as in the `TriangleShader` of the renderer.
            const float random = std::fmod(x * 0.0671f + static_cast<float>(y) * 0.00584f, 1.0f) * 52.98f;
            noise[y][i] = static_cast<uint16_t>(128 + 250 * (random - std::floor(random) - 0.5f));    // 128: half of 256, for rounding
        }
    }
    return noise;
}();

/// The colors of a triangle whose corners have different colors.
class Gradient {
public:
    Gradient(const Vec2 (&corners)[3], const Floats (&colors)[3])
        : m_Color(corners, colors), m_Lowest(__builtin_elementwise_min(__builtin_elementwise_min(colors[0], colors[1]), colors[2])),
          m_Highest(__builtin_elementwise_max(__builtin_elementwise_max(colors[0], colors[1]), colors[2]))
    {
    }

    /// Writes the colors of the pixels `from` to `to - 1` of the row `y`.
    void Write(uint32_t* row, int from, int to, int y) const
    {
        for (; from + WideStep <= to; from += WideStep)
            WriteWide(row + from, from, y);
        for (; from < to; ++from)
            row[from] = Pack(At(from, y) + 0.5f);
    }

private:
    /// Returns the color in the middle of a pixel. At an edge, the middle may lie outside the triangle; so the color is limited
    /// to those of the corners.
    Floats At(int x, int y) const
    {
        return Clamp(m_Color.At(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f), m_Lowest, m_Highest);
    }

    /// Writes `WideStep` pixels, four at a time. All values are 256 times those of the colors, so that whole
    /// numbers are exact enough.
    void WriteWide(uint32_t* pixels, int x, int y) const
    {
        const Floats first = At(x, y) * 256, step = (At(x + WideStep - 1, y) * 256 - first) / (WideStep - 1);
        Words colors, stepOfFour;
        StoreAsWords(colors, {first, first + step, first + step * 2, first + step * 3});
        StoreAsWords(stepOfFour, {step * 4, step * 4, step * 4, step * 4});
        const uint16_t* const noise = &Noise[static_cast<size_t>(y % NoiseSize)][static_cast<size_t>(x % NoiseSize * 4)];
        for (int i = 0; i < WideStep; i += 4, colors += stepOfFour) {
            Words fourNoises;
            std::memcpy(&fourNoises, noise + i * 4, sizeof fourNoises);
            const auto bytes = __builtin_convertvector((colors + fourNoises) >> 8, Bytes);
            std::memcpy(pixels + i, &bytes, sizeof bytes);
        }
    }

    Interpolation m_Color;
    Floats m_Lowest, m_Highest;
};

/// Returns the opacity (0 to 1) of the font's atlas at a position in pixels: an average of the four nearest pixels, weighted by distance.
float OpacityAt(float u, float v)
{
    const uint8_t* const atlas = Font::Atlas().data();
    constexpr float Last = Font::AtlasSize - 1.001f;    // so that the next pixel to the right and the next one below exist
    // 0.5 less, because the value of a pixel belongs to its middle, not to its corner.
    u = std::clamp(u - 0.5f, 0.0f, Last);
    v = std::clamp(v - 0.5f, 0.0f, Last);
    const int column = static_cast<int>(u), row = static_cast<int>(v);
    const uint8_t* const pixel = atlas + row * Font::AtlasSize + column;
    const float rightShare = u - static_cast<float>(column), lowerShare = v - static_cast<float>(row);
    const float upper = Lerp(static_cast<float>(pixel[0]), static_cast<float>(pixel[1]), rightShare);
    const float lower = Lerp(static_cast<float>(pixel[Font::AtlasSize]), static_cast<float>(pixel[Font::AtlasSize + 1]), rightShare);
    return Lerp(upper, lower, lowerShare) / 255;
}

/// The colors of a triangle that shows a part of a letter. All its corners have the same color; each has a position
/// in the font's atlas.
class Letter {
public:
    Letter(const Vec2 (&corners)[3], const Floats (&atlasPositions)[3], Floats color)
        : m_AtlasPosition(corners, atlasPositions), m_Color(color)
    {
    }

    /// Writes the colors of the pixels `from` to `to - 1` of the row `y`.
    void Write(uint32_t* row, int from, int to, int y) const
    {
        Floats position = m_AtlasPosition.At(static_cast<float>(from) + 0.5f, static_cast<float>(y) + 0.5f);
        for (; from < to; ++from, position += m_AtlasPosition.PerX)
            row[from] = Pack(m_Color * OpacityAt(position[0], position[1]) + 0.5f);
    }

private:
    Interpolation m_AtlasPosition;
    Floats m_Color;
};

/// Finds the samples that lie inside a triangle.
class Coverage {
public:
    /// Only the pixels `left` to `right - 1` of each row count. Without smooth edges, all samples lie in the
    /// middle of their pixel.
    Coverage(const Vec2 (&corners)[3], int left, int right, bool smoothEdges)
        : m_Corners(FromLowest(corners)), m_LongEdge(m_Corners[0], m_Corners[2]), m_LowerEdge(m_Corners[0], m_Corners[1]),
          m_UpperEdge(m_Corners[1], m_Corners[2]), m_Left(Floats{} + static_cast<float>(left)),
          m_Right(Floats{} + static_cast<float>(right)), m_SampleX(smoothEdges ? SampleX : Middle),
          m_SampleY(smoothEdges ? SampleY : Middle)
    {
        const Vec2 toMiddle = m_Corners[1] - m_Corners[0], toHighest = m_Corners[2] - m_Corners[0];
        m_DoubleArea = toMiddle.x * toHighest.y - toHighest.x * toMiddle.y;
    }

    int FirstRow() const { return static_cast<int>(std::max(Low(), 0.0f)); }
    /// The first row above the triangle, but at most `height`.
    int EndRow(int height) const { return static_cast<int>(std::ceil(std::min(High(), static_cast<float>(height)))); }
    float Low() const { return m_Corners[0].y; }
    float High() const { return m_Corners[2].y; }
    bool IsEmpty() const { return std::abs(m_DoubleArea) < 1e-6f; }

    SampleRows::Span InRow(int row) const
    {
        const Floats y = static_cast<float>(row) + m_SampleY;
        const Ints isInside = (y >= Low()) & (y < High());
        const Floats longEdge = m_LongEdge.XAt(y), otherEdge = y < m_Corners[1].y ? m_LowerEdge.XAt(y) : m_UpperEdge.XAt(y);
        const bool isLongEdgeOnRight = m_DoubleArea < 0;
        const Floats leftEdge = isLongEdgeOnRight ? otherEdge : longEdge, rightEdge = isLongEdgeOnRight ? longEdge : otherEdge;
        // A sample above or below the triangle gets an empty span, which begins at `m_Right` and ends at `m_Left`.
        const Ints from = RoundUp(isInside ? Clamp(leftEdge - m_SampleX, m_Left, m_Right) : m_Right);
        const Ints to = RoundUp(isInside ? Clamp(rightEdge - m_SampleX, m_Left, m_Right) : m_Left);
        SampleRows::Span span;
        std::memcpy(span.From.data(), &from, sizeof from);
        std::memcpy(span.To.data(), &to, sizeof to);
        return span;
    }

private:
    static std::array<Vec2, 3> FromLowest(const Vec2 (&corners)[3])
    {
        const auto sortPair = [](Vec2& low, Vec2& high) {
            if (high.y < low.y)
                std::swap(low, high);
        };
        std::array<Vec2, 3> sorted{corners[0], corners[1], corners[2]};
        sortPair(sorted[0], sorted[1]);
        sortPair(sorted[1], sorted[2]);
        sortPair(sorted[0], sorted[1]);
        return sorted;
    }

    std::array<Vec2, 3> m_Corners;    // from the lowest
    Edge m_LongEdge;                  // from the lowest corner to the highest one
    Edge m_LowerEdge, m_UpperEdge;    // from the lowest corner to the middle one, and on to the highest one
    Floats m_Left, m_Right, m_SampleX, m_SampleY;
    float m_DoubleArea;    // positive if the middle corner lies to the right of the long edge, negative if to the left
};

/// The rows of a triangle that lie in one band.
struct BandPart {
    int FirstRow, EndRow;
    int BandStart;    // the lowest row of the band
};

/// Draws a part of a triangle. `colors` calculates a color for each pixel.
template <class Colors, class Workspace>
[[gnu::always_inline]] inline void DrawColors(const Colors& colors, bool areOpaque, const Coverage& coverage, BandPart part,
                                              Workspace& workspace)
{
    for (int row = part.FirstRow; row < part.EndRow; ++row) {
        const auto span = coverage.InRow(row);
        const int from = std::ranges::min(span.From), to = std::ranges::max(span.To);    // pixels with at least one covered sample
        colors.Write(workspace.Colors.data(), from, to, row);
        workspace.Rows.Draw(row - part.BandStart, span, workspace.Colors.data(), areOpaque);
    }
}
}

/// Whether a vertex belongs to a letter. Only letters have a position in the font's atlas.
static bool BelongsToLetter(const Canvas::Vertex& vertex) { return (vertex.u | vertex.v) != 0; }
static Floats AtlasPositionOf(const Canvas::Vertex& vertex) { return {static_cast<float>(vertex.u), static_cast<float>(vertex.v)}; }

/// Returns the rectangle formed by the two triangles that begin at `indices[first]`. Returns nothing if they form none, or if it is
/// rotated, not opaque, or shows a letter.
static std::optional<Rect> FindOpaqueRect(const Canvas::Vertex* vertices, std::span<const uint32_t> indices, size_t first)
{
    if (first + 6 > indices.size())
        return std::nullopt;
    const auto corners = indices.subspan(first, 6);
    const bool isQuad = corners[0] == corners[3] && corners[2] == corners[4];    // the triangles are a, b, c and a, c, d
    if (!isQuad)
        return std::nullopt;
    const auto &a = vertices[corners[0]], &b = vertices[corners[1]], &c = vertices[corners[2]], &d = vertices[corners[5]];
    const bool isOpaque = (a.Tint & b.Tint & c.Tint & d.Tint) >> 24 == 255;
    const bool isLetter = BelongsToLetter(a) || BelongsToLetter(b) || BelongsToLetter(c) || BelongsToLetter(d);
    const bool isRotated = a.y != b.y || b.x != c.x || c.y != d.y || d.x != a.x;
    if (!isOpaque || isLetter || isRotated)
        return std::nullopt;
    return Rect{{std::min(a.x, c.x), std::min(a.y, c.y)}, {std::max(a.x, c.x), std::max(a.y, c.y)}};
}

/// Divides the picture into bands, notes which triangles touch each band, and then draws the bands on all cores.
void Painter::Draw(std::initializer_list<Canvas*> canvases, int width, int height, bool smoothEdges, PixelLayout layout)
{
    m_Width = width;
    m_Height = height;
    m_HasSmoothEdges = smoothEdges;
    m_Layout = layout;
    m_Pixels.resize(static_cast<size_t>(width * height));

    m_Batches.clear();
    m_Bands.resize(static_cast<size_t>((height + BandRows - 1) / BandRows));
    for (auto& band : m_Bands)
        band.clear();
    for (Canvas* canvas : canvases)
        AddToBands(*canvas);
    m_ThreadPool.ForEachPart(static_cast<int>(m_Bands.size()),
                             [this](int band, int worker) { DrawBand(band, m_Workspaces[static_cast<size_t>(worker)]); });
}

/// Adds each triangle of a canvas to the bands that it touches.
void Painter::AddToBands(Canvas& canvas)
{
    for (const auto& canvasBatch : canvas.Batches()) {
        const Batch batch = PrepareBatch(canvas, canvasBatch);
        const bool isClippedAway = batch.Left >= batch.Right || batch.Bottom >= batch.Top;
        if (isClippedAway)
            continue;
        const auto batchNumber = static_cast<uint32_t>(m_Batches.size());
        m_Batches.push_back(batch);
        const bool isAsWideAsPicture = batch.Left == 0 && batch.Right == m_Width;
        const uint32_t end = canvasBatch.FirstIndex + canvasBatch.Count;
        for (uint32_t i = canvasBatch.FirstIndex; i < end; i += 3) {
            if (isAsWideAsPicture)    // then this triangle and the next one may hide all that was added to some bands before
                RemoveHiddenTriangles(batch, batch.Indices.first(end), i);
            AddTriangle(batch, {batchNumber, i});
        }
    }
}

/// Prepares a batch of a canvas for painting. Its clip rectangle is converted to pixels. Its vertices stay in screen units, and are
/// multiplied by `Scale` when they are used.
Painter::Batch Painter::PrepareBatch(const Canvas& canvas, const Canvas::Batch& canvasBatch) const
{
    const float scale = static_cast<float>(m_Height) / Screen::Height;
    Batch batch{.Vertices = canvas.Vertices().data(),
                .Indices = canvas.Indices(),
                .Scale = scale,
                .Left = 0,
                .Right = m_Width,
                .Bottom = 0,
                .Top = m_Height,
                .SkipsSmoothing = canvasBatch.SkipsSmoothing};
    if (canvasBatch.IsClipped) {
        const auto toPixel = [&](float units, int max) { return std::clamp(static_cast<int>(std::lround(units * scale)), 0, max); };
        batch.Left = toPixel(canvasBatch.Clip.Min.x, m_Width);
        batch.Right = toPixel(canvasBatch.Clip.Max.x, m_Width);
        batch.Bottom = toPixel(canvasBatch.Clip.Min.y, m_Height);
        batch.Top = toPixel(canvasBatch.Clip.Max.y, m_Height);
    }
    return batch;
}

/// Adds a triangle to the bands that it touches.
void Painter::AddTriangle(const Batch& batch, Triangle triangle)
{
    const auto heightOf = [&](uint32_t corner) { return batch.Vertices[batch.Indices[triangle.FirstIndex + corner]].y * batch.Scale; };
    const float a = heightOf(0), b = heightOf(1), c = heightOf(2);
    const float low = std::min({a, b, c}), high = std::max({a, b, c});
    const auto clipBottom = static_cast<float>(batch.Bottom), clipTop = static_cast<float>(batch.Top);
    const bool isInClip = high > clipBottom && low < clipTop;
    if (!isInClip)
        return;
    const int lowestRow = static_cast<int>(std::max(low, clipBottom));
    const int highestRow = static_cast<int>(std::min(high, clipTop - 1));
    for (int band = lowestRow / BandRows; band <= highestRow / BandRows; ++band)
        m_Bands[static_cast<size_t>(band)].push_back(triangle);
}

/// If the two triangles that begin at `indices[first]` form an opaque rectangle as wide as the picture, removes the triangles that were
/// added before from all bands that it covers completely. This saves much time when one screen of the interface covers another.
void Painter::RemoveHiddenTriangles(const Batch& batch, std::span<const uint32_t> indices, size_t first)
{
    const auto rect = FindOpaqueRect(batch.Vertices, indices, first);
    const bool isAsWideAsPicture = rect && rect->Min.x <= 0 && rect->Max.x * batch.Scale >= static_cast<float>(m_Width);
    if (!isAsWideAsPicture)
        return;
    const float bottom = std::max(rect->Min.y * batch.Scale, static_cast<float>(batch.Bottom));
    const float top = std::min(rect->Max.y * batch.Scale, static_cast<float>(batch.Top));
    const int firstCoveredBand = static_cast<int>(std::ceil(bottom / BandRows));    // rounded up: a band that is covered partly stays
    for (int band = firstCoveredBand; band < static_cast<int>(m_Bands.size()); ++band) {
        const int bandTop = std::min((band + 1) * BandRows, m_Height);
        if (static_cast<float>(bandTop) > top)
            break;
        m_Bands[static_cast<size_t>(band)].clear();
    }
}

/// Draws a band, which is `BandRows` rows high. Other threads draw other bands at the same time, so each has a workspace of its own.
void Painter::DrawBand(int band, Workspace& workspace)
{
    const int firstRow = band * BandRows, endRow = std::min(firstRow + BandRows, m_Height);
    workspace.Colors.resize(static_cast<size_t>(m_Width + WideStep));    // longer than a row, because `SampleRows` reads whole blocks
    workspace.Rows.Begin(m_Width, BandRows, Black);
    for (const auto& triangle : m_Bands[static_cast<size_t>(band)])
        DrawTriangle(triangle, firstRow, workspace);
    // A picture for the window begins with its upper row, and has red and blue swapped.
    const bool isForWindow = m_Layout == PixelLayout::Window;
    const auto swapRedAndBlue = [](uint32_t color) { return (color & 0xff00ff00) | (color & 0xff) << 16 | ((color >> 16) & 0xff); };
    for (int row = firstRow; row < endRow; ++row) {
        const int pictureRow = isForWindow ? m_Height - 1 - row : row;
        uint32_t* const pixels = m_Pixels.data() + pictureRow * m_Width;
        workspace.Rows.Merge(row - firstRow, pixels);    // writes the finished row into `pixels`
        if (isForWindow)
            std::transform(pixels, pixels + m_Width, pixels, swapRedAndBlue);
    }
}

/// Whether a triangle has no corner in common with the ones before and after it.
static bool IsSingleTriangle(std::span<const uint32_t> indices, size_t first)
{
    const auto own = indices.subspan(first, 3);
    const auto sharesCorner = [&](size_t other) {
        const auto corners = indices.subspan(other, 3);
        return std::ranges::find_first_of(corners, own) != corners.end();
    };
    const bool touchesPrevious = first >= 3 && sharesCorner(first - 3);
    const bool touchesNext = first + 6 <= indices.size() && sharesCorner(first + 3);
    return !touchesPrevious && !touchesNext;
}

/// Draws the part of a triangle that lies in one band. `bandStart` is the lowest row of the band.
KORVANE_ALSO_FOR_AVX2 void Painter::DrawTriangle(const Triangle& triangle, int bandStart, Workspace& workspace) const
{
    const Batch& batch = m_Batches[triangle.Batch];
    const auto corner = [&](uint32_t i) -> const Canvas::Vertex& { return batch.Vertices[batch.Indices[triangle.FirstIndex + i]]; };
    const auto &a = corner(0), &b = corner(1), &c = corner(2);
    const Vec2 corners[] = {Vec2{a.x, a.y} * batch.Scale, Vec2{b.x, b.y} * batch.Scale, Vec2{c.x, c.y} * batch.Scale};
    const bool isLetter = BelongsToLetter(a) || BelongsToLetter(b) || BelongsToLetter(c);
    const bool hasOneColor = !isLetter && a.Tint == b.Tint && a.Tint == c.Tint;
    const bool isInvisible = hasOneColor && a.Tint == 0;
    if (isInvisible)
        return;
    const bool maySmoothEdges = m_HasSmoothEdges && !batch.SkipsSmoothing && !isLetter;
    // Joined triangles with changing colors form a soft shape, such as a glow. Its outline is transparent, so there is no edge to smooth.
    const bool smoothEdges = maySmoothEdges && (hasOneColor || IsSingleTriangle(batch.Indices, triangle.FirstIndex));
    const Coverage coverage(corners, batch.Left, batch.Right, smoothEdges);
    if (coverage.IsEmpty())
        return;
    const BandPart part{.FirstRow = std::max({coverage.FirstRow(), batch.Bottom, bandStart}),
                        .EndRow = std::min({coverage.EndRow(m_Height), batch.Top, bandStart + BandRows}),
                        .BandStart = bandStart};
    if (hasOneColor) {
        for (int row = part.FirstRow; row < part.EndRow; ++row)
            workspace.Rows.Draw(row - bandStart, coverage.InRow(row), a.Tint);
    } else if (isLetter) {
        constexpr bool areOpaque = false;
        const Letter colors(corners, {AtlasPositionOf(a), AtlasPositionOf(b), AtlasPositionOf(c)}, Unpack(a.Tint));
        DrawColors(colors, areOpaque, coverage, part, workspace);
    } else {
        const bool areOpaque = (a.Tint & b.Tint & c.Tint) >> 24 == 255;
        const Gradient colors(corners, {Unpack(a.Tint), Unpack(b.Tint), Unpack(c.Tint)});
        DrawColors(colors, areOpaque, coverage, part, workspace);
    }
}
