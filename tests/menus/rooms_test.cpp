#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/drawing/limb.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/interface/unreadable.h"
#include "engine/platform/device.h"
#include "engine/room/link.h"
#include "engine/room/messages.h"
#include "engine/scene/named.h"
#include "game/battle/display_chat.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/room_services.h"
#include "game/frame/scene_loader.h"
#include "game/frame/service_settings.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/menus/color_picker.h"
#include "game/menus/game_mode_view.h"
#include "game/menus/game_result.h"
#include "game/menus/preview_character.h"
#include "game/menus/rooms/player_slot.h"
#include "game/menus/rooms/server_list_view.h"
#include "game/menus/rooms/server_lobby_view.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/player_properties.h"
#include "game/online/properties.h"
#include "game/online/room_rules.h"
#include "game/progression/equipment_view.h"
#include "game/progression/shop_view.h"
#include "tests/room/room_server_test.h"

#include <netinet/in.h>
#include <sys/socket.h>

using namespace Korvane;
using namespace Korvane::Multiplayer;
using View::ViewManager;

namespace {
/// The player goes from the main menu to a friend's server, using the real screens.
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
        EXPECT_TRUE(Until([] { return ViewManager::CurrentView(); }));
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
    /// Returns the text of the alert and closes it. Returns an empty text if no dialog is open.
    std::string TakeAlertText()
    {
        if (!Dialog::HasActiveDialog())
            return {};
        const auto& alert = Dialog::Instance().m_Alert;
        const std::string text = alert.Text->Text();
        alert.Close->Click();
        Frames(20);
        const auto& list = LanguageManager::Data().ServerListView;
        const bool isAboutPing = text == list.WarningHighPing || text == list.WarningVeryHighPing;
        return isAboutPing ? TakeAlertText() : text;    // a busy machine answers pings late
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
    /// Creates a room of another player and waits until the list shows it.
    RoomClient& MakeFriendsRoom(PropertyTable properties)
    {
        auto& host = Friend("Host");
        Create(host, "Attic", {.MaxPlayers = 3, .Properties = std::move(properties), .LobbyKeys = RoomRules::LobbyKeys()});
        EXPECT_TRUE(Until([&] { return Scenes::FindAll<View::ServerRow>().size() == 2; }));    // the heads of the columns are a row, too
        return host;
    }
    /// Clicks the last room of the list. Returns the reason if the player can't join it, otherwise an empty text.
    std::string TryJoinRoom()
    {
        Scenes::FindAll<View::ServerRow>().back()->m_Button->Click();
        Frames(2);
        return TakeAlertText();
    }
    static std::vector<int> PlayersInSlots()
    {
        std::vector<int> players;
        for (const auto& slot : ViewManager::Find<View::ServerLobbyView>().m_PlayerSlots)
            players.push_back(slot->Player());
        return players;
    }
};

/// Sends `word` to the first client that connects, as a room server does before it closes the connection.
/// Without a word, it closes the connection at once, as a program that isn't a room server does.
class OtherServer {
public:
    OtherServer(const std::string& file, std::string word) : m_Certificate(Certificate::Open(file)), m_Word(std::move(word))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(*m_Socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(*m_Socket, 1);
        getsockname(*m_Socket, reinterpret_cast<sockaddr*>(&address), &size);
        m_Port = ntohs(address.sin_port);
    }
    std::string Address() const { return "127.0.0.1:" + std::to_string(m_Port) + "#" + m_Certificate.Fingerprint(); }
    void Serve()
    {
        if (const int peer = accept4(*m_Socket, nullptr, nullptr, SOCK_NONBLOCK); peer >= 0) {
            m_Peer = Link::Accept(peer, m_Certificate, 100000);
            if (m_Word.empty())
                m_Peer.reset();
            else
                m_Peer->Send(std::make_shared<const std::string>(ToFrame(ToClient::Goodbye{m_Word})));
        }
        try {
            if (m_Peer)
                m_Peer->Flush();
        } catch (const Error&) {
            m_Peer.reset();
        }
    }

private:
    SocketOwner m_Socket = OwnSocket(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0));
    Certificate m_Certificate;
    std::string m_Word;
    int m_Port = 0;
    std::unique_ptr<Link> m_Peer;
};

constexpr uint8_t LoadSceneCode = 1, SyncGameCode = 2, ChatCode = 3, SetPlayerIDCode = 4;
}

