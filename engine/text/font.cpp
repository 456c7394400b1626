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
constexpr int SolidSize = 4;    // pixels of the solid corner
constexpr int Gap = 1;

constexpr size_t RegionCount = 4;

/// A font file, and those to ask for letters that it lacks, one a region.
struct Face {
    FT_Face Regular = nullptr;
    std::array<FT_Face, RegionCount> Fallbacks{};
};

struct Fonts {
    FT_Library Library = nullptr;
    std::array<Face, 2> Faces;    // regular and bold
    Font::Region Region = Font::Region::Japan;

    Fonts()
    {
        FT_Init_FreeType(&Library);
        Faces[0].Regular = Open("fonts/regular.ttf");
        Faces[1].Regular = Open("fonts/bold.ttf");
        for (size_t region = 0; region < RegionCount; ++region) {
            Faces[0].Fallbacks[region] = Open("fonts/regular-cjk.ttc", region);
            Faces[1].Fallbacks[region] = Open("fonts/bold-cjk.ttc", region);
        }
    }
    FT_Face Open(const char* name, size_t number = 0) const
    {
        FT_Face face = nullptr;
        if (FT_New_Face(Library, Assets::Path(name).c_str(), static_cast<FT_Long>(number), &face) != 0) {
            Log::Error("Can't read the font " + Assets::Path(name));
            return nullptr;
        }
        return face;
    }
    /// The face that has the letter, and its number there.
    std::pair<FT_Face, FT_UInt> Find(char32_t character, bool bold) const
    {
        const auto& face = Faces[bold];
        for (const FT_Face candidate : {face.Regular, face.Fallbacks[static_cast<size_t>(Region)]}) {
            const FT_UInt glyph = candidate ? FT_Get_Char_Index(candidate, character) : 0;
            if (glyph)
                return {candidate, glyph};
        }
        return {face.Regular, 0};
    }
};

Fonts& AllFonts()
{
    static Fonts fonts;
    return fonts;
}

/// The same letter in another region is another picture.
uint64_t Key(char32_t character, int pixelSize, bool bold)
{
    return static_cast<uint64_t>(AllFonts().Region) << 48 | uint64_t{character} << 16 | static_cast<uint64_t>(pixelSize) << 1 | bold;
}

struct AtlasData {
    std::vector<uint8_t> Pixels = std::vector<uint8_t>(Font::AtlasSize * Font::AtlasSize);
    std::unordered_map<uint64_t, Font::Glyph> Glyphs;
    int X = 0, Y = 0, RowHeight = 0;
    uint32_t Version = 0;
    bool IsFull = false;

    AtlasData() { Clear(); }
    void Clear()
    {
        std::fill(Pixels.begin(), Pixels.end(), uint8_t{0});
        for (int y = 0; y < SolidSize; ++y)
            std::fill_n(Pixels.begin() + y * Font::AtlasSize, SolidSize, uint8_t{255});
        Glyphs.clear();
        X = SolidSize + Gap, Y = 0, RowHeight = SolidSize;
        IsFull = false;
        ++Version;
    }
    /// Room for a picture, or false if there is none left.
    bool Place(int width, int height)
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
};

AtlasData& TheAtlas()
{
    static AtlasData atlas;
    return atlas;
}
}

void Font::SetRegion(Region region) { AllFonts().Region = region; }
bool Font::Has(char32_t character) { return AllFonts().Find(character, false).second && AllFonts().Find(character, true).second; }

float Font::Advance(char32_t character, bool bold)
{
    static std::unordered_map<uint64_t, float> known;
    const auto [entry, isNew] = known.try_emplace(Key(character, 0, bold));
    if (isNew) {
        const auto [face, glyph] = AllFonts().Find(character, bold);
        if (face && FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) == 0)
            entry->second = static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
    }
    return entry->second;
}

Font::Glyph Font::Find(char32_t character, bool bold, int pixelSize)
{
    auto& atlas = TheAtlas();
    const uint64_t key = Key(character, pixelSize, bold);
    if (const auto known = atlas.Glyphs.find(key); known != atlas.Glyphs.end())
        return known->second;

    const auto [face, number] = AllFonts().Find(character, bold);
    if (!face || FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(std::max(pixelSize, 1))) != 0 ||
        FT_Load_Glyph(face, number, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT) != 0)
        return {};
    const auto& bitmap = face->glyph->bitmap;
    const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    if (!atlas.Place(width, height))
        return {};    // missing for this frame; the next one has a new atlas
    for (int y = 0; y < height; ++y)
        std::copy_n(bitmap.buffer + y * bitmap.pitch, width, atlas.Pixels.begin() + (atlas.Y + y) * AtlasSize + atlas.X);
    const auto at = [](int value) { return static_cast<uint16_t>(value); };
    const Glyph glyph{
        at(atlas.X), at(atlas.Y), at(atlas.X + width), at(atlas.Y + height), face->glyph->bitmap_left, face->glyph->bitmap_top - height};
    atlas.X += width + Gap;
    ++atlas.Version;
    atlas.Glyphs.emplace(key, glyph);
    return glyph;
}

std::span<const uint8_t> Font::Atlas() { return TheAtlas().Pixels; }
uint32_t Font::AtlasVersion() { return TheAtlas().Version; }

void Font::MakeRoom()
{
    if (TheAtlas().IsFull)
        TheAtlas().Clear();
}
