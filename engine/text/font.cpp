#include "engine/text/font.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <array>
#include <unordered_map>
#include <vector>

namespace {
constexpr int OpaqueSize = 4;    // pixels; width and height of the atlas's opaque corner, which is the texture of shapes without text
constexpr int Gap = 1;           // pixels between two glyphs

constexpr size_t RegionCount = 4;

/// The font files of one weight, regular or bold.
struct Faces {
    FT_Face Main = nullptr;
    std::array<FT_Face, RegionCount> Fallbacks{};    // by region, for characters that `Main` lacks
};

struct Fonts {
    FT_Library Library = nullptr;
    Faces Regular, Bold;
    Font::Region Region = Font::Region::Japan;

    Fonts()
    {
        FT_Init_FreeType(&Library);
        Regular.Main = Open("fonts/regular.ttf");
        Bold.Main = Open("fonts/bold.ttf");
        for (size_t region = 0; region < RegionCount; ++region) {
            Regular.Fallbacks[region] = Open("fonts/regular-cjk.ttc", region);
            Bold.Fallbacks[region] = Open("fonts/bold-cjk.ttc", region);
        }
    }
    /// Opens a font file. A collection (.ttc) has several fonts, which are addressed by `index`.
    FT_Face Open(const char* name, size_t index = 0) const
    {
        FT_Face face = nullptr;
        if (FT_New_Face(Library, Assets::Path(name).c_str(), static_cast<FT_Long>(index), &face) != 0) {
            Log::Error("Can't read the font " + Assets::Path(name));
            return nullptr;
        }
        return face;
    }
    struct Source {
        FT_Face Face;
        FT_UInt Glyph;    // index in the font; 0 if no font has the character
    };
    /// Returns the font that has the character. If none has it, returns glyph 0 of the main font, an empty box.
    Source Find(char32_t character, bool bold) const
    {
        const auto& faces = bold ? Bold : Regular;
        for (const FT_Face face : {faces.Main, faces.Fallbacks[static_cast<size_t>(Region)]}) {
            const FT_UInt glyph = face ? FT_Get_Char_Index(face, character) : 0;
            if (glyph)
                return {face, glyph};
        }
        return {faces.Main, 0};
    }
};

Fonts& AllFonts()
{
    static Fonts fonts;
    return fonts;
}

/// Packs all that the picture of a character depends on into one number.
uint64_t GlyphKey(char32_t character, int pixelSize, bool bold)
{
    return static_cast<uint64_t>(AllFonts().Region) << 48 | uint64_t{character} << 16 | static_cast<uint64_t>(pixelSize) << 1 | bold;
}

struct AtlasData {
    std::vector<uint8_t> Pixels = std::vector<uint8_t>(Font::AtlasSize * Font::AtlasSize);
    std::unordered_map<uint64_t, Font::Glyph> Glyphs;    // by `GlyphKey`
    int X = 0, Y = 0;                                    // place for the next glyph, in pixels from the upper left corner
    int RowHeight = 0;                                   // of the row of glyphs that is being filled
    uint32_t Version = 0;
    bool IsFull = false;