TEST_F(RoomsTest, FriendsMeetAndAreLedIntoTheMatch)
{
    MakeRoom("Cellar");
    PressNamed("LobbyPlayButton");
    EXPECT_EQ(TakeAlertText(), Texts().NeedMorePlayers);

    auto& mira = Friend("<b>Mira</b>");
    Join(mira, "Cellar");
    const int number = mira.LocalPlayer().Number;
    EXPECT_TRUE(Until([&] { return PlayersInSlots() == std::vector{1, number, 0, 0}; }));
    const auto& slot = *ViewManager::Find<View::ServerLobbyView>().m_PlayerSlots[1];
    EXPECT_EQ(slot.m_PlayerNameText->Text(), "Mira");
    PressNamed("LobbyPlayButton");
    EXPECT_EQ(TakeAlertText(), Texts().NeedAllReady);
    EXPECT_TRUE(RoomClient::Main().Room().IsOpen);

    std::vector<int> heard;
    mira.On.Custom.Add([&](uint8_t code, const ValueList&, int) { heard.push_back(code); });
    // A manipulated program may publish a weapon that nobody can buy, which has no name and no picture.
    mira.SetPlayerProperties({{"PrimaryWeapon", ToValue(Equipment::Weapon_K11SubWeapon)}, {"Ready", true}});
    EXPECT_TRUE(Until([&] { return slot.m_Ready->IsSelfActive(); }));
    const auto play = Scenes::FindNamed<Button>("LobbyPlayButton");
    play->Click();
    play->Click();    // an impatient host clicks twice
    EXPECT_TRUE(Until([&] { return heard.size() >= 3; }));
    EXPECT_EQ(heard, (std::vector<int>{SetPlayerIDCode, SyncGameCode, LoadSceneCode}));
    EXPECT_TRUE(Until([] { return Scenes::ActiveName() == "Loading"; }));
    EXPECT_FALSE(RoomClient::Main().Room().IsOpen);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(RoomsTest, WhoEntersAWrongAddressReadsWhatIsWrong)
{
    const auto& texts = LanguageManager::Data().ServerListView;
    const auto number = "127.0.0.1:" + std::to_string(m_Server.Port());
    OtherServer older(m_Folder / "older.pem", "This server speaks version 1, the game version 3"), stranger(m_Folder / "stranger.pem", "");
    const std::string brokenByChat = number + " " + Address().substr(number.size()) + " ";
    const std::pair<std::string, std::string> cases[] = {
        {number, texts.IncompleteAddress},     {Address().substr(0, Address().size() - 1), texts.IncompleteAddress},
        {"127.0.0.1:1", texts.NoServerThere},  {stranger.Address(), texts.NoServerThere},
        {older.Address(), texts.OtherVersion}, {brokenByChat, ""}};
    for (const auto& [address, answer] : cases) {
        PressNamed("SwitchRegionButton");
        Scenes::FindNamed<InputField>("FriendsServerField")->SetValue(address);
        PressNamed("ApplyRegionButton");
        std::string told;
        EXPECT_TRUE(Until([&] {
            older.Serve();
            stranger.Serve();
            return !(told = TakeAlertText()).empty() || RoomClient::Main().IsConnected();
        }));
        EXPECT_EQ(told, answer) << address;
    }
}

TEST_F(RoomsTest, ThereAreNoRoomsOnlyOnceTheServerHasSaidSo)
{
    const auto& view = ViewManager::Find<View::ServerListView>();
    PressNamed("SwitchRegionButton");
    PressNamed("ApplyRegionButton");
    EXPECT_TRUE(view.m_LoadingScreen.IsShown());
    EXPECT_TRUE(Until([&] {
        const bool waits = view.m_LoadingScreen.IsShown(), isEmpty = view.m_NoRoomsText->Object().IsSelfActive();
        EXPECT_FALSE(waits && isEmpty) << view.m_LoadingScreen.Text->Text();
        return isEmpty;
    }));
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

TEST_F(RoomsTest, WhoOpensTheOptionsTooSoonStillReachesTheNewRoom)
{
    PressNamed("CreateServerButton");
    Scenes::FindNamed<Button>("SubmitServerButton")->Click();
    PressNamed("OptionsButton");
    EXPECT_TRUE(Until([] { return RoomClient::Main().IsInRoom(); }));
    ViewManager::Back();
    EXPECT_EQ(Screen(), "ServerLobbyView");
}

TEST_F(RoomsTest, WhoTakesATakenNameIsAskedForAnotherInHisLanguage)
{
    MakeFriendsRoom(RoomRules().Write());
    PressNamed("CreateServerButton");
    Scenes::FindNamed<InputField>("ServerNameField")->SetValue("Attic");
    PressNamed("SubmitServerButton");
    EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
    EXPECT_EQ(TakeAlertText(), LanguageManager::Data().Multiplayer.Message.FailedToCreateServer);
    EXPECT_EQ(Screen(), "CreateServerView");
}

TEST_F(RoomsTest, AGuestFindsTheRoomTalksAndInheritsIt)
{
    RoomRules rules;
    rules.MaxPlayers = 3;
    auto& host = MakeFriendsRoom(rules.Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());

    std::string heard;
    host.On.Custom.Add([&](uint8_t, const ValueList& payload, int) { heard = payload.at(1).As<std::string>(); });
    Scenes::FindNamed<InputField>("ChatMessageInputField")->SetValue("Hello");
    PressNamed("SendChatMessageButton");
    EXPECT_TRUE(Until([&] { return heard == "Hello"; }));

    PressNamed("LobbyPlayButton");
    EXPECT_TRUE(MultiplayerManager::ReadyToPlay);
    PressNamed("EquipmentButton");    // the player stays in the room
    EXPECT_EQ(Screen(), "EquipmentView");
    EXPECT_FALSE(MultiplayerManager::ReadyToPlay);
    const int guest = RoomClient::Main().LocalPlayer().Number;
    EXPECT_TRUE(Until([&] { return ReadProperty<bool>(host.FindPlayer(guest)->Properties, "IsChangingEquipment"); }));
    ViewManager::HandleEscape();    // closes the tutorial
    ViewManager::HandleEscape();
    EXPECT_EQ(Screen(), "ServerLobbyView");

    host.ChangeRoom({.IsOpen = false});    // the room is closed while the host is in a match
    host.LeaveRoom();
    EXPECT_TRUE(Until([] { return RoomClient::Main().IsMaster(); }));
    Frames(2);
    EXPECT_TRUE(RoomClient::Main().Room().IsOpen);
    EXPECT_EQ(PlayersInSlots(), (std::vector{0, guest, 0, 0}));
    EXPECT_TRUE(Scenes::FindNamed<Button>("ServerOptionsButton"));
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(RoomsTest, NobodyWearsTheHostsNameNorOneThatLeavesItsCard)
{
    const auto expectReadable = [] {
        for (const auto& [control, trouble] : FindUnreadableTexts())
            ADD_FAILURE() << control << ": " << trouble;
    };
    const std::string wide(64, 'W');
    Create(Friend("Other"), wide, {.Properties = RoomRules().Write(), .LobbyKeys = RoomRules::LobbyKeys()});
    EXPECT_TRUE(Until([] { return Scenes::FindAll<View::ServerRow>().size() == 2; }));
    expectReadable();

    RoomClient::Main().SetNickname("Mira");
    MakeRoom("Cellar");
    RoomClient::Main().ChangeRoom({.MaxPlayers = 4});
    std::vector<int> numbers{1};
    for (const auto& name : {std::string("<b>mira</b>"), wide, wide})
        numbers.push_back(Join(Friend(name), "Cellar").LocalPlayer().Number);
    EXPECT_TRUE(Until([&] { return PlayersInSlots() == numbers; }));
    std::vector<std::string> names;
    for (const auto& slot : ViewManager::Find<View::ServerLobbyView>().m_PlayerSlots)
        names.push_back(slot->m_PlayerNameText->Text());
    EXPECT_EQ(names[0], "Mira");
    EXPECT_EQ(names[1], "(2) mira");
    EXPECT_TRUE(names[2].starts_with("WWWW") && names[2].ends_with("..."));
    EXPECT_TRUE(names[3].starts_with("(4) WWWW"));
    Frames(2);
    expectReadable();
    PressNamed("ServerOptionsButton");
    PressNamed("NextPageButton");
    expectReadable();
}

TEST_F(RoomsTest, TheOthersHearOnceASecondHowManyThereAre)
{
    MakeRoom("Cellar");
    RoomClient::Main().ChangeRoom({.MaxPlayers = 4});
    auto& guest = Join(Friend("Guest"), "Cellar");
    auto& restless = Friend("Restless");
    Advance(1.5f);
    int told = 0;
    guest.On.RoomPropertiesChanged.Add([&](const PropertyTable& changed) { told += changed.contains("Players"); });
    for (int i = 0; i < 4; ++i) {
        Join(restless, "Cellar");
        restless.LeaveRoom();
    }
    Advance(1.5f);
    EXPECT_TRUE(Until([&] { return told > 0; }));
    EXPECT_LE(told, 2);
}

TEST_F(RoomsTest, WhoLeavesThePageIsNotConnectedLater)
{
    PrefsData::RoomServer.Set("");
    RoomServices::Use({.Servers = {{"eu", Address()}, {"us", Address()}}});
    PressNamed("SwitchRegionButton");
    PressNamed("ApplyRegionButton");
    Frames(2);
    EXPECT_EQ(ViewManager::Find<View::ServerListView>().m_LoadingScreen.Text->Text(), LanguageManager::Data().ServerListView.Connecting);
    EXPECT_FALSE(RoomClient::Main().IsConnected());
    ViewManager::HandleEscape();
    EXPECT_EQ(Screen(), "MainView");
    for (int i = 0; i < 300; ++i)
        Pass();
    EXPECT_FALSE(RoomClient::Main().IsConnected());
}

TEST_F(RoomsTest, NoHostKeepsTheOthersLoading)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    host.SendEvent(SyncGameCode, {ToValue(GameMode::Bodycount), ToValue(Difficulty::Easy)}, To::Others);
    for (int i = 0; i < 100; ++i)
        host.SendEvent(LoadSceneCode, {GlobalData::GetSceneNameByGameMode(GameMode::Bodycount)}, To::Others);
    const auto isInBattle = [] { return Scenes::ActiveName() == GlobalData::GetSceneNameByGameMode(GameMode::Bodycount); };
    ASSERT_TRUE(Until(isInBattle));
    Advance(1);
    EXPECT_TRUE(isInBattle());
}

TEST_F(RoomsTest, WhoIsBannedDoesNotComeIn)
{
    auto& pest = Friend("Pest|1,2");
    MakeRoom("Cellar");
    Join(pest, "Cellar");
    const auto device = [&] {
        const auto* player = RoomClient::Main().FindPlayer(pest.LocalPlayer().Number);
        return player ? player->Device : "";
    };
    ASSERT_TRUE(Until([&] { return !device().empty(); }));
    const auto mark = device();
    PressNamed("ServerOptionsButton");
    PressNamed("NextPageButton");
    PressNamed("Row");
    PressNamed("BanButton");
    Dialog::Instance().m_Confirm.Ok->Click();
    EXPECT_TRUE(Until([&] { return !pest.IsConnected(); }));
    EXPECT_EQ(PlayerDataManager::SavedData().BannedUsers, std::vector{"Pest1,2|" + mark});
    EXPECT_TRUE(Until([] { return PlayersInSlots() == std::vector{1, 0, 0, 0}; }));

    auto& again = Friend("Pest|1,2");
    int refused = 0;
    again.On.JoinFailed.Add([&](const RoomError& error) { refused = error.Code; });
    again.JoinRoom("Cellar");
    EXPECT_TRUE(Until([&] { return refused == RoomError::Banned; }));
}

TEST_F(RoomsTest, AReportNamesItsTargetByAMarkThatNoBanCompares)
{
    const auto mark = ReadProperty<std::string>(MultiplayerManager::CreatePlayerData(), "ID");    // as a player without an account has it
    EXPECT_FALSE(mark.empty());
    EXPECT_EQ(Device::IdForRoomServers().find(mark), std::string::npos);
}

TEST_F(RoomsTest, TheNicknameOfTheLastTimeIsOffered)
{
    const auto& prompt = Dialog::Instance().m_Prompt;
    const auto ask = [&] {
        ViewManager::HandleEscape();
        PressNamed("MultiplayerButton");
        return prompt.Field->Value();
    };
    ask();
    prompt.Field->SetValue("MiraGhost");
    prompt.Ok->Click();
    EXPECT_TRUE(Until([] { return RoomClient::Main().IsConnected(); }));
    EXPECT_EQ(ask(), "MiraGhost");
}

TEST_F(RoomsTest, FriendsSeeWhoBelongsToTheGamesMakers)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    const auto badges = [] {
        std::vector<std::string> shown;
        for (const auto& slot : ViewManager::Find<View::ServerLobbyView>().m_PlayerSlots) {
            if (slot->m_PlayerTypeText->Object().IsActive())
                shown.push_back(slot->m_PlayerTypeText->Text());
        }
        return shown;
    };
    Frames(2);
    EXPECT_EQ(badges(), std::vector<std::string>{});
    host.SetPlayerProperties({{"PlayerType", static_cast<uint8_t>(PlayerType::Developer)}});
    EXPECT_TRUE(Until([&] { return badges() == std::vector<std::string>{"[DEV]"}; }));
    host.SetPlayerProperties({{"PlayerType", uint8_t{200}}});    // an unknown type
    EXPECT_TRUE(Until([&] { return badges().empty(); }));
}

TEST_F(RoomsTest, AGuestWhoHasChosenNoColourIsMarkedInTheOneThatHeWears)
{
    MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    auto& picker = *ViewManager::Find<View::ServerLobbyView>().m_ColorPicker;
    picker.Toggle();
    const auto isMarked = [&](std::string_view color) { return picker.m_Container->FindBelow(color)->Child("Check").IsSelfActive(); };
    EXPECT_NE(OwnColor(), GameSettings::PlayerDefaultColor);
    for (const auto color : GameSettings::PlayerColors)
        EXPECT_EQ(isMarked(color), color == OwnColor()) << color;
    Scenes::FindNamed<Button>("#21C55B")->Click();
    picker.Hide();    // the back key closes the picker without an event
    picker.Toggle();
    EXPECT_TRUE(isMarked("#21C55B"));
}

TEST_F(RoomsTest, WhoHasChosenNoColorKeepsTheOneOfTheRoomWhileNobodyElseHasIt)
{
    const std::string usualColorOfTheThird = "#E94AA5", green = "#21C55B";
    RoomRules rules;
    rules.MaxPlayers = 3;
    auto& host = MakeFriendsRoom(rules.Write());
    auto& other = Friend("Other");
    other.SetPlayerProperties({{"PlayerColor", usualColorOfTheThird}});
    Join(other, "Attic");
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    const auto colorOf = [](const RoomClient& client) { return ColorOf(*RoomClient::Main().FindPlayer(client.LocalPlayer().Number)); };
    const auto color = OwnColor();
    EXPECT_EQ((std::set{color, colorOf(host), colorOf(other)}).size(), 3u);

    other.SetPlayerProperties({{"PlayerColor", green}});
    EXPECT_TRUE(Until([&] { return colorOf(other) == green; }));
    EXPECT_EQ(OwnColor(), color);
    other.LeaveRoom();
    EXPECT_TRUE(Until([] { return RoomClient::Main().PlayerCount() == 2; }));
    EXPECT_EQ(OwnColor(), color);
    host.SetPlayerProperties({{"PlayerColor", color}});
    EXPECT_TRUE(Until([&] { return OwnColor() != color; }));
    const auto newColor = OwnColor();
    Join(other, "Attic").SetPlayerProperties({{"PlayerColor", newColor}, {"HasChosenColor", true}});
    EXPECT_TRUE(Until([&] { return OwnColor() != newColor; }));

    int changes = 0;    // of this player's properties
    host.On.PlayerPropertiesChanged.Add(
        [&](const RoomPlayer& player, const PropertyTable&) { changes += player.Number == RoomClient::Main().LocalPlayer().Number; });
    for (int i = 0; i < 100; ++i)
        other.SetPlayerProperties({{"PlayerColor", i % 2 ? newColor : usualColorOfTheThird}});
    other.SetPlayerProperties({{"PlayerColor", green}});
    EXPECT_TRUE(Until([&] { return colorOf(other) == green; }));
    RoomClient::Main().SetPlayerProperties({{"Last", true}});    // arrives after all answers
    EXPECT_TRUE(Until([&] { return host.FindPlayer(RoomClient::Main().LocalPlayer().Number)->Properties.contains("Last"); }));
    EXPECT_LT(changes, 10);    // a client that answered each of them would be thrown out for sending too much
}

TEST_F(RoomsTest, WhoIsSentAwayOrBannedIsToldSo)
{
    const auto& messages = LanguageManager::Data().Multiplayer.Message;
    auto& host = MakeFriendsRoom(RoomRules().Write());
    const auto answer = [&] {    // returns an empty text if the player could join
        EXPECT_TRUE(Until([] { return RoomClient::Main().IsConnected() && Scenes::FindAll<View::ServerRow>().size() == 2; }));
        Scenes::FindAll<View::ServerRow>().back()->m_Button->Click();
        EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog() || Screen() == "ServerLobbyView"; }));
        return TakeAlertText();
    };
    const std::pair<std::vector<std::string>, std::string> cases[] = {{{Device::IdForRoomServers()}, messages.Banned},
                                                                      {{}, messages.Kicked}};
    for (const auto& [banned, text] : cases) {
        ASSERT_TRUE(Until([&] { return answer().empty(); }));
        host.SetBannedDevices(banned);
        // Works as soon as the host's machine knows the player.
        EXPECT_TRUE(Until([&] { return host.KickPlayer(RoomClient::Main().LocalPlayer().Number); }));
        EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
        EXPECT_EQ(TakeAlertText(), text);
        EXPECT_EQ(Screen(), "ServerListView");
        EXPECT_EQ(answer(), text);
        host.SetBannedDevices({});
    }
}

