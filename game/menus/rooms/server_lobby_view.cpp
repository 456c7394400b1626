#include "game/menus/rooms/server_lobby_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/room/room_client.h"
#include "game/battle/display_chat.h"
#include "game/equipment/item_drawings.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/frame/toast.h"
#include "game/frame/utils.h"
#include "game/kinds/modes.h"
#include "game/menus/color_picker.h"
#include "game/menus/rooms/player_slot.h"
#include "game/menus/rooms/room_control_panel.h"
#include "game/menus/rooms/server_list_view.h"
#include "game/menus/rooms/user_profile_panel.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/names.h"
#include "game/online/properties.h"
#include "game/online/room_rules.h"
#include "game/progression/equipment_view.h"

namespace Korvane::View {
using Multiplayer::MultiplayerManager;
using Multiplayer::NameOf;
using Multiplayer::ReadProperty;
using Multiplayer::RoomRules;

namespace {
constexpr size_t MaxChatHistory = 20;    // lines
constexpr float PlayerCountDelay = 1;    // seconds

const auto& Texts() { return LanguageManager::Data().ServerLobbyView; }
const auto& Messages() { return LanguageManager::Data().Multiplayer.Message; }

using LobbyTexts = decltype(LanguageScheme::ServerLobbyView);

/// From which ping a warning is shown, for how long, and with which text.
struct PingWarning {
    int HighPing, VeryHighPing;    // ms
    float ToastSeconds;
    std::string LobbyTexts::* HighText;
    std::string LobbyTexts::* VeryHighText;
};
constexpr PingWarning WarningAboutHost{.HighPing = 150,
                                       .VeryHighPing = 200,
                                       .ToastSeconds = 5,
                                       .HighText = &LobbyTexts::WarningHostHighPing,
                                       .VeryHighText = &LobbyTexts::WarningHostVeryHighPing};
constexpr PingWarning WarningAboutGuest{.HighPing = 100,
                                        .VeryHighPing = 150,
                                        .ToastSeconds = 10,
                                        .HighText = &LobbyTexts::WarningPuppetHighPing,
                                        .VeryHighText = &LobbyTexts::WarningPuppetVeryHighPing};

/// Shows a warning to the local player if the ping of `player` is high. `warning` contains the limits and the texts.
void WarnOfPing(const RoomPlayer& player, const PingWarning& warning)
{
    constexpr bool IsClosable = true;
    const int ping = Multiplayer::ReadPing(player.Properties);
    if (ping >= warning.VeryHighPing)
        Toast::Show(Texts().*(warning.VeryHighText), warning.ToastSeconds, IsClosable);
    else if (ping >= warning.HighPing)
        Toast::Show(Texts().*(warning.HighText), warning.ToastSeconds, IsClosable);
}
}

void ServerLobbyView::OnInitialized()
{
    m_PlayButton->OnClick().Add(this, &ServerLobbyView::PlayGame);
    m_EquipmentButton->OnClick().Add(this, [] {
        AudioManager::PlayClickSound();
        ViewManager::SwitchTo<EquipmentView>();
    });
    m_ExitButton->OnClick().Add(this, &ServerLobbyView::SwitchToServerListView);
    m_ServerOptionsButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        m_ControlPanel->Open();
    });
    m_Chat->m_SendChatMessageButton->OnClick().Add(this, &ServerLobbyView::SendChatMessage);
    m_Chat->m_ChatMessageInputField->OnSubmit().Add(this, [this](const std::string&) {
        SendChatMessage();
        m_Chat->m_ChatMessageInputField->Focus();    // so that the player can type the next message
    });
    m_ControlPanel->Initialize(*this);
    m_UserProfilePanel->Initialize();
    m_ColorPicker->Initialize();
    m_ColorPicker->OnColorChosen().Add(this, PublishPlayerProperties);    // sends the color
    for (const auto& slot : m_PlayerSlots) {
        slot->Initialize();
        slot->m_OpenColorPickerButton->OnClick().Add(this, [this, slot] { ToggleColorPicker(*slot); });
        slot->OnProfileClicked().Add(this, [this](int number) {
            if (const auto player = RoomClient::Main().FindPlayer(number))
                m_UserProfilePanel->Open(*player);
        });
    }

    // `Subscribe` adds handlers that are skipped while `m_HandlesRoomEvents` is false.
    auto& roomEvents = RoomClient::Main().On;
    Subscribe(roomEvents.PlayerEntered, &ServerLobbyView::HandlePlayerEntered);
    Subscribe(roomEvents.PlayerLeft, &ServerLobbyView::HandlePlayerLeft);
    Subscribe(roomEvents.RoomPropertiesChanged, &ServerLobbyView::HandleRoomProperties);
    Subscribe(roomEvents.PlayerPropertiesChanged, &ServerLobbyView::HandlePlayerProperties);
    Subscribe(roomEvents.MasterChanged, &ServerLobbyView::HandleMasterChanged);
    Subscribe(roomEvents.LeftRoom, &ServerLobbyView::HandleLeftRoom);
    Subscribe(roomEvents.Disconnected, &ServerLobbyView::HandleDisconnected);
    Subscribe(MultiplayerManager::OnMessageReceived(), &ServerLobbyView::HandleMessageReceive);
}

