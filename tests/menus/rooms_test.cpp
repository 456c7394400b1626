#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/scene/named.h"
#include "game/battle/display_chat.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/service_settings.h"
#include "game/menus/rooms/player_slot.h"
#include "game/menus/rooms/server_list_view.h"
#include "game/menus/rooms/server_lobby_view.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/properties.h"
#include "game/online/room_rules.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;
using namespace Korvane::Multiplayer;
using View::ViewManager;

namespace {
/// The player goes from the main menu to a server of his friends, through the real screens.
class RoomsTest : public RoomServerTest {
protected:
    RoomsTest()
    {
        constexpr int64_t March2026 = 1772530000;
        Time::SetUnixSeconds(March2026);
        auto services = ServiceSettings::Instance();
        services.WorldTimeAddress = services.WebApiAddress = "";
        ServiceSettings::Use(services);
        PrefsData::RoomServer.Set(Address());
        Scenes::Load("Start");
        EXPECT_TRUE(Until([] { return DependencyController::IsLoaded("ViewManager"); }));
        Frames(2);
        ViewManager::HidePopup();
        PressNamed("MultiplayerButton");
        Frames(2);
        Dialog::Instance().m_Prompt.Ok->Click();
        EXPECT_TRUE(Until([] { return RoomClient::Main().IsConnected(); }));
    }

    static std::string_view Screen() { return ViewManager::CurrentView()->ClassName(); }
    static const auto& Texts() { return LanguageManager::Data().ServerLobbyView; }
    void PressNamed(std::string_view name)
    {
        const auto button = Scenes::FindNamed<Button>(name);
        ASSERT_TRUE(button) << name;
        button->Click();
        Frames(2);
    }
    /// What the alert says; it is closed.
    std::string Alerted()
    {
        if (!Dialog::HasActiveDialog())
            return {};
        const auto& alert = Dialog::Instance().m_Alert;
        const std::string text = alert.Text->Text();
        alert.Close->Click();
        Frames(20);
        return text;
    }
    RoomClient& Friend(const std::string& name)
    {
        auto& client = Connect(name, MultiplayerManager::GameAndVersion());
        auto properties = MultiplayerManager::CreatePlayerData();
        properties["Ready"] = false;
        client.SetPlayerProperties(properties);
        return client;
    }
    bool IsInLobby()
    {
        return Until([] { return Screen() == "ServerLobbyView"; });
    }
    void MakeRoom(const std::string& name)
    {
        PressNamed("CreateServerButton");
        Scenes::FindNamed<InputField>("ServerNameField")->SetValue(name);
        PressNamed("SubmitServerButton");
        ASSERT_TRUE(IsInLobby());
        Frames(2);
    }
    /// A friend's room, as soon as the player sees it in the list.
    RoomClient& MakeFriendsRoom(PropertyTable properties)
    {
        auto& host = Friend("Host");
        Create(host, "Attic", {.MaxPlayers = 3, .Properties = std::move(properties), .LobbyKeys = RoomRules::LobbyKeys()});
        EXPECT_TRUE(Until([&] { return Scenes::FindAll<View::ServerRow>().size() == 2; }));    // the heads are one
        return host;
    }
    /// Why he can't come in; empty if he can.
    std::string Knock()
    {
        Scenes::FindAll<View::ServerRow>().back()->m_Button->Click();
        Frames(2);
        return Alerted();
    }
    static std::vector<int> Standing()
    {
        std::vector<int> players;
        for (const auto& slot : ViewManager::Find<View::ServerLobbyView>().m_PlayerSlots)
            players.push_back(slot->Player());
        return players;
    }
};

constexpr uint8_t LoadSceneCode = 1, SyncGameCode = 2, SetPlayerIDCode = 4;
}