TEST_F(RoomsTest, ARoomForVeteransIsEnteredWithAPerkThatReachesItsLevel)
{
    RoomRules rules;
    rules.HasLevelLimit = true;
    rules.LevelLimit = 5;
    MakeFriendsRoom(rules.Write());
    EXPECT_EQ(TryJoinRoom(), FormatText(LanguageManager::Data().Multiplayer.Message.AutoKickedLevel, 5));

    PlayerDataManager::SavedData().GetPerkData(PerkType::FieldMedic).level = 5;
    Scenes::FindAll<View::ServerRow>().back()->m_Button->Click();
    Frames(2);
    Dialog::Instance().m_Confirm.Ok->Click();    // asks whether to change the perk, because only some of them reach the level
    ASSERT_TRUE(IsInLobby());
    EXPECT_EQ(GlobalData::ActivePerk, PerkType::FieldMedic);
    EXPECT_EQ(PlayerDataManager::SavedData().GetPerkEquipment(PerkType::FieldMedic).Grenade, Equipment::None);
}

TEST_F(RoomsTest, WhoComesInUnderTheHostsEyesCanBeBannedForGood)
{
    MakeRoom("Cellar");
    PressNamed("ServerOptionsButton");
    PressNamed("NextPageButton");
    auto& pest = Join(Friend("Pest"), "Cellar");
    EXPECT_TRUE(Until([] { return Scenes::FindNamed<Button>("Row") != nullptr; }));
    Frames(5);
    const auto mark = RoomClient::Main().FindPlayer(pest.LocalPlayer().Number)->Device;
    const auto row = Scenes::FindNamed<Button>("Row");
    EXPECT_FALSE(row->m_IsChosen);
    row->Click();
    EXPECT_TRUE(row->m_IsChosen);
    PressNamed("BanButton");
    Dialog::Instance().m_Confirm.Ok->Click();
    EXPECT_TRUE(Until([&] { return !pest.IsConnected(); }));
    EXPECT_EQ(PlayerDataManager::SavedData().BannedUsers, std::vector{"Pest|" + mark});
}