void ServerLobbyView::OnLanguageChanged(const LanguageScheme&)
{
    UpdatePlayButton();
    if (MultiplayerManager::IsMultiplayer())
        UpdateServerInfo();
}

/// Shows the room that the player has joined, or shows it again after the equipment screen. Without a room, returns to the list of rooms.
void ServerLobbyView::OnShow()
{
    const bool hasStayedInRoom = m_KeepConnect;
    if (hasStayedInRoom) {    // the player comes back from the equipment screen
        MultiplayerManager::IsChangingEquipment = false;
        PublishPlayerProperties();
        UpdatePlayButton();
    } else if (MultiplayerManager::IsMultiplayer()) {
        SetUpForRoom();
    } else {
        ShowError(Messages().InvalidServer);
        SwitchToServerListView();
    }
}

/// Called when the player has joined a room or comes back from a match.
void ServerLobbyView::SetUpForRoom()
{
    auto& client = RoomClient::Main();
    m_HandlesRoomEvents = true;
    m_KeepConnect = true;    // the player stays in the room while the equipment screen is open
    m_ControlPanel->Close();
    m_UserProfilePanel->Close();
    m_ColorPicker->Hide();
    UpdateServerInfo();
    for (const auto& slot : m_PlayerSlots)
        slot->Clear();
    for (const RoomPlayer& player : client.Players())
        UpdatePlayer(player);
    const bool isBackFromMatch = MultiplayerManager::GameOver;    // true from the end of a match until it is reset here
    ResetChat(isBackFromMatch);                                   // after a match, the messages from before it are shown again
    MultiplayerManager::IsChangingEquipment = false;
    MultiplayerManager::GameOver = false;
    MultiplayerManager::ResetMultiplayerInGameFeatures();    // forgets which players had loaded the last battle
    GlobalData::GameMode = GameMode::Bodycount;              // until the match starts: a mode that blocks no slots on the equipment screen
    m_ServerOptionsButton->Object().SetActive(client.IsMaster());
    if (client.IsMaster()) {
        PublishPlayerCountAfterDelay();
        BecomeHost();
    } else {
        PublishPlayerProperties();
        if (const auto host = client.FindPlayer(client.MasterNumber()))
            WarnOfPing(*host, WarningAboutHost);
    }
    UpdatePlayButton();
}

/// Clears the chat, then shows that the local player has entered, and the message of the day. After a match, the last messages from before
/// the match come first.
void ServerLobbyView::ResetChat(bool isBackFromMatch) const
{
    Utils::RemoveAllChildren(*m_Chat->m_ChatMessageContainer);
    m_Chat->m_ChatMessageInputField->SetValue("");
    const std::string room = RoomClient::Main().RoomName();
    const bool isSameRoom = s_ChatHistory.Room == room;
    if (!isBackFromMatch || !isSameRoom)
        s_ChatHistory = {room, {}};    // forgets the old messages
    for (const auto& [sender, text] : s_ChatHistory.Lines)
        m_Chat->CreateChatMessage(sender, text);
    m_Chat->CreateSystemChatMessage(FormatText(Messages().PlayerEntered, NameOf(RoomClient::Main().LocalPlayer())));
    const auto hostMessage = RoomRules::Current().MessageOfTheDay;    // empty if the host has written none
    m_Chat->CreateSystemChatMessage(
        FormatText("{0}: {1}", LanguageManager::Data().Multiplayer.MOTD, hostMessage.empty() ? Texts().DefaultMOTD : hostMessage));
}

