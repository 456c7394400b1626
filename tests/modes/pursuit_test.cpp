#include "game/modes/pursuit/pursuit.h"

#include "engine/interface/label.h"
#include "game/ai/humanoid_fugitive_character_controller.h"
#include "game/modes/framework/target_display.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
class PursuitTest : public BattleFixture {
protected:
    PursuitTest() { Open("Pursuit", 1); }
    static Pursuit& Mode() { return *GameModeBase::Instance()->As<Pursuit>(); }
    static int CountPoliceBeyond(const SceneObject& place)
    {
        return static_cast<int>(
            std::ranges::count_if(Allies(), [&](const auto& ally) { return ally->Object().Position().x > place.Position().x; }));
    }
};
}

TEST_F(PursuitTest, TheRobbersRunAndThePoliceWaitFartherOn)
{
    const auto& line = *Mode().m_EnemyPassingTriggers.front();
    const auto robbers = Enemies();
    std::vector<float> starts;
    for (const auto& robber : robbers)
        starts.push_back(robber->Object().Position().x);
    Advance(2);
    float farthest = 0;    // robbers who meet a policeman stop to shoot, so only the farthest one counts
    for (size_t i = 0; i < robbers.size(); ++i)
        farthest = std::max(farthest, robbers[i]->Object().Position().x - starts[i]);
    EXPECT_GT(farthest, 2);
    EXPECT_EQ(CountPoliceBeyond(line), 0);
    Enemies().front()->Object().SetPosition(line.Position());
    Advance(0.1f);
    const auto posts = std::ranges::count_if(Mode().m_AllySpawnPoints, [&](const auto& post) {
        return post->Position().x > line.Position().x && post->Position().x < Mode().m_EnemyPassingTriggers[1]->Position().x;
    });
    EXPECT_GE(posts, 2);
    EXPECT_EQ(CountPoliceBeyond(line), posts);
}

/// An opponent far away must not lure the robber back.
TEST_F(PursuitTest, WhoHasArrivedStands)
{
    for (const auto& ally : InGameUnitManager::UnitList(Allies())) {
        if (ally != PlayerController::Instance())
            ally->Health().Kill();
    }
    const auto robber = Enemies().front()->Get<HumanoidFugitiveCharacterController>();
    auto& hideout = CreateObject("Hideout");
    hideout.SetPosition(Player().Object().Position() + Vec2{14, 0});
    robber->m_Destination = hideout;
    robber->Object().SetPosition(hideout.Position());
    Advance(3);
    const float place = robber->Object().Position().x;
    Advance(1);
    EXPECT_NEAR(place, hideout.Position().x, 1);
    EXPECT_NEAR(robber->Object().Position().x, place, 0.01f);
}

TEST_F(PursuitTest, OneIsToldHowFarAheadTheForemostRobberIs)
{
    const auto robbers = Enemies();
    for (const auto& robber : robbers)
        robber->Object().SetPosition(Player().Object().Position() + Vec2{robber == robbers[2] ? 30.0f : 5.0f, 0});
    Advance(0.6f);
    const auto& ahead = Mode().m_TargetDisplay->m_TargetRightIndicator;
    EXPECT_TRUE(ahead.Panel->IsActive());
    EXPECT_NE(ahead.DistanceText->Text().find("\n3"), std::string::npos)
        << ahead.DistanceText->Text();    // the robber has run a little beyond 30
    robbers[2]->Health().Kill();
    Advance(0.6f);
    EXPECT_FALSE(ahead.Panel->IsActive());    // the other robbers are on the screen
}

TEST_F(PursuitTest, AllFourMustDieBeforeOneEscapes)
{
    for (const bool escapes : {false, true}) {
        Scenes::Load("Pursuit");
        Advance(1);
        const auto robbers = Enemies();
        ASSERT_EQ(robbers.size(), 4u);
        for (size_t i = 0; i < 3; ++i)
            robbers[i]->Health().Kill();
        Advance(0.1f);
        EXPECT_FALSE(Mode().IsGameOver());
        if (escapes)
            robbers[3]->Object().SetPosition(Mode().m_EnemyExitTrigger->Position() - Vec2{4, 0});    // the robber runs on to the exit
        else
            robbers[3]->Health().Kill();
        Advance(escapes ? 3 : 0.1f);
        EXPECT_TRUE(Mode().IsGameOver());
        EXPECT_EQ(Mode().IsCleared(), !escapes);
    }
}
