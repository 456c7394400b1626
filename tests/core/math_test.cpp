#include "engine/core/math.h"

#include <gtest/gtest.h>

TEST(Math, FacingLeftMirrorsTheRightAxis)
{
    const Vec3 right = Quat::Euler(0, 180, 0) * Vec3{1, 0, 0};
    EXPECT_NEAR(right.x, -1, 1e-6f);
    EXPECT_NEAR(right.y, 0, 1e-6f);
}

TEST(Math, EulerAnglesComeBack)
{
    const Vec3 cases[] = {{0, 0, 0}, {0, 180, 0}, {10, 20, 30}, {0, 180, 45}, {0, 0, 270}, {300, 10, 350}};
    for (const Vec3 angles : cases) {
        const Vec3 back = Quat::Euler(angles).ToEuler();
        EXPECT_NEAR(back.x, angles.x, 0.01f);
        EXPECT_NEAR(back.y, angles.y, 0.01f);
        EXPECT_NEAR(back.z, angles.z, 0.01f);
    }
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
