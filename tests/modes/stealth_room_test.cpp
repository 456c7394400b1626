#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/player/player_controller.h"
#include "game/scenery/guard_post.h"
#include "game/scenery/security_cameras.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

TEST_F(RoomServerTest, AGuardFightsAGuestBeforeHimAsHeWouldTheHost)
{
    Create(Connect(RoomClient::Main(), "Host"), "Base");
    auto& guest = Join(Connect("Guest"), "Base");
    Scenes::Load("BaseInfiltration");
    ASSERT_TRUE(Until([] { return Scenes::Find<StealthEnemySpawnPoint>() != nullptr; }));
    const Vec2 post = Scenes::Find<StealthEnemySpawnPoint>()->Object().Position();
    guest.SendToOthers(PeerMessage::Created, {guest.AllocateId(), std::string("Player"), post, Turn{}});
    constexpr uint8_t readyCode = 6;
    guest.SendEvent(readyCode, {}, To::All);
    const auto& enemies = InGameUnitManager::Instance().SpawnedEnemies();
    ASSERT_TRUE(Until([&] { return !enemies.empty() && InGameManager::Instance().Players().size() == 2; }));

    for (const auto& camera : Scenes::FindAll<StealthCCTV>())
        camera->SetWatching(false);
    for (const auto& enemy : InGameUnitManager::UnitList(enemies)) {    // the others stand far away from the guest
        if (Distance(enemy->Object().Position(), post) > 1)
            enemy->Health().Kill();
    }
    ASSERT_EQ(enemies.size(), 1u);
    enemies.front()->As<HumanoidStealthCharacter>()->StealthDetector().Detect();
    Advance(6);
    EXPECT_EQ(GameModeBase::Instance()->As<StealthModeBase>()->m_StealthStatus, StealthStatus::Stealth);
}
