#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/defense/construction_shops.h"
#include "game/modes/defense/wave_defense.h"
#include "game/player/player_controller.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

TEST_F(RoomServerTest, AFriendBuildsOnlyWhatHeHasEarned)
{
    Create(Connect(RoomClient::Main(), "Host"), "Yard");
    auto& guest = Join(Connect("Guest"), "Yard");
    GlobalData::Difficulty = Difficulty::Easy;
    Scenes::Load("WaveDefense");
    ASSERT_TRUE(Until([] { return Scenes::Find<WaveDefenseShop::WaveDefenseBarricadeShop>() != nullptr; }));
    auto& site = *Scenes::Find<WaveDefenseShop::WaveDefenseBarricadeShop>();
    guest.SendToOthers(PeerMessage::Created, {guest.AllocateId(), std::string("Player"), site.Object().Position(), Turn{}});
    constexpr uint8_t readyCode = 6;
    guest.SendEvent(readyCode, {}, To::All);
    int charged = 0;
    guest.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called && values.at(1).As<std::string>() == "SpendDefensePoints")
            charged += values.at(2).As<ValueList>().at(0).As<int32_t>();
    });
    ASSERT_TRUE(
        Until([] { return !InGameUIManager::Instance().m_BlackscreenAnimator && InGameManager::Instance().Players().size() == 2; }));

    const auto order = [&](int times) {
        for (int i = 0; i < times; ++i)
            guest.Send(PeerMessage::Called, {site.ViewId(), std::string("ConstructFromMaster"), ValueList{50}}, ReceiverCode(To::Others));
        for (int i = 0; i < 60; ++i)
            Pass();
    };
    order(5);
    EXPECT_FALSE(site.Construction());
    WaveDefense::Instance().Send("GiveDP", To::All, 60);
    order(5);
    ASSERT_TRUE(site.Construction());
    EXPECT_EQ(site.Level(), 1);
    EXPECT_EQ(charged, 50);
    EXPECT_EQ(WaveDefense::Instance().DefensePoints(), 60) << "The host doesn't pay for the guest";
    WaveDefense::Instance().Send("GiveDP", To::All, 500);
    order(1);
    EXPECT_EQ(site.Level(), 1) << "The guest has paid the old price, so the request is refused";
}