TEST_F(RoomsTest, WhatABadLineBringsWithTheStartIsThereInTheMatch)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    const int soldier = host.AllocateId();
    ViewManager::HandleEscape();
    EXPECT_TRUE(Dialog::HasActiveDialog());
    host.SendEvent(SyncGameCode, {ToValue(GameMode::Bodycount), ToValue(Difficulty::Easy)}, To::Others);
    host.SendEvent(LoadSceneCode, {GlobalData::GetSceneNameByGameMode(GameMode::Bodycount)}, To::Others);
    host.SendToOthers(PeerMessage::Created, {soldier, std::string("Player"), Vec2{5, 0}, Turn{}});
    EXPECT_TRUE(Until([] { return InGameManager::HasBegun(); }));
    EXPECT_TRUE(NetworkIdentity::Find(soldier));
    EXPECT_FALSE(Dialog::HasActiveDialog());    // the question whether to leave the room is closed
}

TEST_F(RoomsTest, WhoIsSentAwayWhileHisBattleLoadsIsToldSo)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    const int number = RoomClient::Main().LocalPlayer().Number;
    ASSERT_TRUE(Until([&] { return host.FindPlayer(number) != nullptr; }));
    host.SendEvent(SyncGameCode, {ToValue(GameMode::Bodycount), ToValue(Difficulty::Easy)}, To::Others);
    host.SendEvent(LoadSceneCode, {GlobalData::GetSceneNameByGameMode(GameMode::Bodycount)}, To::Others);
    EXPECT_TRUE(host.KickPlayer(number));
    EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
    EXPECT_EQ(TakeAlertText(), LanguageManager::Data().Multiplayer.Message.Kicked);
}

