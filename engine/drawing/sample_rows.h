#pragma once

#include <array>
#include <cstdint>
#include <vector>

/// Marks what colours many pixels: a second copy of it uses the wider registers of newer processors, where there are some.
#if defined(__x86_64__) && defined(__linux__)
#define KORVANE_WIDE __attribute__((target_clones("avx2", "default")))
#else
#define KORVANE_WIDE
#endif

/// Some rows of a picture with four samples a pixel, which make edges smooth. Nearly everywhere the four agree; there
/// only the first one is kept and drawn on. Colours are premultiplied bytes r, g, b, a from the lowest.
class SampleRows {
public:
    static constexpr int Samples = 4;
    /// The pixels of a row whose samples lie inside a shape, for each of the four: from and to, without the last.
    struct Span {
        std::array<int, Samples> From, To;
    };

    void Begin(int width, int rows, uint32_t color);
    KORVANE_WIDE void Draw(int row, const Span& span, uint32_t color);
    /// With a colour for each pixel of the row, from its left end. `hides` tells that they let nothing shine through.
    KORVANE_WIDE void Draw(int row, const Span& span, const uint32_t* colors, bool hides);
    /// Writes the finished row: the middle of the samples.
    KORVANE_WIDE void Merge(int row, uint32_t* to) const;

private:
    /// Pixels that agree together or not at all.
    static constexpr int Block = 16;

    template <class Paint>
    [[gnu::always_inline]] void DrawWith(const Paint& paint, int row, const Span& span);
    uint32_t* Row(int row, int sample) { return m_Colors.data() + (row * Samples + sample) * m_Stride; }
    const uint32_t* Row(int row, int sample) const { return m_Colors.data() + (row * Samples + sample) * m_Stride; }

    int m_Width = 0, m_Stride = 0;     // pixels
    std::vector<uint32_t> m_Colors;    // row by row, in each sample by sample
    std::vector<uint8_t> m_Agrees;     // of each block
};
