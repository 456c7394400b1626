#pragma once

#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;

/// A test of modes, in their own scenes. The next one finds the usual difficulty and length.
class BattleFixture : public FrameTest {
protected:
    explicit BattleFixture(std::string scene = "EmptyField") : FrameTest(std::move(scene)) {}
    ~BattleFixture() override
    {
        Korvane::GlobalData::Difficulty = Korvane::Difficulty::Easy;
        Korvane::GlobalData::GameLength = Korvane::GameLength::Standard;
    }
    /// After some seconds, with a player whom nothing kills.
    void Open(const char* scene, float seconds = 0.5f)
    {
        Scenes::Load(scene);
        Advance(seconds);
        Player().SetInvulnerable(10000);
    }
    static Korvane::PlayerController& Player() { return *Korvane::PlayerController::Instance(); }
    static const InGameUnitManager::UnitList& Enemies() { return InGameUnitManager::Instance().SpawnedEnemies(); }
    static const InGameUnitManager::UnitList& Allies() { return InGameUnitManager::Instance().SpawnedAllies(); }
    void KillAll()
    {
        for (const auto& enemy : InGameUnitManager::UnitList(Enemies()))    // whoever falls leaves the list
            enemy->Health().Kill();
        Advance(0.1f);
    }
    /// It is there once.
    template <class Zone>
    void Enter(const Ref<Zone>& zone)
    {
        ASSERT_TRUE(zone);
        Player().Teleport(zone->Object().Position());
        Advance(0.2f);
        EXPECT_FALSE(zone);
    }
};