    AtlasData() { Clear(); }
    void Clear()
    {
        std::fill(Pixels.begin(), Pixels.end(), uint8_t{0});
        for (int y = 0; y < OpaqueSize; ++y)
            std::fill_n(Pixels.begin() + y * Font::AtlasSize, OpaqueSize, uint8_t{255});
        Glyphs.clear();
        X = OpaqueSize + Gap;
        Y = 0;
        RowHeight = OpaqueSize;
        IsFull = false;
        ++Version;
    }
    /// Finds a free place for the next glyph, and sets `X` and `Y` to it. Returns false if there is none.
    bool TryFindFreePlace(int width, int height)
    {
        if (X + width + Gap > Font::AtlasSize) {
            X = 0;
            Y += RowHeight + Gap;
            RowHeight = 0;
        }
        if (Y + height + Gap > Font::AtlasSize || width + Gap > Font::AtlasSize) {
            IsFull = true;
            return false;
        }
        RowHeight = std::max(RowHeight, height);
        return true;
    }
    /// Copies the picture of a character to the free place at `X` and `Y`.
    Font::Glyph Add(const FT_GlyphSlotRec& picture)
    {
        const auto& bitmap = picture.bitmap;
        const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
        for (int y = 0; y < height; ++y)
            std::copy_n(bitmap.buffer + y * bitmap.pitch, width, Pixels.begin() + (Y + y) * Font::AtlasSize + X);
        const auto pixel = [](int value) { return static_cast<uint16_t>(value); };
        const Font::Glyph glyph{.u0 = pixel(X),
                                .v0 = pixel(Y),
                                .u1 = pixel(X + width),
                                .v1 = pixel(Y + height),
                                .Left = picture.bitmap_left,
                                .Bottom = picture.bitmap_top - height};
        X += width + Gap;
        ++Version;    // makes the renderer upload the atlas again
        return glyph;
    }
};

/// Draws the picture of a character into `face->glyph`. `index` is the character's place in the font.
bool TryRender(FT_Face face, FT_UInt index, int pixelSize)
{
    constexpr FT_UInt WidthLikeHeight = 0;
    if (FT_Set_Pixel_Sizes(face, WidthLikeHeight, static_cast<FT_UInt>(std::max(pixelSize, 1))) != 0)
        return false;
    return FT_Load_Glyph(face, index, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT) == 0;
}

AtlasData& TheAtlas()
{
    static AtlasData atlas;
    return atlas;
}
}

void Font::SetRegion(Region region) { AllFonts().Region = region; }

bool Font::Has(char32_t character)
{
    constexpr bool regular = false, bold = true;
    return AllFonts().Find(character, regular).Glyph != 0 && AllFonts().Find(character, bold).Glyph != 0;
}

/// Returns the distance from a character to the next one, in a text of size 1.
float Font::Advance(char32_t character, bool bold)
{
    constexpr int AnySize = 0;    // the advance is stored for text of size 1, so it doesn't depend on the size in pixels
    static std::unordered_map<uint64_t, float> knownAdvances;
    const auto [entry, isNew] = knownAdvances.try_emplace(GlyphKey(character, AnySize, bold));
    if (isNew) {
        const auto [face, glyph] = AllFonts().Find(character, bold);
        if (face && FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) == 0)
            entry->second = static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
    }
    return entry->second;
}

/// Returns where the picture of a character lies in the atlas. The first call draws it there. If that isn't possible, for example because
/// the atlas is full, returns an empty glyph, and the next call tries again.
Font::Glyph Font::GlyphOf(char32_t character, bool bold, int pixelSize)
{
    auto& atlas = TheAtlas();
    const uint64_t key = GlyphKey(character, pixelSize, bold);
    const auto known = atlas.Glyphs.find(key);
    if (known != atlas.Glyphs.end())
        return known->second;

    const auto [face, index] = AllFonts().Find(character, bold);
    const bool isRendered = face && TryRender(face, index, pixelSize);
    if (!isRendered)
        return {};
    const FT_GlyphSlotRec& picture = *face->glyph;
    const bool hasFreePlace = atlas.TryFindFreePlace(static_cast<int>(picture.bitmap.width), static_cast<int>(picture.bitmap.rows));
    if (!hasFreePlace)
        return {};
    const Glyph glyph = atlas.Add(picture);    // at the place that `TryFindFreePlace` has found
    atlas.Glyphs.emplace(key, glyph);
    return glyph;
}

std::span<const uint8_t> Font::Atlas() { return TheAtlas().Pixels; }
uint32_t Font::AtlasVersion() { return TheAtlas().Version; }

void Font::ClearAtlasIfFull()
{
    if (TheAtlas().IsFull)
        TheAtlas().Clear();
}
