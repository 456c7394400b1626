#include "engine/core/math.h"

#include <gtest/gtest.h>

namespace {
void ExpectNear(Vec2 found, Vec2 expected) { EXPECT_LT(Distance(found, expected), 1e-5f) << found.x << ", " << found.y; }
}

TEST(Math, ATurnTurnsCounterclockwiseWhatItMirrored)
{
    ExpectNear(Turn{90} * Vec2{2, 1}, {-1, 2});
    ExpectNear(Mirrored * Vec2{2, 1}, {-2, 1});
    ExpectNear(Turn{90, true} * Vec2{2, 1}, {-1, -2});
    ExpectNear(Turn::Towards({-3, 3}) * Vec2{1, 0}, {-std::sqrt(0.5f), std::sqrt(0.5f)});
}

TEST(Math, TurnsFollowEachOtherAndAreUndone)
{
    constexpr Vec2 Point{2, 1};
    for (const Turn outer : {Turn{30}, Turn{200, true}}) {
        for (const Turn inner : {Turn{-75}, Turn{10, true}}) {
            ExpectNear((outer * inner) * Point, outer * (inner * Point));
            EXPECT_EQ(outer.Inverse() * (outer * inner), inner);
        }
    }
}

TEST(Math, BetweenTwoTurnsLiesTheShorterWayAndASideIsChangedAtOnce)
{
    EXPECT_EQ(Lerp(Turn{350}, Turn{20}, 0.5f), Turn{365});
    EXPECT_EQ(Lerp(Turn{-170, true}, Turn{170, true}, 0.25f), (Turn{-175, true}));
    EXPECT_EQ(Lerp(Turn{30}, Mirrored, 0.5f), (Turn{-15, true}));    // a barrel that is raised by 30 degrees, while its owner turns round
}

TEST(Math, SmoothDampReachesItsTargetWithoutOvershoot)
{
    float at = 0, velocity = 0;
    for (int frame = 0; frame < 60; ++frame) {
        at = SmoothDamp(at, 10, velocity, 0.05f, 1 / 60.0f);
        EXPECT_LE(at, 10);
    }
    EXPECT_NEAR(at, 10, 0.001f);
}
