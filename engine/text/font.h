#pragma once

#include <cstdint>
#include <span>

/// The letters: how wide they are, and their pictures in one atlas that grows with what is written. Latin, Cyrillic and
/// the scripts of Chinese, Japanese and Korean.
namespace Font {
/// Many Chinese characters are written a little differently in each of these. The collection of fonts has them in this order.
enum class Region : uint8_t { Japan, Korea, China, Taiwan };
/// Whose forms they take from now on.
void SetRegion(Region region);
/// Whether there is a picture for it, regular and bold.
bool Has(char32_t character);

/// To the next letter, for a text of size 1.
float Advance(char32_t character, bool bold);
/// From the base line up to the top of a line and down to its end, for size 1.
inline constexpr float Ascent = 0.95f, Descent = 0.25f;

/// A letter as pixels: its place in the atlas, and where it lies from the pen on the base line, y up.
struct Glyph {
    uint16_t u0 = 0, v0 = 0, u1 = 0, v1 = 0;
    int Left = 0, Bottom = 0;
    int Width() const { return u1 - u0; }
    int Height() const { return v1 - v0; }
};
Glyph Find(char32_t character, bool bold, int pixelSize);

/// One byte a pixel. The first few are solid: plain triangles are drawn with them.
inline constexpr int AtlasSize = 2048;
std::span<const uint8_t> Atlas();
/// Changes with the atlas, so that the renderer knows when to send it again.
uint32_t AtlasVersion();
/// Between frames: begins a new atlas if the old one is full.
void MakeRoom();
}
