#include "engine/core/run_facts.h"
#include "tests/battle/battle_test.h"

TEST_F(SceneTest, ASkirmishIsFoughtToTheLastManWithoutAnError)
{
    Scenes::Load("Skirmish");
    for (int second = 0; second < 180 && !RunFacts::All().contains("standing"); ++second)
        Frames(60);
    EXPECT_TRUE(RunFacts::All().contains("standing"));
    EXPECT_EQ(Log::ErrorCount(), 0);
}
