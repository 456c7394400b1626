#include "game/frame/device_log_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/kinds/modes.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/player_properties.h"
#include "game/online/properties.h"
#include "game/online/room_rules.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;
using namespace Korvane::Multiplayer;

namespace {
const Template ManagerTemplate("TestMultiplayerManager", [](SceneObject& object) { object.Add<MultiplayerManager>(); });
const Template DeviceLogTemplate("TestDeviceLog", [](SceneObject& object) { object.Add<DeviceLogManager>(); });

/// The local player is a guest. One bare client is the room's master, another one is an ordinary player.
class MultiplayerManagerTest : public RoomServerTest {
protected:
    MultiplayerManagerTest() : m_Master(Connect("Master")), m_Stranger(Connect("Stranger"))
    {
        MultiplayerManager::ResetMultiplayerInGameFeatures();
        ::Create("TestMultiplayerManager");
        Create(m_Master, "Room");
        Join(Connect(RoomClient::Main(), "Guest"), "Room");
        Join(m_Stranger, "Room");
        EXPECT_TRUE(Until([] { return RoomClient::Main().PlayerCount() == 3; }));
    }

    RoomClient& m_Master;
    RoomClient& m_Stranger;
};
constexpr uint8_t SyncGameCode = 2, ChatCode = 3, ReadyCode = 6;
}

TEST_F(MultiplayerManagerTest, OnlyTheMasterChoosesTheMatch)
{
    GlobalData::GameMode = GameMode::None;
    const auto choose = [](GameMode mode) { return ValueList{ToValue(mode), ToValue(Difficulty::Hard)}; };
    m_Stranger.SendEvent(SyncGameCode, choose(GameMode::Siege), To::Others);
    m_Stranger.SendEvent(ReadyCode, {}, To::Others);    // arrives after the event before it
    bool heard = false;
    m_Master.On.Custom.Add([&](uint8_t code, const ValueList&, int) { heard |= code == ReadyCode; });
    ASSERT_TRUE(Until([&] { return heard; }));
    m_Master.SendEvent(SyncGameCode, {ToValue(GameMode::Siege), 100000000}, To::Others);
    m_Master.SendEvent(SyncGameCode, {-7, ToValue(Difficulty::Easy)}, To::Others);
    m_Master.SendEvent(SyncGameCode, choose(GameMode::Onslaught), To::Others);
    ASSERT_TRUE(Until([] { return GlobalData::GameMode != GameMode::None; }));
    EXPECT_EQ(GlobalData::GameMode, GameMode::Onslaught);
    EXPECT_EQ(GlobalData::Difficulty, Difficulty::Hard);
    GlobalData::Difficulty = Difficulty::Easy;
}

TEST_F(MultiplayerManagerTest, ChatArrivesCleanAndNobodySpeaksAsTheSystem)
{
    std::vector<std::string> heard;
    MultiplayerManager::OnMessageReceived().Add([&](Chat::MessageType, int, const std::string& text) { heard.push_back(text); });
    m_Stranger.SendEvent(ChatCode, {ToValue(Chat::MessageType::System), std::string("You have won")}, To::All);
    m_Stranger.SendEvent(ChatCode, {ToValue(Chat::MessageType::User), std::string("<size=99>Hello</size>")}, To::All);
    ASSERT_TRUE(Until([&] { return !heard.empty(); }));
    EXPECT_EQ(heard, std::vector<std::string>{"Hello"});
}