TEST_F(RoomsTest, WhoIsSentAwayWhileHeReadsHisResultIsToldSoInTheMenu)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    SceneLoader::LoadScene("GameResult");
    EXPECT_TRUE(Until([&] { return host.KickPlayer(RoomClient::Main().LocalPlayer().Number); }));
    EXPECT_TRUE(Until([] { return !RoomClient::Main().IsConnected(); }));
    SceneLoader::LoadScene("Start");
    EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
    EXPECT_EQ(TakeAlertText(), LanguageManager::Data().Multiplayer.Message.Kicked);
    EXPECT_EQ(Screen(), "ServerListView");
}

TEST_F(RoomsTest, TheResultNamesThePlaceThatItLeadsTo)
{
    const auto& texts = LanguageManager::Data();
    const auto caption = [&] {
        GlobalData::GameResultData = {.GameMode = GameMode::Onslaught, .UnlockedContent = {}};
        Scenes::Load("GameResult");
        Advance(10);
        return Scenes::Find<Scene::GameResult>()->m_ExitButton->Caption()->Text();
    };
    MakeRoom("Cellar");
    EXPECT_EQ(caption(), texts.gameResult.BackToLobby);
    RoomClient::Main().LeaveRoom();    // as when the host has left
    EXPECT_EQ(caption(), texts.Multiplayer.Multiplayer);
    RoomClient::Main().Disconnect();
    EXPECT_EQ(caption(), texts.gameResult.backToMain);
}

