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
constexpr size_t KeptLines = 20;     // of what was written before a match
constexpr float CountSeconds = 1;    // until the others hear how many came and went

const auto& Texts() { return LanguageManager::Data().ServerLobbyView; }
const auto& Messages() { return LanguageManager::Data().Multiplayer.Message; }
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
        m_Chat->m_ChatMessageInputField->Focus();
    });
    m_ControlPanel->Initialize(*this);
    m_UserProfilePanel->Initialize();
    m_ColorPicker->Initialize();
    m_ColorPicker->OnClosed().Add(this, MultiplayerManager::UpdatePlayerCustomProperties);
    for (const auto& slot : m_PlayerSlots) {
        slot->Initialize();
        slot->m_OpenColorPickerButton->OnClick().Add(this, [this, slot] { ToggleColorPicker(*slot); });
        slot->OnProfile().Add(this, [this](int number) {
            if (const auto player = RoomClient::Main().FindPlayer(number))
                m_UserProfilePanel->Open(*player);
        });
    }

    auto& room = RoomClient::Main().On;
    Hear(room.PlayerEntered, &ServerLobbyView::HandlePlayerEntered);
    Hear(room.PlayerLeft, &ServerLobbyView::HandlePlayerLeft);
    Hear(room.RoomPropertiesChanged, &ServerLobbyView::HandleRoomProperties);
    Hear(room.PlayerPropertiesChanged, &ServerLobbyView::HandlePlayerProperties);
    Hear(room.MasterChanged, &ServerLobbyView::HandleMasterChanged);
    Hear(room.LeftRoom, &ServerLobbyView::HandleLeftRoom);
    Hear(room.Disconnected, &ServerLobbyView::HandleDisconnected);
    Hear(MultiplayerManager::OnMessageReceived(), &ServerLobbyView::HandleMessageReceive);
}

void ServerLobbyView::OnLanguageChanged(const LanguageScheme&)
{
    UpdatePlayButton();
    if (MultiplayerManager::IsMultiplayer())
        UpdateServerInfo();
}

void ServerLobbyView::OnShow()
{
    if (m_KeepConnect) {    // back from his equipment
        MultiplayerManager::IsChangingEquipment = false;
        MultiplayerManager::UpdatePlayerCustomProperties();
        UpdatePlayButton();
    } else if (MultiplayerManager::IsMultiplayer()) {
        SetUp();
    } else {
        Refuse(Messages().InvalidServer);
        SwitchToServerListView();
    }
}

void ServerLobbyView::SetUp()
{
    auto& client = RoomClient::Main();
    m_Listens = m_KeepConnect = true;
    m_ControlPanel->Close();
    m_UserProfilePanel->Close();
    m_ColorPicker->Hide();
    UpdateServerInfo();
    for (const auto& slot : m_PlayerSlots)
        slot->Clear();
    for (const RoomPlayer& player : client.Players())
        UpdatePlayer(player);
    Utils::RemoveAllChildren(*m_Chat->m_ChatMessageContainer);
    m_Chat->m_ChatMessageInputField->SetValue("");
    if (!MultiplayerManager::GameOver || s_Talk.Room != client.RoomName())
        s_Talk = {client.RoomName(), {}};
    for (const auto& [name, text] : s_Talk.Lines)
        m_Chat->CreateChatMessage(name, text);
    m_Chat->CreateSystemChatMessage(FormatText(Messages().PlayerEntered, NameOf(client.LocalPlayer())));
    const auto message = RoomRules::Current().MessageOfTheDay;
    m_Chat->CreateSystemChatMessage(
        FormatText("{0}: {1}", LanguageManager::Data().Multiplayer.MOTD, message.empty() ? Texts().DefaultMOTD : message));

    MultiplayerManager::IsChangingEquipment = false;
    MultiplayerManager::GameOver = false;
    MultiplayerManager::ResetMultiplayerInGameFeatures();
    GlobalData::GameMode = GameMode::Bodycount;
    m_ServerOptionsButton->Object().SetActive(client.IsMaster());
    if (client.IsMaster()) {
        PublishPlayerCount();
        BecomeHost();
    } else {
        MultiplayerManager::UpdatePlayerCustomProperties();
        if (const auto host = client.FindPlayer(client.MasterNumber()))
            WarnOfPing(*host, true);
    }
    UpdatePlayButton();
}

void ServerLobbyView::OnHide()
{
    if (m_KeepConnect)
        return;
    m_Listens = false;
    RoomClient::Main().LeaveRoom();
}

