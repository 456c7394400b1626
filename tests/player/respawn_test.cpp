#include "engine/drawing/world_label.h"
#include "engine/physics/body.h"
#include "game/kinds/items.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_camera_controller.h"
#include "tests/player/match_test.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

namespace {
/// The local player hosts the match. A friend fights in it, and a third player only watches.
class RespawnTest : public RoomServerTest {
protected:
    RespawnTest()
    {
        Create(Connect(RoomClient::Main(), "Host"), "Field");
        Join(m_Friend, "Field");
        Join(m_Stranger, "Field");
        EXPECT_TRUE(Until([] { return RoomClient::Main().PlayerCount() == 3; }));
        GlobalData::Difficulty = Difficulty::Hard;
        Scenes::Load("DrillField");
        Frames(3);
        m_FriendId = m_Friend.AllocateId();
        m_Friend.SendToOthers(PeerMessage::Created, {m_FriendId, std::string("Player"), Vec2{30, 0}, Turn{}});
        constexpr uint8_t ready = 6;
        for (auto* client : {&m_Friend, &m_Stranger})
            client->SendEvent(ready, {}, To::All);
        EXPECT_TRUE(Until([this] { return NetworkIdentity::Find(m_FriendId) && PlayerController::Instance()->CurrentWeapon(); }));
    }
    ~RespawnTest() override { GlobalData::Difficulty = Difficulty::Easy; }

    PlayerController& Friend() const { return *NetworkIdentity::Find(m_FriendId)->Get<PlayerController>(); }
    void Tell(RoomClient& client, std::string call, ValueList arguments = {}) const
    {
        client.Send(PeerMessage::Called, {m_FriendId, std::move(call), std::move(arguments)}, ReceiverCode(To::Others));
    }
    static bool IsAlly(PlayerController& player) { return std::ranges::count(InGameUnitManager::Instance().SpawnedAllies(), &player) == 1; }

    RoomClient& m_Friend = Connect("Friend");
    RoomClient& m_Stranger = Connect("Stranger");
    int m_FriendId = 0;
};
}

/// Another player has joined the room, but never finishes loading the battle.
class SilentFriendTest : public RoomServerTest {
protected:
    SilentFriendTest()
    {
        Create(Connect(RoomClient::Main(), "Host"), "Field");
        Join(Connect("Friend"), "Field");
        EXPECT_TRUE(Until([] { return RoomClient::Main().PlayerCount() == 2; }));
        Scenes::Load("DrillField");
    }
};

TEST_F(SilentFriendTest, KeepsNobodyFromBeginningOrFromLosing)
{
    Advance(8);
    EXPECT_EQ(PlayerController::Instance()->CurrentWeapon(), nullptr);
    Advance(4);
    ASSERT_NE(PlayerController::Instance()->CurrentWeapon(), nullptr);

    int ends = 0;
    InGameManager::Instance().OnGameOver().Add([&] { ++ends; });
    GameModeBase::Instance()->As<DrillMode>()->FailWhenAllPlayersDead();
    PlayerController::Instance()->Health().Kill();
    Advance(15);    // in slow motion, because the match is lost
    EXPECT_EQ(ends, 1);
}

TEST_F(RespawnTest, TheFallenWatchesHisFriendAndComesBackBesideHim)
{
    auto& player = *PlayerController::Instance();
    const auto watched = [] { return PlayerCameraController::Instance().m_Target->GetInParents<PlayerController>().Get(); };
    player.Health().TakeDamage({.Damage = 1000, .DamageGiverDistance = 1});
    EXPECT_TRUE(player.Health().Dead());
    EXPECT_EQ(watched(), &Friend());
    EXPECT_TRUE(player.m_RespawningText->IsVisible() && player.m_RespawningText->IsActive());
    EXPECT_FALSE(IsAlly(player));

    ASSERT_TRUE(Until([&] { return player.Health().Alive(); }));
    EXPECT_NEAR(player.Object().Position().x, Friend().Object().Position().x, 0.1f);
    EXPECT_EQ(watched(), &player);
    EXPECT_FALSE(player.m_RespawningText->IsVisible());
    EXPECT_NE(player.CurrentWeapon(), nullptr);
    EXPECT_TRUE(IsAlly(player));
    player.Health().TakeDamage({.Damage = 1000, .DamageGiverDistance = 1});
    EXPECT_FLOAT_EQ(player.Health().Value(), 100);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(RespawnTest, AFriendDiesAndReturnsWhenHisOwnMachineSaysSo)
{
    EXPECT_NE(&Friend(), PlayerController::Instance().Get());
    EXPECT_TRUE(Friend().Get<Body>()->IsKinematic());
    const ValueList whole{false, std::string()};
    Tell(m_Stranger, "SyncDead", whole);
    Tell(m_Stranger, "SetFlipped", {true});
    Tell(m_Friend, "ShowRespawnTimer", {2});
    ASSERT_TRUE(Until([&] { return Friend().m_RespawningText->IsVisible(); }));
    for (int i = 0; i < 30; ++i)
        Pass();
    EXPECT_TRUE(Friend().Health().Alive());
    EXPECT_FALSE(Friend().Flipped());

    Friend().PickupWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_AK47));
    Tell(m_Friend, "SyncDead", whole);
    ASSERT_TRUE(Until([&] { return Friend().Health().Dead(); }));
    EXPECT_FALSE(IsAlly(Friend()));
    EXPECT_EQ(Friend().CurrentWeapon(), nullptr) << "the pool may give the weapon to another soldier";
    Tell(m_Friend, "HandlePlayerRespawn");
    ASSERT_TRUE(Until([&] { return Friend().Health().Alive(); }));
    EXPECT_TRUE(IsAlly(Friend()));
    EXPECT_FALSE(Friend().m_RespawningText->IsVisible());
}