TEST_F(RoomsTest, TheResultShowsTheColorOfTheMatchAfterTheRoomIsLeft)
{
    MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    const Color worn = ColorUtil::HexToColor(OwnColor());    // the second default color, because the player hasn't chosen any
    MultiplayerManager::IsMultiplayerMatch = true;
    RoomClient::Main().LeaveRoom();
    GlobalData::GameResultData = {.GameMode = GameMode::Onslaught, .UnlockedContent = {}};
    Scenes::Load("GameResult");
    Frames(2);
    EXPECT_EQ(Scenes::Find<Scene::GameResult>()->m_Soldier->m_Body.front()->Tint(), worn);
}

TEST_F(RoomsTest, WhoLosesTheLineWhileHePicksAModeComesBackToTheList)
{
    const auto loseTheLine = [&] {
        PressNamed("SelectGameModeButton");
        EXPECT_TRUE(ViewManager::Find<View::GameModeView>().IsShown());
        RoomClient::Main().Disconnect();
        EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
        TakeAlertText();
        EXPECT_EQ(Screen(), "ServerListView");
        EXPECT_FALSE(ViewManager::Find<View::GameModeView>().IsShown());
        EXPECT_TRUE(Until([] { return RoomClient::Main().IsConnected(); }));
    };
    PressNamed("CreateServerButton");
    loseTheLine();
    MakeRoom("Cellar");
    PressNamed("ServerOptionsButton");
    loseTheLine();
}

