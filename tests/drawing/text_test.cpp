#include "engine/text/font.h"
#include "engine/text/rich_text.h"
#include "engine/text/text_block.h"

#include <gtest/gtest.h>

TEST(RichText, TagsAreReadAndUnknownOnesShown)
{
    struct Case {
        const char* Text;
        const char* Runs;    // separated by |, each with its formats in brackets
    };
    for (const auto& [text, expected] :
         {Case{"<color=#ff0000>red</color> plain", "red(c)| plain"}, Case{"a<COLOR=#00FF00>b</Color>", "a|b(c)"},
          Case{"<size=20>[CRIT]</size>\n87", "[CRIT](s)|\n87"}, Case{"<i>x<color=#000000>y</color></i>", "x(i)|y(ci)"},
          Case{"<b0b> and <i>open", "<b0b> and <i>open"}, Case{"1 < 2", "1 < 2"}, Case{"", ""}}) {
        std::string runs;
        for (const auto& run : ReadRichText(text)) {
            const std::string marks = std::string(run.Tint ? "c" : "") + (run.Size ? "s" : "") + (run.IsItalic ? "i" : "");
            runs += (runs.empty() ? "" : "|") + run.Text + (marks.empty() ? "" : "(" + marks + ")");
        }
        EXPECT_EQ(runs, expected) << text;
    }
}

TEST(TextBlock, WrapsBetweenWordsAndBetweenChineseCharacters)
{
    TextStyle style;
    style.Size = 20;
    const float line = TextBlock("Word", style).Size().y;
    const auto lines = [&](std::string_view text, float width) {
        return static_cast<int>(std::lround(TextBlock(text, style, width).Size().y / line));
    };
    EXPECT_EQ(lines("one two three four", 0), 1);
    EXPECT_GT(lines("one two three four", 90), 1);
    EXPECT_LE(TextBlock("one two three four", style, 90).Size().x, 90);
    EXPECT_EQ(lines("a\nb", 0), 2);
    EXPECT_EQ(WidestWordWidth("<color=#ff0000>Frag</color>-Granate  AK-47 中文。", style), TextBlock("Granate", style).Size().x);
    EXPECT_EQ(lines("中文字符换行测试", 85), 2);    // four characters of 20 units fit into a line
    EXPECT_EQ(lines("中文字符。换行测", 85), 3);    // a full stop can't begin a line, so the character before it moves down, too
    EXPECT_EQ(lines("中文字「符」换行", 85), 3);    // an opening bracket can't end a line, so it moves down, too
}

TEST(Font, ChineseCharactersTakeTheFormsOfTheRegion)
{
    const auto picture = [](Font::Region region) {
        Font::SetRegion(region);
        const auto glyph = Font::GlyphOf(U'骨', false, 40);
        std::vector<uint8_t> pixels;
        for (int row = glyph.v0; row < glyph.v1; ++row)
            pixels.insert(pixels.end(), &Font::Atlas()[row * Font::AtlasSize + glyph.u0], &Font::Atlas()[row * Font::AtlasSize + glyph.u1]);
        return pixels;
    };
    const auto japanese = picture(Font::Region::Japan);
    EXPECT_FALSE(japanese.empty());
    EXPECT_NE(picture(Font::Region::China), japanese);
    EXPECT_NE(picture(Font::Region::Taiwan), picture(Font::Region::China));
    EXPECT_EQ(picture(Font::Region::Japan), japanese);
}
