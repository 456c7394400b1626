#include "engine/core/random.h"

#include <gtest/gtest.h>

TEST(Random, WhatIsOnlySeenChangesNoMatch)
{
    const auto draw = [](int sparks) {
        Random::Seed(7);
        float drawn = 0;
        for (int i = 0; i < 20; ++i) {
            for (int spark = 0; spark < sparks; ++spark)
                drawn += 0 * EffectRandom::Float(0, 1);
            drawn += Random::Float(0, 1) * static_cast<float>(i);
        }
        return drawn;
    };
    EXPECT_EQ(draw(0), draw(3));
}
