#include "engine/drawing/sample_rows.h"

#include <algorithm>
#include <cstring>

namespace {
using Bytes = uint8_t __attribute__((vector_size(16)));    // four pixels
using Words = uint16_t __attribute__((vector_size(32)));

Bytes Load(const uint32_t* from)
{
    Bytes four;
    std::memcpy(&four, from, sizeof four);
    return four;
}

void Store(uint32_t* to, Bytes four) { std::memcpy(to, &four, sizeof four); }

/// What is left of colours below others that let so much shine through.
Bytes Mixed(Bytes below, Bytes above)
{
    const Words clear = 255 - __builtin_convertvector(above, Words);
    const Words shines = __builtin_shufflevector(clear, clear, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
    const Words product = __builtin_convertvector(below, Words) * shines + 128;
    return __builtin_elementwise_add_sat(__builtin_convertvector((product + (product >> 8)) >> 8, Bytes), above);
}

/// Four pixels at once, and the rest in a copy.
template <class Above>
void Mix(uint32_t* to, int count, const Above& above)
{
    int i = 0;
    for (; i + 4 <= count; i += 4)
        Store(to + i, Mixed(Load(to + i), above(i, 4)));
    if (i < count) {
        uint32_t rest[4] = {};
        std::copy(to + i, to + count, rest);
        Store(rest, Mixed(Load(rest), above(i, count - i)));
        std::copy_n(rest, count - i, to + i);
    }
}

/// A block of pixels at once: where only some of them are inside, choosing costs less than counting them.
using Sixteen = int32_t __attribute__((vector_size(64)));
constexpr Sixteen Places = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};

/// What a block looks like with colours over it.
[[gnu::always_inline]] inline void MixBlock(Sixteen& block, const uint32_t* above, int step)
{
    uint32_t pixels[16];
    std::memcpy(pixels, &block, sizeof block);
    for (int i = 0; i < 16; i += 4)
        Store(pixels + i, Mixed(Load(pixels + i), Load(above + i * step)));
    std::memcpy(&block, pixels, sizeof block);
}

struct Cover {
    uint32_t Color;
    static constexpr bool Hides = true;
    [[gnu::always_inline]] void PaintBlock(Sixteen& block, int) const { block = Sixteen{} + static_cast<int32_t>(Color); }
    void operator()(uint32_t* row, int from, int to) const { std::fill(row + from, row + to, Color); }
};

struct CoverMany {
    const uint32_t* Colors;
    static constexpr bool Hides = true;
    [[gnu::always_inline]] void PaintBlock(Sixteen& block, int start) const { std::memcpy(&block, Colors + start, sizeof block); }
    void operator()(uint32_t* row, int from, int to) const { std::copy(Colors + from, Colors + to, row + from); }
};

struct MixOne {
    uint32_t Color;
    static constexpr bool Hides = false;
    [[gnu::always_inline]] void PaintBlock(Sixteen& block, int) const
    {
        const uint32_t four[4] = {Color, Color, Color, Color};
        MixBlock(block, four, 0);
    }
    void operator()(uint32_t* row, int from, int to) const
    {
        const uint32_t four[4] = {Color, Color, Color, Color};
        Mix(row + from, to - from, [above = Load(four)](int, int) { return above; });
    }
};

struct MixMany {
    const uint32_t* Colors;
    static constexpr bool Hides = false;
    [[gnu::always_inline]] void PaintBlock(Sixteen& block, int start) const { MixBlock(block, Colors + start, 1); }
    void operator()(uint32_t* row, int from, int to) const
    {
        Mix(row + from, to - from, [colors = Colors + from](int i, int count) {
            if (count == 4)
                return Load(colors + i);
            uint32_t rest[4] = {};
            std::copy_n(colors + i, count, rest);
            return Load(rest);
        });
    }
};
}

void SampleRows::Begin(int width, int rows, uint32_t color)
{
    m_Width = width;
    m_Stride = (width + Block - 1) / Block * Block;
    m_Colors.resize(static_cast<size_t>(m_Stride * rows * Samples));
    m_Agrees.assign(static_cast<size_t>(m_Stride / Block * rows), true);
    for (int row = 0; row < rows; ++row)
        std::fill_n(Row(row, 0), m_Stride, color);
}

KORVANE_WIDE void SampleRows::Draw(int row, const Span& span, uint32_t color)
{
    if (color >> 24 == 255)
        DrawWith(Cover{color}, row, span);
    else
        DrawWith(MixOne{color}, row, span);
}

KORVANE_WIDE void SampleRows::Draw(int row, const Span& span, const uint32_t* colors, bool hides)
{
    if (hides)
        DrawWith(CoverMany{colors}, row, span);
    else
        DrawWith(MixMany{colors}, row, span);
}

template <class Paint>
void SampleRows::DrawWith(const Paint& paint, int row, const Span& span)
{
    const auto [from, lastFrom] = std::minmax({span.From[0], span.From[1], span.From[2], span.From[3]});
    const auto [firstTo, to] = std::minmax({span.To[0], span.To[1], span.To[2], span.To[3]});
    uint8_t* const agrees = m_Agrees.data() + row * (m_Stride / Block);
    int alike = to;    // since where one sample has been enough
    const auto paintAlike = [&](int end) {
        if (alike < end)
            paint(Row(row, 0), alike, end);
        alike = to;
    };
    for (int block = from / Block; block * Block < to; ++block) {
        const int start = block * Block, end = start + Block;
        const bool isOneForAll = (lastFrom <= start || lastFrom == from) && (end <= firstTo || firstTo == to);
        const bool isHidden = Paint::Hides && from <= start && end <= to;
        if (isOneForAll && (agrees[block] || isHidden)) {
            agrees[block] = true;
            alike = std::min(alike, std::max(from, start));
            continue;
        }
        paintAlike(start);
        Sixteen below, painted;
        const auto look = [&](int sample) __attribute__((always_inline)) {
            std::memcpy(&below, Row(row, sample) + start, sizeof below);
            painted = below;
            paint.PaintBlock(painted, start);
        };
        const bool agreed = agrees[block];
        if (agreed)
            look(0);
        for (int sample = 0; sample < Samples; ++sample) {
            if (!agreed)
                look(sample);
            const auto at = static_cast<size_t>(sample);
            const Sixteen isInside = (Places >= span.From[at] - start) & (Places < span.To[at] - start);
            const Sixteen shown = isInside ? painted : below;
            std::memcpy(Row(row, sample) + start, &shown, sizeof shown);
        }
        agrees[block] = false;
    }
    paintAlike(to);
}

KORVANE_WIDE void SampleRows::Merge(int row, uint32_t* to) const
{
    const uint8_t* const agrees = m_Agrees.data() + row * (m_Stride / Block);
    for (int start = 0; start < m_Width; start += Block) {
        uint32_t merged[Block];
        if (agrees[start / Block]) {
            std::copy_n(Row(row, 0) + start, Block, merged);
        } else {
            for (int i = 0; i < Block; i += 4) {
                Words sum = {};
                for (int sample = 0; sample < Samples; ++sample)
                    sum += __builtin_convertvector(Load(Row(row, sample) + start + i), Words);
                Store(merged + i, __builtin_convertvector((sum + 2) >> 2, Bytes));
            }
        }
        std::copy_n(merged, std::min(Block, m_Width - start), to + start);
    }
}