TEST_F(RoomsTest, NewsOfOtherRoomsDontUncoverTheListWhileHeGoesIn)
{
    MakeFriendsRoom(RoomRules().Write());
    const auto& sheet = ViewManager::Find<View::ServerListView>().m_LoadingScreen.Sheet;
    ASSERT_TRUE(Until([&] { return !sheet->IsSelfActive(); }));
    Scenes::FindAll<View::ServerRow>().back()->m_Button->Click();
    RoomClient::Main().On.RoomList.Raise({{.Name = "Cellar", .PlayerCount = 1, .MaxPlayers = 4}});
    EXPECT_TRUE(sheet->IsSelfActive());
}

TEST_F(RoomsTest, TheListShowsHowFarTheNewHostIs)
{
    RoomRules rules;
    rules.HostPing = 900;
    auto& host = MakeFriendsRoom(rules.Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    host.LeaveRoom();
    EXPECT_TRUE(Until([] { return RoomClient::Main().IsMaster(); }));
    Frames(2);
    EXPECT_LT(RoomRules::Current().HostPing, 900);
}

TEST_F(RoomsTest, NobodyIsAskedWhetherToLeaveARoomThatHasSentHimAway)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    ViewManager::HandleEscape();
    EXPECT_TRUE(Dialog::HasActiveDialog());
    EXPECT_TRUE(Until([&] { return host.KickPlayer(RoomClient::Main().LocalPlayer().Number); }));
    EXPECT_TRUE(Until([] { return Screen() == "ServerListView" || Dialog::Instance().m_Alert.IsActive; }));
    TakeAlertText();
    EXPECT_EQ(Screen(), "ServerListView");
    EXPECT_FALSE(Dialog::HasActiveDialog());
}

