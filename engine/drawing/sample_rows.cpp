#include "engine/drawing/sample_rows.h"

#include <algorithm>
#include <cstring>

namespace {
using FourPixels = uint8_t __attribute__((vector_size(16)));         // 8 bits for each r, g, b and a
using FourWidePixels = uint16_t __attribute__((vector_size(32)));    // 16 bits for each, for sums and products

constexpr int FirstSample = 0;    // in blocks whose samples are equal, only this one is written and read

FourPixels Load(const uint32_t* pixels)
{
    FourPixels four;
    std::memcpy(&four, pixels, sizeof four);
    return four;
}

void Store(uint32_t* pixels, FourPixels four) { std::memcpy(pixels, &four, sizeof four); }

/// Draws four pixels over four others and returns the result. All colors have been multiplied by their alpha already.
FourPixels Blend(FourPixels below, FourPixels above)
{
    const FourWidePixels inverse = 255 - __builtin_convertvector(above, FourWidePixels);
    // 255 minus the alpha of each pixel, repeated for its r, g, b and a.
    const FourWidePixels transparency = __builtin_shufflevector(inverse, inverse, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
    const FourWidePixels product = __builtin_convertvector(below, FourWidePixels) * transparency + 128;
    const FourWidePixels dividedBy255 = (product + (product >> 8)) >> 8;    // exact, and faster than a division
    const FourPixels stillVisible = __builtin_convertvector(dividedBy255, FourPixels);
    return __builtin_elementwise_add_sat(stillVisible, above);
}

/// Draws colors over `count` pixels, four at a time. `colorsFrom(i, n)` returns the colors for `n` pixels from `i` on.
template <class ColorsFrom>
void BlendPixels(uint32_t* pixels, int count, const ColorsFrom& colorsFrom)
{
    int i = 0;
    for (; i + 4 <= count; i += 4)
        Store(pixels + i, Blend(Load(pixels + i), colorsFrom(i, 4)));
    const int restCount = count - i;
    if (restCount > 0) {
        uint32_t rest[4] = {};    // a copy, because `Load` and `Store` always use four pixels
        std::copy_n(pixels + i, restCount, rest);
        Store(rest, Blend(Load(rest), colorsFrom(i, restCount)));
        std::copy_n(rest, restCount, pixels + i);
    }
}

/// The 16 pixels of a block. At the edge of a shape, all of them are painted, and those outside get their old color back: that
/// is faster than to paint only some of them.
using BlockPixels = int32_t __attribute__((vector_size(64)));
constexpr BlockPixels PixelNumbers = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};

/// Draws colors over a block. With `step` 1, each pixel has its own color. With `step` 0, `above` holds four equal colors,
/// which are used for all pixels.
[[gnu::always_inline]] inline void BlendBlock(BlockPixels& block, const uint32_t* above, int step)
{
    uint32_t pixels[16];
    std::memcpy(pixels, &block, sizeof block);
    for (int i = 0; i < 16; i += 4)
        Store(pixels + i, Blend(Load(pixels + i), Load(above + i * step)));
    std::memcpy(&block, pixels, sizeof block);
}

// Four ways to paint: with one color or with a color for each pixel of the row, opaque or transparent. `PaintBlock` paints one
// block; its second parameter is the number of the block's first pixel in the row. `PaintPixels` paints the pixels `from` to
// `to - 1` of a row.

struct OpaqueColor {
    uint32_t Color;
    static constexpr bool IsOpaque = true;
    [[gnu::always_inline]] void PaintBlock(BlockPixels& block, int) const { block = BlockPixels{} + static_cast<int32_t>(Color); }
    void PaintPixels(uint32_t* row, int from, int to) const { std::fill(row + from, row + to, Color); }
};

struct OpaqueColors {
    const uint32_t* Colors;
    static constexpr bool IsOpaque = true;
    [[gnu::always_inline]] void PaintBlock(BlockPixels& block, int start) const { std::memcpy(&block, Colors + start, sizeof block); }
    void PaintPixels(uint32_t* row, int from, int to) const { std::copy(Colors + from, Colors + to, row + from); }
};

struct TransparentColor {
    uint32_t Color;
    static constexpr bool IsOpaque = false;
    [[gnu::always_inline]] void PaintBlock(BlockPixels& block, int) const
    {
        constexpr int OneColor = 0;
        const uint32_t four[4] = {Color, Color, Color, Color};
        BlendBlock(block, four, OneColor);
    }
    void PaintPixels(uint32_t* row, int from, int to) const
    {
        const uint32_t four[4] = {Color, Color, Color, Color};
        BlendPixels(row + from, to - from, [above = Load(four)](int, int) { return above; });
    }
};

struct TransparentColors {
    const uint32_t* Colors;
    static constexpr bool IsOpaque = false;
    [[gnu::always_inline]] void PaintBlock(BlockPixels& block, int start) const
    {
        constexpr int ColorForEachPixel = 1;
        BlendBlock(block, Colors + start, ColorForEachPixel);
    }
    void PaintPixels(uint32_t* row, int from, int to) const
    {
        BlendPixels(row + from, to - from, [colors = Colors + from](int i, int count) {
            if (count == 4)
                return Load(colors + i);
            uint32_t rest[4] = {};
            std::copy_n(colors + i, count, rest);
            return Load(rest);
        });
    }
};
}

