#include "engine/core/run_results.h"
#include "tests/battle/battle_test.h"

namespace {
class SkirmishTest : public SceneTest, public testing::WithParamInterface<const char*> {};
}

/// In the scene "Squad", the player just stands there.
INSTANTIATE_TEST_SUITE_P(Scenes, SkirmishTest, testing::Values("Skirmish", "Squad"));

TEST_P(SkirmishTest, IsFoughtToTheLastManWithoutAnError)
{
    Scenes::Load(GetParam());
    for (int second = 0; second < 180 && !RunResults::All().contains("standing"); ++second)
        Frames(60);
    EXPECT_TRUE(RunResults::All().contains("standing"));
    EXPECT_EQ(Log::ErrorCount(), 0);
}
