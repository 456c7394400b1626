#pragma once

#include <array>
#include <cstdint>
#include <vector>

/// Marks functions that color many pixels. They are compiled twice: the second version uses the wider
/// registers of newer processors.
#if defined(__x86_64__) && defined(__linux__)
#define KORVANE_ALSO_FOR_AVX2 __attribute__((target_clones("avx2", "default")))
#else
#define KORVANE_ALSO_FOR_AVX2
#endif

/// Some rows of a picture with four samples per pixel, for smooth edges. Colors are premultiplied; r is the
/// lowest byte, then come g, b and a.
///
/// Each row consists of blocks. In most blocks, the four samples of each pixel are equal. Then only the first sample is drawn
/// and valid, which saves most of the time.
class SampleRows {
public:
    static constexpr int Samples = 4;
    /// The part of a row that lies inside a shape, for each of the four samples: `From` is the first pixel inside the shape, `To` the first
    /// one to the right of it.
    struct Span {
        std::array<int, Samples> From, To;
    };

    void Begin(int width, int rows, uint32_t color);
    KORVANE_ALSO_FOR_AVX2 void Draw(int row, const Span& span, uint32_t color);
    /// Draws with a color for each pixel: `colors[x]` is for the pixel `x`, counted from the left end of the row, not of the span.
    /// `areOpaque` tells whether all these colors are opaque.
    KORVANE_ALSO_FOR_AVX2 void Draw(int row, const Span& span, const uint32_t* colors, bool areOpaque);
    /// Writes the finished pixels of a row: each is the average of its samples.
    KORVANE_ALSO_FOR_AVX2 void Merge(int row, uint32_t* pixels) const;

private:
    static constexpr int Block = 16;    // pixels

    template <class Paint>
    [[gnu::always_inline]] void DrawWith(const Paint& paint, int row, const Span& span);
    uint32_t* Row(int row, int sample) { return m_Colors.data() + (row * Samples + sample) * m_Stride; }
    const uint32_t* Row(int row, int sample) const { return m_Colors.data() + (row * Samples + sample) * m_Stride; }

    int m_Width = 0;                           // pixels
    int m_Stride = 0;                          // width in pixels, rounded up to whole blocks
    std::vector<uint32_t> m_Colors;            // for each row: the first sample of all pixels, then the second one of all pixels, and so on
    std::vector<uint8_t> m_HasEqualSamples;    // for each block of each row, whether the four samples of every pixel are equal
};
