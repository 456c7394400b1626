#pragma once

#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;

/// A test that plays modes in their own scenes. Afterwards, it restores the default difficulty and length.
class BattleFixture : public FrameTest {
protected:
    explicit BattleFixture(std::string scene = "EmptyField") : FrameTest(std::move(scene)) {}
    ~BattleFixture() override
    {
        Korvane::GlobalData::Difficulty = Korvane::Difficulty::Easy;
        Korvane::GlobalData::GameLength = Korvane::GameLength::Standard;
    }
    /// Loads the scene, lets some seconds pass and makes the player invulnerable.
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
        for (const auto& enemy : InGameUnitManager::UnitList(Enemies()))    // a copy, because enemies who die leave the list
            enemy->Health().Kill();
        Advance(0.1f);
    }
    /// Moves the player into a zone that must exist and disappear when it is entered.
    template <class Zone>
    void Enter(const Ref<Zone>& zone)
    {
        ASSERT_TRUE(zone);
        Player().Teleport(zone->Object().Position());
        Advance(0.2f);
        EXPECT_FALSE(zone);
    }
};
