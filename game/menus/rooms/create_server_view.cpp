#include "game/menus/rooms/create_server_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/drop_down.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/interface/toggle.h"
#include "engine/room/room_client.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/format.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/rooms/level_limit.h"
#include "game/menus/rooms/match_choice.h"
#include "game/menus/rooms/server_list_view.h"
#include "game/menus/rooms/server_lobby_view.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"

#include <charconv>

namespace Korvane::View {
using Multiplayer::MultiplayerManager;
using Multiplayer::RoomRules;

namespace {
constexpr struct {
    const char* Text;
    int Limit;    // ms
} PingLimits[] = {{"<= 50 (Very Low Ping)", 50}, {"<= 100 (Low Ping)", 100}, {"<= 150 (High Ping)", 150}, {"<= 200 (Very High Ping)", 200}};

const auto& Texts() { return LanguageManager::Data().CreateServerView; }

/// Returns the level in `text`, which contains only digits. If the text is empty or too large for an `int`, returns a level above the
/// maximum.
int ParseLevel(const std::string& text)
{
    int level = 0;
    const bool isValid = std::from_chars(text.data(), text.data() + text.size(), level).ec == std::errc();
    return isValid ? level : GameSettings::MaxPerkLevel + 1;
}

std::string GetCreateErrorMessage(const RoomError& error)
{
    const auto& messages = LanguageManager::Data().Multiplayer.Message;
    if (error.Code == RoomError::TooFast)
        return messages.TooFast;
    if (error.Code == RoomError::NameTaken)
        return messages.FailedToCreateServer;    // needs no code, since the text already proposes another name
    return FormatText("{0} ({1} {2})", messages.FailedToCreateServer, error.Code, error.Text);
}
}

void CreateServerView::OnInitialized()
{
    m_CreateServerButton->OnClick().Add(this, &CreateServerView::ValidateAndSubmit);
    const auto showOnClick = [this](const Ref<Button>& button, Form form) {
        button->OnClick().Add(this, [this, form] {
            AudioManager::PlayClickSound();
            ShowForm(form);
        });
    };
    showOnClick(m_GeneralServerSettingsButton, Form::General);
    showOnClick(m_AdvancedServerSettingsButton, Form::Advanced);
    std::vector<DropDown::Option> limits;
    for (const auto& [text, limit] : PingLimits)
        limits.push_back({text, SpriteManager::GetPingIcon(limit)});
    m_PingLimitDropdown->SetOptions(std::move(limits));
    m_MatchChoice->Initialize(*this);
    auto& roomEvents = RoomClient::Main().On;
    Subscribe(roomEvents.Disconnected, &CreateServerView::HandleDisconnected);
    Subscribe(roomEvents.CreateFailed, &CreateServerView::HandleCreateFailed);
    Subscribe(roomEvents.JoinedRoom, &CreateServerView::HandleJoinedRoom);
}

/// Shows an empty form. The player may come back from a screen of the top bar, for example the options. If the room was created or the
/// connection was lost meanwhile, shows the lobby or the list of rooms instead.
void CreateServerView::OnShow()
{
    const auto& client = RoomClient::Main();
    if (client.IsInRoom()) {
        ViewManager::SwitchTo<ServerLobbyView>();
        return;
    }
    if (!client.IsConnected()) {
        ViewManager::SwitchTo<ServerListView>();    // connects again
        return;
    }
    m_HandlesRoomEvents = true;
    ResetForm();
    m_ServerNameInputField->Placeholder()->SetText(MultiplayerManager::PlayerName);    // the room's name if the player enters none
    m_ErrorText->SetText("");
    m_CreatingServerLoadingScreen.Hide();
    ShowForm(Form::General);
}

void CreateServerView::ResetForm()
{
    for (const auto& field : {m_ServerNameInputField, m_PrivateServerPasswordInputField, m_MOTDInputField, m_LevelLimitInputField})
        field->SetValue("");
    for (const auto& toggle : {m_PrivateServerToggle, m_PingLimitToggle, m_LevelLimitToggle})
        toggle->SetSilently(false);
    m_PingLimitDropdown->SetSilently(0);
    m_MatchChoice->Show(RoomRules());    // the default settings
}

void CreateServerView::ShowForm(Form form) const
{
    const bool isAdvanced = form == Form::Advanced;
    m_TitleText->SetText(isAdvanced ? Texts().AdvancedSettings : Texts().CreateServer);
    m_GeneralServerSettingsForm->SetActive(!isAdvanced);
    m_AdvancedServerSettingsForm->SetActive(isAdvanced);
    // Each form has the button that opens the other one.
    m_GeneralServerSettingsButton->Object().SetActive(isAdvanced);
    m_AdvancedServerSettingsButton->Object().SetActive(!isAdvanced);
}

// Creating the room.

/// Returns what is wrong with the level limit in the form, or an empty text if it is valid or switched off.
std::string CreateServerView::FindLevelLimitError() const
{
    if (!m_LevelLimitToggle->IsOn())
        return {};
    const auto& text = m_LevelLimitInputField->Value();
    const int level = ParseLevel(text);
    if (text.empty())
        return Texts().LevelLimitRequired;
    if (level <= 0)
        return Texts().LevelLimitMustBiggerThanZero;
    if (level > GameSettings::MaxPerkLevel)
        return FormatText(Texts().LevelLimitCannotExceedMaxPerkLevel, GameSettings::MaxPerkLevel);
    if (level > LevelLimit::GetBestPerkLevel())    // the player, who hosts the room, must be admitted, too
        return FormatText(Texts().ExceededMaxLevelCanSet, LevelLimit::GetBestPerkLevel());
    return {};
}

std::string CreateServerView::RoomName() const
{
    const auto& name = m_ServerNameInputField->Value();
    return Format::SanitizeText(name.empty() ? MultiplayerManager::PlayerName : name);
}

std::string CreateServerView::FindGeneralError() const
{
    if (RoomName().empty())
        return Texts().ServerNameRequired;
    if (m_PrivateServerToggle->IsOn() && m_PrivateServerPasswordInputField->Value().empty())
        return Texts().PrivatePasswordRequired;
    return {};
}

/// Creates the room if the form is valid, otherwise shows the first error.
void CreateServerView::ValidateAndSubmit()
{
    auto& client = RoomClient::Main();
    if (!client.IsConnected() || client.IsInRoom())
        return;    // `HandleDisconnected` or `HandleJoinedRoom` is about to close this screen
    const auto levelLimitError = FindLevelLimitError();
    if (!levelLimitError.empty()) {
        RejectForm(levelLimitError, Form::Advanced);
        return;
    }
    if (m_LevelLimitToggle->IsOn())    // the limit also applies to the host
        LevelLimit::ActivateQualifiedPerk(ParseLevel(m_LevelLimitInputField->Value()));
    const auto generalError = FindGeneralError();
    if (!generalError.empty()) {
        RejectForm(generalError, Form::General);
        return;
    }
    m_ErrorText->SetText("");
    AudioManager::PlayClickSound();
    m_CreatingServerLoadingScreen.Show(Texts().CreatingServer);
    CreateRoom();
}

void CreateServerView::RejectForm(const std::string& error, Form form) const
{
    m_ErrorText->SetText(error);
    AudioManager::PlayErrorSound();
    ShowForm(form);
}

void CreateServerView::CreateRoom() const
{
    auto& client = RoomClient::Main();
    RoomRules rules;
    m_MatchChoice->WriteTo(rules);    // sets the number of players, the mode and the difficulty
    rules.IsPrivate = m_PrivateServerToggle->IsOn();
    rules.HostPing = client.Ping();
    rules.HasPingLimit = m_PingLimitToggle->IsOn();
    rules.PingLimit = PingLimits[m_PingLimitDropdown->Index()].Limit;
    rules.HasLevelLimit = m_LevelLimitToggle->IsOn();
    if (rules.HasLevelLimit)    // otherwise, the field can be empty
        rules.LevelLimit = ParseLevel(m_LevelLimitInputField->Value());
    rules.MessageOfTheDay = m_MOTDInputField->Value();

    const std::string name = RoomName();
    MultiplayerManager::ServerName = name;
    client.CreateRoom(name, {.MaxPlayers = rules.MaxPlayers,
                             .Password = rules.IsPrivate ? m_PrivateServerPasswordInputField->Value() : "",
                             .Properties = rules.Write(),
                             .LobbyKeys = RoomRules::LobbyKeys()});    // properties that the list of rooms shows
}

void CreateServerView::HandleJoinedRoom()
{
    AudioManager::PlayClickSound();
    ViewManager::SwitchTo<ServerLobbyView>();
}

void CreateServerView::HandleCreateFailed(const RoomError& error)
{
    m_CreatingServerLoadingScreen.Hide();
    ShowError(GetCreateErrorMessage(error));
}

/// Shows why the connection has ended. When the player closes the message, goes back to the list of rooms.
void CreateServerView::HandleDisconnected(const std::string& cause)
{
    AudioManager::PlayErrorSound();
    const auto message = FormatText("{0} ({1})", LanguageManager::Data().Multiplayer.Message.Disconnected, cause);
    const auto returnToList = [this] {
        if (ViewManager::CurrentView() != this)
            return;    // another screen was opened while the message was shown
        AudioManager::PlayCancelSound();
        ViewManager::SwitchTo<ServerListView>();
    };
    Dialog::Alert({.message = message, .OnClose = returnToList});
}
}
