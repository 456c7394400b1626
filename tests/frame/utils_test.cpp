#include "engine/core/error.h"
#include "engine/core/random.h"
#include "game/frame/chance.h"
#include "game/frame/utils.h"

#include <gtest/gtest.h>

#include <map>

using namespace Korvane;

TEST(ColorUtil, ReadsColoursInEveryWriting)
{
    for (const auto* text : {"0xFFFFFF", "#FFFFFF", "FFFFFF", "FFFFFF0"})
        EXPECT_EQ(ColorUtil::HexToColor(text), Color(1, 1, 1, 1)) << text;
    EXPECT_EQ(ColorUtil::HexToColor("00D3FF80"), Color(0, 211 / 255.0f, 1, 128 / 255.0f));
    EXPECT_THROW(ColorUtil::HexToColor("#12345"), Error);
    EXPECT_THROW(ColorUtil::HexToColor("#-f-f-f"), Error);
    EXPECT_THROW(ColorUtil::HexToColor("red and blue"), Error);
}

TEST(Utils, RemapIsNotClamped)
{
    EXPECT_FLOAT_EQ(Utils::Remap(5, 0, 10, 100, 200), 150);
    EXPECT_FLOAT_EQ(Utils::Remap(15, 0, 10, 100, 200), 250);
}

TEST(Chance, HeavierValuesComeMoreOften)
{
    Random::Seed(3);
    EXPECT_FALSE(Random::Percent(0));
    EXPECT_TRUE(Random::Percent(100));
    struct Row {
        int Value, Weight;
    };
    constexpr Row rows[] = {{6, 0}, {7, 30}, {8, 70}};
    std::map<int, int> drawn;
    for (int i = 0; i < 10000; ++i)
        ++drawn[PickByWeight(rows, &Row::Weight).Value];
    EXPECT_EQ(drawn[6], 0);
    EXPECT_NEAR(drawn[8], 7000, 300);
}