void ServerLobbyView::OnHide()
{
    if (m_KeepConnect)    // the player stays in the room
        return;
    m_HandlesRoomEvents = false;
    RoomClient::Main().LeaveRoom();
}

/// Handles the back key: closes the open panel. If none is open, discards the typed chat message or, without one, asks whether to leave.
void ServerLobbyView::OnEscaped()
{
    const bool hasOpenPanel = m_ControlPanel->IsOpen() || m_UserProfilePanel->IsOpen() || m_ColorPicker->IsShown();
    if (!hasOpenPanel) {
        const auto& chatInput = m_Chat->m_ChatMessageInputField;
        if (!chatInput->Value().empty())
            chatInput->SetValue("");
        else if (!m_CoAskLeave.IsRunning())
            m_CoAskLeave = Start(CoAskLeave());
        return;
    }
    AudioManager::PlayCancelSound();
    if (m_ControlPanel->IsOpen())
        m_ControlPanel->Close();
    else if (m_UserProfilePanel->IsOpen())
        m_UserProfilePanel->Close();
    else
        m_ColorPicker->Hide();
}

Routine ServerLobbyView::CoAskLeave()
{
    AudioManager::PlayWarningSound();
    if (co_await Dialog::Confirm({Texts().AskLeaveServer, Texts().Leave, LanguageManager::Data().common.Cancel}))
        SwitchToServerListView();
    else
        AudioManager::PlayCancelSound();
}

void ServerLobbyView::SwitchToServerListView()
{
    m_KeepConnect = false;
    AudioManager::PlayCancelSound();
    ViewManager::SwitchTo<ServerListView>();
}

// Showing the room and its players.

void ServerLobbyView::UpdateServerInfo() const
{
    const auto rules = RoomRules::Current();
    const auto& texts = LanguageManager::Data();
    m_ServerNameText->SetText(rules.Title(RoomClient::Main().RoomName()));
    const auto picture = "icons/modes/" + DrawingName(EnumName(rules.GameMode));
    m_GameModeImage->SetPicture(Drawing::Exists(picture) ? Drawing(picture) : Drawing());    // empty for a mode without a picture
    m_GameModeText->SetText(LanguageManager::GetGameModeName(rules.GameMode));
    m_DifficultyText->SetText(FormatText("{0}: <color=#{1}>{2}</color>", texts.Multiplayer.Difficulty,
                                         SceneLoader::GetDifficultyTextColor(rules.Difficulty),
                                         LanguageManager::GetDifficultyName(rules.Difficulty)));
    m_MaxPlayersText->SetText(FormatText("{0}: {1}", texts.Multiplayer.MaxPlayers, rules.MaxPlayers));
    m_PrivateText->SetText(FormatText("{0}: {1}", texts.Multiplayer.Private, rules.IsPrivate ? texts.common.Yes : texts.common.No));
}

/// If this machine is the host, publishes the number of players after `PlayerCountDelay`, so that several changes need only one message.
void ServerLobbyView::PublishPlayerCountAfterDelay()
{
    if (m_IsPlayerCountPending)
        return;
    m_IsPlayerCountPending = true;
    CallLater(PlayerCountDelay, [this] {
        m_IsPlayerCountPending = false;
        auto& client = RoomClient::Main();
        if (client.IsMaster())    // checked only now, because the host may have changed during the delay
            client.SetRoomProperties({{"Players", static_cast<uint8_t>(client.PlayerCount())}});
    });
}

/// Shows which of the empty slots can still be taken. A room may allow fewer players than there are slots.
void ServerLobbyView::UpdateEmptySlots() const
{
    int freePlaces = RoomRules::Current().MaxPlayers - RoomClient::Main().PlayerCount();
    for (const auto& slot : m_PlayerSlots) {
        if (slot->Player() != PlayerSlot::NoPlayer)
            continue;
        slot->SetAvailable(freePlaces > 0);
        --freePlaces;
    }
}

/// Returns the slot of the player with this number, or null. `PlayerSlot::NoPlayer` finds an empty slot.
Ref<PlayerSlot> ServerLobbyView::FindSlot(int player) const
{
    const auto found = std::ranges::find_if(m_PlayerSlots, [&](const auto& slot) { return slot->Player() == player; });
    return found == m_PlayerSlots.end() ? nullptr : *found;
}