/// Sets the size and fills all rows with one color. The samples of each pixel are equal then, so only the first one is written.
void SampleRows::Begin(int width, int rows, uint32_t color)
{
    m_Width = width;
    m_Stride = (width + Block - 1) / Block * Block;    // the width, rounded up to whole blocks
    m_Colors.resize(static_cast<size_t>(m_Stride * rows * Samples));
    m_HasEqualSamples.assign(static_cast<size_t>(m_Stride / Block * rows), true);
    for (int row = 0; row < rows; ++row)
        std::fill_n(Row(row, FirstSample), m_Stride, color);
}

KORVANE_ALSO_FOR_AVX2 void SampleRows::Draw(int row, const Span& span, uint32_t color)
{
    const bool isOpaque = color >> 24 == 255;
    if (isOpaque)
        DrawWith(OpaqueColor{color}, row, span);
    else
        DrawWith(TransparentColor{color}, row, span);
}

KORVANE_ALSO_FOR_AVX2 void SampleRows::Draw(int row, const Span& span, const uint32_t* colors, bool areOpaque)
{
    if (areOpaque)
        DrawWith(OpaqueColors{colors}, row, span);
    else
        DrawWith(TransparentColors{colors}, row, span);
}

/// Draws a span. In blocks whose samples stay equal, only the first sample is painted.
template <class Paint>
void SampleRows::DrawWith(const Paint& paint, int row, const Span& span)
{
    const auto [from, lastFrom] = std::minmax({span.From[0], span.From[1], span.From[2], span.From[3]});
    const auto [firstTo, to] = std::minmax({span.To[0], span.To[1], span.To[2], span.To[3]});
    uint8_t* const equalSampleFlags = m_HasEqualSamples.data() + row * (m_Stride / Block);
    // Neighbouring blocks with equal samples are collected and then painted together, only in their first sample. `collectedFrom` is the
    // first pixel of the collected blocks, or `to` if there are none.
    int collectedFrom = to;
    const auto paintCollected = [&](int end) {
        if (collectedFrom < end)
            paint.PaintPixels(Row(row, FirstSample), collectedFrom, end);
        collectedFrom = to;
    };
    for (int block = from / Block; block * Block < to; ++block) {
        const int start = block * Block, end = start + Block;
        // Whether each pixel of this block has either all four samples in the span or none.
        const bool containsWholePixels = (lastFrom <= start || lastFrom == from) && (end <= firstTo || firstTo == to);
        const bool replacesWholeBlock = Paint::IsOpaque && from <= start && end <= to;
        if (containsWholePixels && (equalSampleFlags[block] || replacesWholeBlock)) {
            equalSampleFlags[block] = true;
            collectedFrom = std::min(collectedFrom, std::max(from, start));
            continue;
        }
        paintCollected(start);
        BlockPixels before, painted;
        const auto paintSample = [&](int sample) __attribute__((always_inline)) {
            std::memcpy(&before, Row(row, sample) + start, sizeof before);
            painted = before;
            paint.PaintBlock(painted, start);
        };
        const bool wereEqual = equalSampleFlags[block];
        if (wereEqual)
            paintSample(FirstSample);    // the loop below uses the result for all four samples
        for (int sample = 0; sample < Samples; ++sample) {
            if (!wereEqual)
                paintSample(sample);
            const auto i = static_cast<size_t>(sample);
            const BlockPixels isInside = (PixelNumbers >= span.From[i] - start) & (PixelNumbers < span.To[i] - start);
            const BlockPixels after = isInside ? painted : before;
            std::memcpy(Row(row, sample) + start, &after, sizeof after);
        }
        equalSampleFlags[block] = false;
    }
    paintCollected(to);
}

/// Writes the finished pixels of a row: each is the average of its samples.
KORVANE_ALSO_FOR_AVX2 void SampleRows::Merge(int row, uint32_t* pixels) const
{
    const uint8_t* const equalSampleFlags = m_HasEqualSamples.data() + row * (m_Stride / Block);
    for (int start = 0; start < m_Width; start += Block) {
        uint32_t merged[Block];
        const bool hasEqualSamples = equalSampleFlags[start / Block];
        if (hasEqualSamples) {
            std::copy_n(Row(row, FirstSample) + start, Block, merged);
        } else {
            for (int i = 0; i < Block; i += 4) {
                FourWidePixels sum = {};
                for (int sample = 0; sample < Samples; ++sample)
                    sum += __builtin_convertvector(Load(Row(row, sample) + start + i), FourWidePixels);
                const FourWidePixels average = (sum + Samples / 2) / Samples;    // rounded
                Store(merged + i, __builtin_convertvector(average, FourPixels));
            }
        }
        std::copy_n(merged, std::min(Block, m_Width - start), pixels + start);
    }
}
