#include "engine/core/error.h"
#include "engine/core/text_format.h"
#include "engine/core/utf8.h"

#include <gtest/gtest.h>

TEST(TextFormat, FillsPlacesAndKeepsDoubledBraces)
{
    EXPECT_EQ(FormatText("{1} of {0}{1} {{0}}", {"ten", "two"}), "two of tentwo {0}");
    for (const auto* broken : {"{2}", "{", "}", "{x}", "{0"})
        EXPECT_THROW(FormatText(broken, {"ten", "two"}), Error) << broken;
}

TEST(TextFormat, TakesTextsAndNumbers)
{
    const std::string name = "Range";
    EXPECT_EQ(FormatText("{0}: {1}% of {2}, {3}", name, 0.15f * 100, 1 << 20, "now"), "Range: 15% of 1048576, now");
}

TEST(TextFormat, NumbersAreAsShortAsTheyCanBe)
{
    EXPECT_EQ(NumberText(0.1 * 3), "0.3");
    EXPECT_EQ(NumberText(0.1f * 100), "10");
    EXPECT_EQ(NumberText(0.15f * 100), "15");
    EXPECT_EQ(NumberText(-7.5f), "-7.5");
}

TEST(NextCharacter, BrokenBytesReadAsOneSign)
{
    for (const std::string_view broken :
         {"\xC0\xAF", "\xE0\x80\xAF", "\xF0\x80\x80\xAF", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xE5\xBC", "\xFF"}) {
        size_t at = 0;
        EXPECT_EQ(NextCharacter(broken, at), 0xfffdu);
    }
    for (const auto& [text, letter] :
         {std::pair{"\u0080", U'\u0080'}, std::pair{"\u0800", U'\u0800'}, std::pair{"\U0010FFFF", U'\U0010FFFF'}}) {
        size_t at = 0;
        EXPECT_EQ(NextCharacter(text, at), letter);
    }
}

TEST(ForSearch, FindsCapitalsOfAllAlphabetsAndEveryTurkishI)
{
    for (const auto& [written, small] :
         {std::pair{"AK-47 Ölüm ŞİŞE", "ak-47 ölüm şişe"}, std::pair{"IŞIK ışık", "işik işik"}, std::pair{"Ёж И ЯЩИК", "ёж и ящик"},
          std::pair{"ÑANDÚ × Ž", "ñandú × ž"}, std::pair{"弾薬 탄약", "弾薬 탄약"}, std::pair{"LOUŸS ȘI ҐАНОК", "louÿs și ґанок"}})
        EXPECT_EQ(FoldCase(written), small);
}