/// Shows the player's current state in the slot that the player has already. A new player gets the first empty slot.
void ServerLobbyView::UpdatePlayer(const RoomPlayer& player)
{
    auto slot = FindSlot(player.Number);
    if (!slot)
        slot = FindSlot(PlayerSlot::NoPlayer);
    if (!slot)
        throw Error("No More Empty Slots.");
    slot->Show(player);
    UpdateEmptySlots();
    if (player.Number == RoomClient::Main().LocalPlayer().Number)
        m_ColorPicker->m_PreviewCharacter = slot->m_PreviewCharacter;    // the soldier that a click on a color changes
}

void ServerLobbyView::ToggleColorPicker(PlayerSlot& slot) const
{
    const bool isLeft = &slot == m_PlayerSlots[0] || &slot == m_PlayerSlots[1];
    m_ColorPicker->m_Container->Get<Area>()->SetPlacement(isLeft ? m_BesideLeftSoldiers : m_BesideRightSoldiers);
    m_ColorPicker->m_PreviewCharacter = slot.m_PreviewCharacter;
    m_ColorPicker->Toggle();
}

void ServerLobbyView::SendChatMessage() const
{
    const auto message = m_Chat->m_ChatMessageInputField->Value();
    if (message.empty())
        return;
    MultiplayerManager::SendChatMessage(Multiplayer::Chat::MessageType::User, message);
    m_Chat->m_ChatMessageInputField->SetValue("");
}

// Starting the match.

void ServerLobbyView::UpdatePlayButton() const
{
    const auto caption = m_PlayButton->Caption();
    if (RoomClient::Main().IsMaster())
        caption->SetText(Texts().Play);
    else
        caption->SetText(MultiplayerManager::ReadyToPlay ? Texts().Unready : Texts().Ready);
}

/// Called when this machine is the host of the room or becomes it. Opens the room, which is closed during a match.
void ServerLobbyView::BecomeHost() const
{
    auto& client = RoomClient::Main();
    client.ChangeRoom({.IsOpen = true, .IsVisible = true, .Properties = {{"Ping", client.Ping()}}});
    MultiplayerManager::ReadyToPlay = true;    // the host starts the match and has no "Ready" button
    PublishPlayerProperties();
    m_ServerOptionsButton->Object().SetActive(true);
}

/// Whether all players except the host are ready.
bool ServerLobbyView::IsAllPlayersReady()
{
    const auto& client = RoomClient::Main();
    const auto players = client.Players();
    return std::ranges::all_of(players, [&](const RoomPlayer& player) {
        const bool isHost = player.Number == client.MasterNumber();
        return isHost || ReadProperty<bool>(player.Properties, "Ready");
    });
}

/// Called when the play button is pressed. For the host, the button starts the match. For the other players, it is the "Ready" button.
void ServerLobbyView::PlayGame()
{
    const auto& client = RoomClient::Main();
    if (!client.IsInRoom())
        return;
    const auto rules = RoomRules::Current();
    if (!client.IsMaster())
        ToggleReady(rules);
    else if (client.PlayerCount() < 2)
        ShowError(Texts().NeedMorePlayers);
    else if (!IsAllPlayersReady())
        ShowError(Texts().NeedAllReady);
    else if (client.Room().IsOpen)    // false after a first click, while the match is starting
        StartMatch(rules);
}

/// Marks the local player as ready, or as no longer ready. Refuses if the level of the player's perk is too low for this room.
void ServerLobbyView::ToggleReady(const RoomRules& rules) const
{
    auto& isReady = MultiplayerManager::ReadyToPlay;
    const bool isLevelTooLow = rules.HasLevelLimit && PlayerDataManager::ActivePerk().level < rules.LevelLimit;
    if (!isReady && isLevelTooLow) {
        ShowError(FormatText(Texts().CannotReadyWithLimitedPerkLevel, rules.LevelLimit));
        return;
    }
    isReady = !isReady;
    PublishPlayerProperties();    // sends `ReadyToPlay`
    AudioManager::PlayClickSound();
    UpdatePlayButton();
}