TEST_F(RoomsTest, FriendsMeetAndAreLedIntoTheMatch)
{
    MakeRoom("Cellar");
    PressNamed("LobbyPlayButton");
    EXPECT_EQ(Alerted(), Texts().NeedMorePlayers);

    auto& mira = Friend("<b>Mira</b>");
    Join(mira, "Cellar");
    const int number = mira.LocalPlayer().Number;
    EXPECT_TRUE(Until([&] { return Standing() == std::vector{1, number, 0, 0}; }));
    const auto& slot = *ViewManager::Find<View::ServerLobbyView>().m_PlayerSlots[1];
    EXPECT_EQ(slot.m_PlayerNameText->Text(), "Mira");
    PressNamed("LobbyPlayButton");
    EXPECT_EQ(Alerted(), Texts().NeedAllReady);
    EXPECT_TRUE(RoomClient::Main().Room().IsOpen);

    std::vector<int> heard;
    mira.On.Custom.Add([&](uint8_t code, const ValueList&, int) { heard.push_back(code); });
    mira.SetPlayerProperties({{"Ready", true}});
    EXPECT_TRUE(Until([&] { return slot.m_Ready->IsSelfActive(); }));
    const auto play = Scenes::FindNamed<Button>("LobbyPlayButton");
    play->Click();
    play->Click();    // of a hasty host
    EXPECT_TRUE(Until([&] { return heard.size() >= 3; }));
    EXPECT_EQ(heard, (std::vector<int>{SetPlayerIDCode, SyncGameCode, LoadSceneCode}));
    EXPECT_TRUE(Until([] { return Scenes::ActiveName() == "Loading"; }));
    EXPECT_FALSE(RoomClient::Main().Room().IsOpen);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(RoomsTest, ARoomNeedsNoNameAndOffersItsPlacesOnly)
{
    EXPECT_TRUE(Until([] { return ViewManager::Find<View::ServerListView>().m_NoRoomsText->Object().IsSelfActive(); }));
    PressNamed("CreateServerButton");
    PressNamed("SubmitServerButton");
    ASSERT_TRUE(IsInLobby());
    Frames(2);
    EXPECT_EQ(RoomClient::Main().RoomName(), MultiplayerManager::PlayerName);
    std::vector<bool> offered;
    for (const auto& slot : ViewManager::Find<View::ServerLobbyView>().m_PlayerSlots)
        offered.push_back(slot->m_EmptyContainer->IsSelfActive());
    EXPECT_EQ(offered, (std::vector{false, true, false, false}));
}

TEST_F(RoomsTest, AGuestFindsTheRoomTalksAndInheritsIt)
{
    RoomRules rules;
    rules.MaxPlayers = 3;
    auto& host = MakeFriendsRoom(rules.Write());
    EXPECT_EQ(Knock(), "");
    ASSERT_TRUE(IsInLobby());

    std::string heard;
    host.On.Custom.Add([&](uint8_t, const ValueList& payload, int) { heard = payload.at(1).As<std::string>(); });
    Scenes::FindNamed<InputField>("ChatMessageInputField")->SetValue("Hello");
    PressNamed("SendChatMessageButton");
    EXPECT_TRUE(Until([&] { return heard == "Hello"; }));

    PressNamed("LobbyPlayButton");
    EXPECT_TRUE(MultiplayerManager::ReadyToPlay);
    PressNamed("EquipmentButton");    // he goes on in the room
    EXPECT_EQ(Screen(), "EquipmentView");
    EXPECT_FALSE(MultiplayerManager::ReadyToPlay);
    const int guest = RoomClient::Main().LocalPlayer().Number;
    EXPECT_TRUE(Until([&] { return ReadProperty<bool>(host.FindPlayer(guest)->Properties, "IsChangingEquipment"); }));
    ViewManager::HandleEscape();    // the tutorial
    ViewManager::HandleEscape();
    EXPECT_EQ(Screen(), "ServerLobbyView");

    host.ChangeRoom({.IsOpen = false});    // he has not come back from a match
    host.LeaveRoom();
    EXPECT_TRUE(Until([] { return RoomClient::Main().IsMaster(); }));
    Frames(2);
    EXPECT_TRUE(RoomClient::Main().Room().IsOpen);
    EXPECT_EQ(Standing(), (std::vector{0, guest, 0, 0}));
    EXPECT_TRUE(Scenes::FindNamed<Button>("ServerOptionsButton"));
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(RoomsTest, WhoIsBannedDoesNotComeIn)
{
    auto& pest = Friend("Pest|1,2");
    MakeRoom("Cellar");
    Join(pest, "Cellar");
    const auto device = [&] { return RoomClient::Main().FindPlayer(pest.LocalPlayer().Number).value_or(RoomPlayer()).Device; };
    ASSERT_TRUE(Until([&] { return !device().empty(); }));
    PressNamed("ServerOptionsButton");
    PressNamed("NextPageButton");
    PressNamed("Row");
    PressNamed("BanButton");
    Dialog::Instance().m_Confirm.Ok->Click();
    EXPECT_TRUE(Until([&] { return !pest.IsConnected(); }));
    EXPECT_EQ(PlayerDataManager::SavedData().BannedUsers, std::vector{"Pest1,2|" + Digest("Pest|1,2")});
    EXPECT_TRUE(Until([] { return Standing() == std::vector{1, 0, 0, 0}; }));

    auto& again = Friend("Pest|1,2");
    int refused = 0;
    again.On.JoinFailed.Add([&](const RoomError& error) { refused = error.Code; });
    again.JoinRoom("Cellar");
    EXPECT_TRUE(Until([&] { return refused == RoomError::KeptOut; }));
}

TEST_F(RoomsTest, WhoIsSentAwayOrBannedIsToldSo)
{
    const auto& messages = LanguageManager::Data().Multiplayer.Message;
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(Knock(), "");
    ASSERT_TRUE(IsInLobby());
    EXPECT_TRUE(Until([&] { return host.ClosePlayer(RoomClient::Main().LocalPlayer().Number); }));    // once he has seen him
    EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
    EXPECT_EQ(Alerted(), messages.ServerLostConnection);
    EXPECT_EQ(Screen(), "ServerListView");

    EXPECT_TRUE(Until([] { return RoomClient::Main().IsConnected() && Scenes::FindAll<View::ServerRow>().size() == 2; }));
    Scenes::FindAll<View::ServerRow>().back()->m_Button->Click();
    EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
    EXPECT_EQ(Alerted(), messages.Banned);
}

TEST_F(RoomsTest, ARoomForVeteransIsEnteredWithAPerkThatReachesItsLevel)
{
    RoomRules rules;
    rules.HasLevelLimit = true;
    rules.LevelLimit = 5;
    MakeFriendsRoom(rules.Write());
    EXPECT_EQ(Knock(), FormatText(LanguageManager::Data().Multiplayer.Message.AutoKickedLevel, 5));

    PlayerDataManager::SavedData().GetPerkData(PerkType::Shield).level = 5;
    Scenes::FindAll<View::ServerRow>().back()->m_Button->Click();
    Frames(2);
    Dialog::Instance().m_Confirm.Ok->Click();    // with some of his perks only
    ASSERT_TRUE(IsInLobby());
    EXPECT_EQ(GlobalData::ActivePerk, PerkType::Shield);
}