TEST_F(MultiplayerManagerTest, TheMessageOfTheDayIsNoBook)
{
    m_Master.SetRoomProperties({{"MOTD", std::string(30'000, 'x')}});
    ASSERT_TRUE(Until([] { return !RoomRules::Current().MessageOfTheDay.empty(); }));
    EXPECT_EQ(RoomRules::Current().MessageOfTheDay, std::string(RoomRules::MaxMessageLength, 'x'));
}

/// The host answers this event, so a player who floods the room with it must be ignored.
TEST_F(MultiplayerManagerTest, NobodyIsReadyWithoutEnd)
{
    int ready = 0, heard = 0;
    MultiplayerManager::OnPlayerInGameReady().Add([&](int) { ++ready; });
    RoomClient::Main().On.Custom.Add([&](uint8_t code, const ValueList&, int) { heard += code == ReadyCode; });
    for (int i = 0; i < 300; ++i)
        m_Stranger.SendEvent(ReadyCode, {}, To::Others);
    EXPECT_TRUE(Until([&] { return heard == 300; }));
    EXPECT_GE(ready, 1);
    EXPECT_LE(ready, 5);
}

TEST_F(MultiplayerManagerTest, NobodyWaitsForWhoHasLeft)
{
    int all = 0;
    MultiplayerManager::OnEveryPlayerInGameReady().Add([&] { ++all; });
    MultiplayerManager::SyncInGameReady();
    m_Master.SendEvent(ReadyCode, {}, To::All);
    for (int i = 0; i < 50; ++i)
        Pass();
    EXPECT_EQ(all, 0);
    m_Stranger.LeaveRoom();
    EXPECT_TRUE(Until([&] { return all == 1; }));
}

TEST_F(MultiplayerManagerTest, FriendsAreToldApartBeforeTheyHaveChosenAColor)
{
    const std::string chosen = "#21C55B";
    const auto colorOfStranger = [&] { return ColorOf(*RoomClient::Main().FindPlayer(m_Stranger.LocalPlayer().Number)); };
    const auto colorBefore = colorOfStranger();
    m_Master.SetPlayerProperties({{"PlayerColor", chosen}});
    const auto worn = [] {
        std::vector<std::string> colors;
        for (const RoomPlayer& player : RoomClient::Main().Players())
            colors.push_back(ColorOf(player));
        std::ranges::sort(colors);
        return colors;
    };
    EXPECT_TRUE(Until([&] { return std::ranges::count(worn(), chosen) == 1; }));
    const auto colors = worn();
    EXPECT_EQ(colors.size(), 3u);
    EXPECT_EQ(std::ranges::adjacent_find(colors), colors.end());
    EXPECT_EQ(colorOfStranger(), colorBefore);    // another player's choice doesn't change it

    const std::string first(GameSettings::PlayerDefaultColor);
    m_Stranger.SetPlayerProperties({{"PlayerColor", first}});    // the player chooses the color that everybody has by default
    EXPECT_TRUE(Until([&] { return colorOfStranger() == first; }));
}

TEST_F(MultiplayerManagerTest, WhoStaysCanBeReportedAndWhoLooksInCannot)
{
    const auto met = [] {
        std::set<std::string> names;
        for (const auto& user : DeviceLogManager::DeviceLog().MetUsers)
            names.insert(user.Nickname);
        return names;
    };
    ::Create("TestDeviceLog");
    auto& visitor = Join(Connect("Visitor"), "Room");
    Advance(8);
    visitor.LeaveRoom();
    EXPECT_TRUE(Until([] { return RoomClient::Main().PlayerCount() == 3; }));
    EXPECT_EQ(met(), std::set<std::string>());
    Advance(25);
    EXPECT_EQ(met(), (std::set<std::string>{"Master", "Stranger"}));
}

TEST_F(MultiplayerManagerTest, TheMasterLearnsHowFarTheOthersAre)
{
    const int guest = RoomClient::Main().LocalPlayer().Number;
    RoomClient::Main().SetPlayerProperties({{"Ping", 900}});    // a wrong value, which the next measurement must replace
    Advance(6);
    EXPECT_TRUE(Until([&] {
        const auto player = m_Master.FindPlayer(guest);
        const int ping = player ? ReadProperty<int>(player->Properties, "Ping") : 0;
        return ping > 0 && ping < 500;
    }));
}

TEST_F(MultiplayerManagerTest, NobodyTalksTheOthersDown)
{
    int heard = 0;
    size_t longest = 0;
    MultiplayerManager::OnMessageReceived().Add([&](Chat::MessageType, int, const std::string& text) {
        ++heard;
        longest = std::max(longest, text.size());
    });
    Advance(2);
    for (int i = 0; i < 300; ++i)
        m_Stranger.SendEvent(ChatCode, {ToValue(Chat::MessageType::User), std::string(3000, 'W')}, To::All);
    m_Master.SendEvent(ChatCode, {ToValue(Chat::MessageType::User), std::string("Stop it")}, To::All);
    EXPECT_TRUE(Until([&] { return heard >= 5; }));
    Advance(1);
    EXPECT_LE(heard, 25);
    EXPECT_EQ(longest, 200u);
}