/// Starts the match on the machines of all players. Only the host calls it.
void ServerLobbyView::StartMatch(const RoomRules& rules) const
{
    auto& client = RoomClient::Main();
    client.ChangeRoom({.IsOpen = false});    // nobody can join during the match
    GlobalData::GameMode = rules.GameMode;
    GlobalData::Difficulty = rules.Difficulty;
    // The length and the spawn speed can be chosen only in single play.
    GlobalData::GameLength = GameLength::Standard;
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
    int playerID = 0;    // each player gets a different number, which selects the spawn point
    for (const RoomPlayer& player : client.Players()) {
        MultiplayerManager::SetPlayerID(player.Number, playerID);
        ++playerID;
    }
    MultiplayerManager::SyncGame(rules.GameMode, rules.Difficulty);    // sets the same four values on the other machines
    MultiplayerManager::LoadScene(GlobalData::GetSceneNameByGameMode(rules.GameMode));
}

// Events of the room.

void ServerLobbyView::HandlePlayerEntered(const RoomPlayer& player)
{
    PublishPlayerCountAfterDelay();
    UpdatePlayer(player);
    m_Chat->CreateSystemChatMessage(FormatText(Messages().PlayerEntered, NameOf(player)));
    m_ControlPanel->HandlePlayersChanged();
    WarnOfPing(player, WarningAboutGuest);
}

/// Empties the player's slot. Then updates the other slots, since displayed names and colors depend on which players are in the room.
void ServerLobbyView::HandlePlayerLeft(const RoomPlayer& player)
{
    if (const auto slot = FindSlot(player.Number))
        slot->Clear();
    m_Chat->CreateSystemChatMessage(FormatText(Messages().PlayerLeft, NameOf(player)));
    PublishPlayerCountAfterDelay();
    constexpr float UntilNextFrame = 0;    // until then, `Players` still contains the player who has left
    CallLater(UntilNextFrame, [this] {
        if (!RoomClient::Main().IsInRoom())
            return;
        for (const RoomPlayer& other : RoomClient::Main().Players())
            UpdatePlayer(other);
        m_ControlPanel->HandlePlayersChanged();
    });
}

void ServerLobbyView::HandleRoomProperties(const PropertyTable&)
{
    UpdateServerInfo();
    UpdateEmptySlots();
}

void ServerLobbyView::HandlePlayerProperties(const RoomPlayer& player, const PropertyTable& changed)
{
    const auto slot = FindSlot(player.Number);
    const bool hasOnlyPingChanged = changed.size() == 1 && changed.contains("Ping");
    if (slot && hasOnlyPingChanged)
        slot->ShowPing(player);    // cheaper than updating the whole slot
    else
        UpdatePlayer(player);
}

void ServerLobbyView::HandleMasterChanged(const RoomPlayer& player)
{
    UpdateServerInfo();
    UpdatePlayer(player);
    if (RoomClient::Main().IsMaster())
        BecomeHost();
    UpdatePlayButton();
}

/// Called if the player loses the connection to the room. Not called if the player leaves the lobby, because `OnHide` turns off the events
/// first.
void ServerLobbyView::HandleLeftRoom()
{
    AudioManager::PlayErrorSound();
    Dialog::Alert({.message = Messages().ServerLostConnection, .OnClose = AudioManager::PlayClickSound});
    SwitchToServerListView();
}

/// Shows that the player was kicked or banned, or why the connection was lost. Then returns to the list of rooms.
void ServerLobbyView::HandleDisconnected(const std::string& cause)
{
    m_KeepConnect = false;                    // there is no room to stay in
    GlobalData::GameMode = GameMode::None;    // otherwise the equipment screen would offer to start a match

    const auto* kickMessage = MultiplayerManager::FindKickMessage(cause);    // null unless the player was kicked or banned
    const auto message = kickMessage ? *kickMessage : FormatText("{0} ({1})", Messages().Disconnected, cause);
    Dialog::Alert({.message = message, .OnClose = [this] {
                       if (ViewManager::CurrentView() == this)
                           SwitchToServerListView();
                   }});
}

/// Shows a chat message of a player in the room and adds it to the history.
void ServerLobbyView::HandleMessageReceive(Multiplayer::Chat::MessageType kind, int sender, const std::string& message)
{
    if (kind == Multiplayer::Chat::MessageType::Quick)
        return;    // only battles show quick messages
    const auto player = RoomClient::Main().FindPlayer(sender);
    if (!player)
        return;
    m_Chat->CreateChatMessage(NameOf(*player), message);
    s_ChatHistory.Lines.emplace_back(NameOf(*player), message);
    if (s_ChatHistory.Lines.size() > MaxChatHistory)
        s_ChatHistory.Lines.pop_front();
}
}