TEST_F(RoomsTest, FromTheListOfRoomsNoWayLeadsIntoAMatchThatNobodyHasChosen)
{
    MakeRoom("Cellar");
    GlobalData::GameMode = GameMode::WaveDefense;    // as after a match of a mode that chooses the weapons itself
    PressNamed("LeaveButton");
    ASSERT_EQ(Screen(), "ServerListView");
    View::ShopView::Open();
    View::ViewManager::Find<View::ShopView>().m_EquipmentOffer.OfferButton->Click();
    ASSERT_EQ(Screen(), "EquipmentView");
    const auto& equipment = ViewManager::Find<View::EquipmentView>();
    EXPECT_FALSE(equipment.m_NextButton->Object().IsSelfActive());
    EXPECT_FALSE(equipment.m_WeaponCovers.front()->IsSelfActive());
}

TEST_F(RoomsTest, WhoLosesTheLineWhileHeShopsFindsNoWayIntoAMatchEither)
{
    MakeRoom("Cellar");
    PressNamed("EquipmentButton");
    View::ShopView::Open();
    RoomClient::Main().Disconnect();
    EXPECT_TRUE(Until([] { return Dialog::HasActiveDialog(); }));
    TakeAlertText();
    ViewManager::HandleEscape();
    ASSERT_EQ(Screen(), "EquipmentView");
    EXPECT_FALSE(ViewManager::Find<View::EquipmentView>().m_NextButton->Object().IsSelfActive());
}

TEST_F(RoomsTest, WhoStillFightsIsNotReadyForTheNextMatch)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    const int guest = RoomClient::Main().LocalPlayer().Number;
    const auto isReady = [&] {
        const auto* player = host.FindPlayer(guest);
        return player && ReadProperty<bool>(player->Properties, "Ready");
    };
    PressNamed("LobbyPlayButton");
    EXPECT_TRUE(Until(isReady));
    host.SendEvent(SyncGameCode, {ToValue(GameMode::Bodycount), ToValue(Difficulty::Easy)}, To::Others);
    host.SendEvent(LoadSceneCode, {GlobalData::GetSceneNameByGameMode(GameMode::Bodycount)}, To::Others);
    EXPECT_TRUE(Until([] { return Scenes::ActiveName() == "Loading"; }));
    for (int i = 0; i < 60 && isReady(); ++i)
        Pass();
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
    EXPECT_FALSE(isReady());    // a slow machine may be loading while the others play
    EXPECT_TRUE(Until([] { return InGameManager::HasBegun(); }));
    for (int i = 0; i < 100; ++i)
        Pass();
    EXPECT_FALSE(isReady());
}

TEST_F(RoomsTest, WhatASlowFriendStillCallsInTheBattleIsNoLineOfTheLobby)
{
    auto& host = MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    const auto& lines = *ViewManager::Find<View::ServerLobbyView>().m_Chat->m_ChatMessageContainer;
    const auto before = lines.Children().size();
    host.SendEvent(ChatCode, {ToValue(Chat::MessageType::Quick), std::string("52")}, To::Others);    // "Thanks"
    host.SendEvent(ChatCode, {ToValue(Chat::MessageType::User), std::string("Well done")}, To::Others);
    EXPECT_TRUE(Until([&] { return lines.Children().size() > before; }));
    EXPECT_EQ(lines.Children().back()->Get<Label>()->Text(), "<color=#FFF100>Host</color>: Well done");
    EXPECT_EQ(lines.Children().size(), before + 1);
}

TEST_F(RoomsTest, NoMatchBeginsWhileSomebodyShopsOrChoosesWeapons)
{
    MakeFriendsRoom(RoomRules().Write());
    EXPECT_EQ(TryJoinRoom(), "");
    ASSERT_TRUE(IsInLobby());
    PressNamed("LobbyPlayButton");
    EXPECT_TRUE(MultiplayerManager::ReadyToPlay);
    View::ShopView::Open();    // an ad there would cover the battle and pay nothing
    EXPECT_FALSE(MultiplayerManager::ReadyToPlay);
    ViewManager::Find<View::ShopView>().m_EquipmentOffer.OfferButton->Click();
    ASSERT_EQ(Screen(), "EquipmentView");
    EXPECT_FALSE(MultiplayerManager::ReadyToPlay);
    EXPECT_TRUE(MultiplayerManager::IsChangingEquipment);
    while (Screen() != "ServerLobbyView")
        ViewManager::HandleEscape();
    EXPECT_FALSE(MultiplayerManager::IsChangingEquipment);
    EXPECT_EQ(Scenes::FindNamed<Button>("LobbyPlayButton")->Caption()->Text(), Texts().Ready);
}