void ServerLobbyView::OnEscaped()
{
    if (!m_ControlPanel->IsOpen() && !m_UserProfilePanel->IsOpen() && !m_ColorPicker->IsShown()) {
        if (const auto& message = m_Chat->m_ChatMessageInputField; !message->Value().empty())
            message->SetValue("");    // he changed his mind about that, not about the room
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
    AudioManager::PlayErrorSound();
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

// What is seen of the room.

void ServerLobbyView::UpdateServerInfo() const
{
    const auto rules = RoomRules::Current();
    const auto& texts = LanguageManager::Data();
    m_ServerNameText->SetText(rules.Title(RoomClient::Main().RoomName()));
    const auto picture = "icons/modes/" + DrawingName(EnumName(rules.GameMode));
    m_GameModeImage->SetPicture(Drawing::Exists(picture) ? Drawing(picture) : Drawing());
    m_GameModeText->SetText(LanguageManager::GetGameModeName(rules.GameMode));
    m_DifficultyText->SetText(FormatText("{0}: <color=#{1}>{2}</color>", texts.Multiplayer.Difficulty,
                                         SceneLoader::GetDifficultyTextColor(rules.Difficulty),
                                         LanguageManager::GetDifficultyName(rules.Difficulty)));
    m_MaxPlayersText->SetText(FormatText("{0}: {1}", texts.Multiplayer.MaxPlayers, rules.MaxPlayers));
    m_PrivateText->SetText(FormatText("{0}: {1}", texts.Multiplayer.Private, rules.IsPrivate ? texts.common.Yes : texts.common.No));
}

/// Once for all who come and go meanwhile.
void ServerLobbyView::PublishPlayerCount()
{
    if (std::exchange(m_WillPublishCount, true))
        return;
    CallLater(CountSeconds, [this] {
        m_WillPublishCount = false;
        auto& client = RoomClient::Main();
        if (client.IsMaster())
            client.SetRoomProperties({{"Players", static_cast<uint8_t>(client.PlayerCount())}});
    });
}

/// A smaller room has fewer places than the page.
void ServerLobbyView::OfferPlaces() const
{
    int places = RoomRules::Current().MaxPlayers - RoomClient::Main().PlayerCount();
    for (const auto& slot : m_PlayerSlots) {
        if (slot->Player() == 0)
            slot->OfferPlace(places-- > 0);
    }
}

Ref<PlayerSlot> ServerLobbyView::SlotOf(int player) const
{
    const auto found = std::ranges::find_if(m_PlayerSlots, [&](const auto& slot) { return slot->Player() == player; });
    return found == m_PlayerSlots.end() ? nullptr : *found;
}

void ServerLobbyView::UpdatePlayer(const RoomPlayer& player)
{
    auto slot = SlotOf(player.Number);
    if (!slot)
        slot = SlotOf(0);
    if (!slot)
        throw Error("No More Empty Slots.");
    slot->Show(player);
    OfferPlaces();
    if (player.Number == RoomClient::Main().LocalPlayer().Number)
        m_ColorPicker->m_PreviewCharacter = slot->m_PreviewCharacter;
}

void ServerLobbyView::ToggleColorPicker(PlayerSlot& slot) const
{
    const bool isLeft = &slot == m_PlayerSlots[0] || &slot == m_PlayerSlots[1];
    m_ColorPicker->m_Container->Get<Area>()->SetSpot(isLeft ? m_BesideLeftSoldiers : m_BesideRightSoldiers);
    m_ColorPicker->m_PreviewCharacter = slot.m_PreviewCharacter;
    m_ColorPicker->Toggle();
}

void ServerLobbyView::WarnOfPing(const RoomPlayer& player, bool isHost) const
{
    const int ping = Multiplayer::ReadPing(player.Properties);
    const int high = isHost ? 150 : 100, veryHigh = isHost ? 200 : 150;    // ms
    const float seconds = isHost ? 5 : 10;
    if (ping >= veryHigh)
        Toast::Show(isHost ? Texts().WarningHostVeryHighPing : Texts().WarningPuppetVeryHighPing, seconds, true);
    else if (ping >= high)
        Toast::Show(isHost ? Texts().WarningHostHighPing : Texts().WarningPuppetHighPing, seconds, true);
}

void ServerLobbyView::SendChatMessage() const
{
    const auto message = m_Chat->m_ChatMessageInputField->Value();
    if (message.empty())
        return;
    MultiplayerManager::SendChatMessage(Multiplayer::Chat::MessageType::User, message);
    m_Chat->m_ChatMessageInputField->SetValue("");
}

// Into the match.

void ServerLobbyView::UpdatePlayButton() const
{
    const bool isReady = MultiplayerManager::ReadyToPlay;
    m_PlayButton->Caption()->SetText(RoomClient::Main().IsMaster() ? Texts().Play : isReady ? Texts().Unready : Texts().Ready);
}

void ServerLobbyView::BecomeHost() const
{
    auto& client = RoomClient::Main();
    client.ChangeRoom({.IsOpen = true, .IsVisible = true, .Properties = {{"Ping", client.Ping()}}});    // the last match had closed it
    MultiplayerManager::ReadyToPlay = true;
    MultiplayerManager::UpdatePlayerCustomProperties();
    m_ServerOptionsButton->Object().SetActive(true);
}

bool ServerLobbyView::IsAllPlayersReady()
{
    const auto& client = RoomClient::Main();
    const auto players = client.Players();
    return std::ranges::all_of(players, [&](const RoomPlayer& player) {
        return player.Number == client.LocalPlayer().Number || ReadProperty<bool>(player.Properties, "Ready");
    });
}

void ServerLobbyView::PlayGame()
{
    const auto& client = RoomClient::Main();
    if (!client.IsInRoom())
        return;
    const auto rules = RoomRules::Current();
    if (!client.IsMaster())
        ToggleReady(rules);
    else if (client.PlayerCount() < 2)
        Refuse(Texts().NeedMorePlayers);
    else if (!IsAllPlayersReady())
        Refuse(Texts().NeedAllReady);
    else if (client.Room().IsOpen)    // else he has pressed twice, and it begins already
        StartMatch(rules);
}

void ServerLobbyView::ToggleReady(const RoomRules& rules) const
{
    auto& isReady = MultiplayerManager::ReadyToPlay;
    if (!isReady && rules.HasLevelLimit && PlayerDataManager::ActivePerk().level < rules.LevelLimit) {
        Refuse(FormatText(Texts().CannotReadyWithLimitedPerkLevel, rules.LevelLimit));
        return;
    }
    isReady = !isReady;
    MultiplayerManager::UpdatePlayerCustomProperties();
    AudioManager::PlayClickSound();
    UpdatePlayButton();
}

void ServerLobbyView::StartMatch(const RoomRules& rules) const
{
    auto& client = RoomClient::Main();
    client.ChangeRoom({.IsOpen = false});
    GlobalData::GameMode = rules.GameMode;
    GlobalData::Difficulty = rules.Difficulty;
    GlobalData::GameLength = GameLength::Standard;
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
    int place = 0;
    for (const RoomPlayer& player : client.Players())
        MultiplayerManager::SetPlayerID(player.Number, place++);
    MultiplayerManager::SyncGame(rules.GameMode, rules.Difficulty);
    MultiplayerManager::LoadScene(GlobalData::GetSceneNameByGameMode(rules.GameMode));
}

// What happens in the room.

void ServerLobbyView::HandlePlayerEntered(const RoomPlayer& player)
{
    PublishPlayerCount();
    UpdatePlayer(player);
    m_Chat->CreateSystemChatMessage(FormatText(Messages().PlayerEntered, NameOf(player)));
    m_ControlPanel->HandlePlayers();
    WarnOfPing(player, false);
}

/// He is still listed while he leaves.
void ServerLobbyView::HandlePlayerLeft(const RoomPlayer& player)
{
    if (const auto slot = SlotOf(player.Number))
        slot->Clear();
    m_Chat->CreateSystemChatMessage(FormatText(Messages().PlayerLeft, NameOf(player)));
    PublishPlayerCount();
    CallLater(0, [this] {
        if (!RoomClient::Main().IsInRoom())
            return;
        for (const RoomPlayer& other : RoomClient::Main().Players())    // his name or colour may have fallen to one of them
            UpdatePlayer(other);
        m_ControlPanel->HandlePlayers();
    });
}

void ServerLobbyView::HandleRoomProperties(const PropertyTable&)
{
    UpdateServerInfo();
    OfferPlaces();
}

void ServerLobbyView::HandlePlayerProperties(const RoomPlayer& player, const PropertyTable& changed)
{
    const auto slot = SlotOf(player.Number);
    if (slot && changed.size() == 1 && changed.contains("Ping"))
        slot->ShowPing(player);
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

void ServerLobbyView::HandleLeftRoom()
{
    AudioManager::PlayErrorSound();
    Dialog::Alert({.message = Messages().ServerLostConnection, .OnClose = AudioManager::PlayClickSound});
    SwitchToServerListView();
}

void ServerLobbyView::HandleDisconnected(const std::string& cause)
{
    m_KeepConnect = false;
    GlobalData::GameMode = GameMode::None;    // he may be choosing weapons: no match follows
    const auto* kickMessage = MultiplayerManager::FindKickMessage(cause);
    const auto message = kickMessage ? *kickMessage : FormatText("{0} ({1})", Messages().Disconnected, cause);
    Dialog::Alert({.message = message, .OnClose = [this] {
                       if (ViewManager::CurrentView() == this)    // or he would stay where he picks a mode
                           SwitchToServerListView();
                   }});
}

void ServerLobbyView::HandleMessageReceive(Multiplayer::Chat::MessageType kind, int sender, const std::string& message)
{
    if (kind == Multiplayer::Chat::MessageType::Quick)
        return;    // a number, from who still fights
    const auto player = RoomClient::Main().FindPlayer(sender);
    if (!player)
        return;
    m_Chat->CreateChatMessage(NameOf(*player), message);
    s_Talk.Lines.emplace_back(NameOf(*player), message);
    if (s_Talk.Lines.size() > KeptLines)
        s_Talk.Lines.pop_front();
}
}
