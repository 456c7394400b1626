#include "engine/interface/button.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/base_character_controller.h"
#include "game/frame/language_manager.h"
#include "game/modes/capture/capture_mode.h"
#include "game/modes/capture/war_shop_manager.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

namespace {
/// The local player is a guest. The host is a bare client that creates the flags when the test wants it.
class CaptureRoomTest : public RoomServerTest {
protected:
    CaptureRoomTest()
    {
        Create(m_Host, "Quay");
        Join(Connect(RoomClient::Main(), "Guest"), "Quay");
        Scenes::Load("FrontLine");
        Frames(2);
        m_Host.SendToOthers(PeerMessage::Created, {m_Host.AllocateId(), std::string("Player"), Vec2{22, 0}, Turn{}});
        constexpr uint8_t readyCode = 6;
        m_Host.SendEvent(readyCode, {}, To::All);
    }
    void RaiseFlag(int number)
    {
        const int id = m_Host.AllocateId();
        m_Host.SendToOthers(PeerMessage::Created, {id, std::string("CapturePoint"), Vec2{}, Turn{}});
        m_Host.SendToOthers(PeerMessage::Called, {id, std::string("Initialize"), ValueList{number}});
    }
    static bool IsBlack() { return InGameUIManager::Instance().m_BlackscreenAnimator != nullptr; }

    RoomClient& m_Host = Connect("Host");
};
}

TEST_F(CaptureRoomTest, AGuestSeesTheBattleOnceAllFlagsHaveReachedHim)
{
    const int errors = Log::ErrorCount();
    const auto count = static_cast<int>(CaptureMode::Instance().m_CapturePointCreators.size());
    for (int i = 0; i < count - 1; ++i)
        RaiseFlag(i);
    EXPECT_TRUE(Until([&] { return CaptureMode::Instance().CapturePoints()[static_cast<size_t>(count) - 2] != nullptr; }));
    Frames(30);
    EXPECT_TRUE(IsBlack());
    RaiseFlag(count - 1);
    EXPECT_TRUE(Until([] { return !IsBlack(); }));
    EXPECT_NE(CaptureMode::Instance().CapturePoints().back()->GetText().find(LanguageManager::Data().game.headquarters), std::string::npos);
    EXPECT_FALSE(WarShopManager::Instance().m_OpenWarShopButton->Object().IsActive());    // only the host can use the shop
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(CaptureRoomTest, TheHostAloneMendsAHouseAndWhatFallsIsGoneForAll)
{
    Scenes::Load("Extermination");
    Frames(2);
    int healed = 0;
    m_Host.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        healed += news == PeerMessage::Called && values.at(1).As<std::string>() == "Heal";
    });
    for (const std::string name : {"HQ", "AllyHMGV"}) {
        const int id = m_Host.AllocateId();
        m_Host.SendToOthers(PeerMessage::Created, {id, name, Vec2{40, 0}, Turn{}});
        ASSERT_TRUE(Until([&] { return NetworkIdentity::Find(id) != nullptr; }));
        auto& unit = *NetworkIdentity::Find(id)->Get<BaseCharacterController>();
        unit.Health().SetMaxValue(5000);
        Frames(150);
        EXPECT_TRUE(unit.Health().Alive());
        m_Host.SendToOthers(PeerMessage::Called, {id, std::string("SyncDead"), ValueList{}});
        EXPECT_TRUE(Until([&] { return unit.Health().Dead(); })) << name;
        EXPECT_TRUE(std::ranges::none_of(unit.Colliders(), [](const auto& collider) { return collider->IsEnabled(); })) << name;
    }
    EXPECT_EQ(healed, 0);
}

/// The host announces the kill and counts the score in calls of its own.
TEST_F(CaptureRoomTest, WhatPaysAGuestIsNotAnnouncedToHimAgain)
{
    ASSERT_TRUE(Until([] { return InGameManager::HasBegun(); }));
    const auto& match = InGameManager::Instance();
    const auto& mode = *GameModeBase::Instance();
    constexpr int cash = 40;
    m_Host.Send(PeerMessage::Called,
                {match.ViewId(), std::string("SyncReward"), ValueList{ToValue(GotScoreType::KilledMBT), 400, float{cash}, 0.0f, 1, 1}},
                ReceiverCode(To::Others));
    EXPECT_TRUE(Until([&] { return mode.ExtraCashReward() == cash; }));
    Frames(2);
    EXPECT_EQ(match.Score(), 0);
    EXPECT_FALSE(InGameUIManager::Instance().m_GotScoreText->Object().IsActive());
}
