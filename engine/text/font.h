#pragma once

#include <cstdint>
#include <span>

/// The font of all texts, with Latin, Cyrillic, Chinese, Japanese and Korean characters. The picture of a character, its glyph,
/// is drawn when it is first needed. All glyphs lie in one texture, the atlas.
namespace Font {
/// The regions in which many Chinese characters are written a little differently. The font collection has a font for
/// each, in this order.
enum class Region : uint8_t { Japan, Korea, China, Taiwan };
/// From now on, Chinese characters are drawn as they are written in this region.
void SetRegion(Region region);
/// Whether the font has the character, both regular and bold.
bool Has(char32_t character);

/// Returns the distance from a character to the next one, in a text of size 1.
float Advance(char32_t character, bool bold);
inline constexpr float Ascent = 0.95f;     // from the base line up to the top of a line, in a text of size 1
inline constexpr float Descent = 0.25f;    // from the base line down to the bottom of a line, in a text of size 1

/// The picture of a character. All numbers are pixels.
struct Glyph {
    uint16_t u0 = 0, v0 = 0, u1 = 0, v1 = 0;    // its rectangle in the atlas, from the upper left corner to the lower right one
    int Left = 0, Bottom = 0;                   // from the pen on the base line to its lower left corner; y points up
    int Width() const { return u1 - u0; }
    int Height() const { return v1 - v0; }
};
/// Returns the glyph of a character, and draws it into the atlas if necessary. The glyph is empty if the atlas is full; the
/// next frame begins with an empty atlas.
Glyph GlyphOf(char32_t character, bool bold, int pixelSize);

inline constexpr int AtlasSize = 2048;    // width and height in pixels
/// Returns the pixels of the atlas, row by row: one byte each, from 0 (clear) to 255 (opaque). The upper left corner is opaque;
/// it serves as the texture of triangles that show no character.
std::span<const uint8_t> Atlas();
/// Returns a number that changes with the atlas, so that the renderer knows when to upload it again.
uint32_t AtlasVersion();
/// Empties the atlas if it is full. This makes all glyphs invalid, so it must not happen while a frame is drawn.
void ClearAtlasIfFull();
}
