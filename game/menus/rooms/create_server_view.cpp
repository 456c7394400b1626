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

/// The field takes digits only. What no number can hold is above every limit.
int LevelIn(const std::string& digits)
{
    int level = 0;
    const bool fits = std::from_chars(digits.data(), digits.data() + digits.size(), level).ec == std::errc();
    return fits ? level : GameSettings::MaxPerkLevel + 1;
}
}

void CreateServerView::OnInitialized()
{
    m_CreateServerButton->OnClick().Add(this, &CreateServerView::ValidateAndSubmit);
    for (const bool isAdvanced : {false, true}) {
        (isAdvanced ? m_AdvancedServerSettingsButton : m_GeneralServerSettingsButton)->OnClick().Add(this, [this, isAdvanced] {
            AudioManager::PlayClickSound();
            ShowForm(isAdvanced);
        });
    }
    std::vector<DropDown::Option> limits;
    for (const auto& [text, limit] : PingLimits)
        limits.push_back({text, SpriteManager::GetPingIcon(limit)});
    m_PingLimitDropdown->SetOptions(std::move(limits));
    m_MatchChoice->Initialize(*this);
    auto& room = RoomClient::Main().On;
    Hear(room.Disconnected, &CreateServerView::HandleDisconnected);
    Hear(room.CreateFailed, &CreateServerView::HandleCreateFailed);
    Hear(room.JoinedRoom, &CreateServerView::HandleJoinedRoom);
}

void CreateServerView::OnShow()
{
    m_Listens = true;
    ResetForm();
    m_ServerNameInputField->Placeholder()->SetText(MultiplayerManager::PlayerName);
    m_ErrorText->SetText("");
    m_CreatingServerLoadingScreen.Hide();
    ShowForm(false);
}

void CreateServerView::ResetForm()
{
    for (const auto& field : {m_ServerNameInputField, m_PrivateServerPasswordInputField, m_MOTDInputField, m_LevelLimitInputField})
        field->SetValue("");
    for (const auto& toggle : {m_PrivateServerToggle, m_PingLimitToggle, m_LevelLimitToggle})
        toggle->SetSilently(false);
    m_PingLimitDropdown->SetSilently(0);
    m_MatchChoice->Show(RoomRules());
}

void CreateServerView::ShowForm(bool isAdvanced) const
{
    m_TitleText->SetText(isAdvanced ? Texts().AdvancedSettings : Texts().CreateServer);
    m_GeneralServerSettingsForm->SetActive(!isAdvanced);
    m_AdvancedServerSettingsForm->SetActive(isAdvanced);
    m_GeneralServerSettingsButton->Object().SetActive(isAdvanced);
    m_AdvancedServerSettingsButton->Object().SetActive(!isAdvanced);
}

// The new room.

std::string CreateServerView::FindLevelFault() const
{
    if (!m_LevelLimitToggle->IsOn())
        return {};
    const auto& typed = m_LevelLimitInputField->Value();
    const int level = LevelIn(typed);
    if (typed.empty())
        return Texts().LevelLimitRequired;
    if (level <= 0)
        return Texts().LevelLimitMustBiggerThanZero;
    if (level > GameSettings::MaxPerkLevel)
        return FormatText(Texts().LevelLimitCannotExceedMaxPerkLevel, GameSettings::MaxPerkLevel);
    if (level > LevelLimit::HighestLevel())
        return FormatText(Texts().ExceededMaxLevelCanSet, LevelLimit::HighestLevel());
    LevelLimit::TakePerkFrom(level);    // the host, too, has to reach it
    return {};
}

/// Who types none gives the room his own, as the empty field shows.
std::string CreateServerView::RoomName() const
{
    const auto& typed = m_ServerNameInputField->Value();
    return Format::SanitizeText(typed.empty() ? MultiplayerManager::PlayerName : typed);
}

std::string CreateServerView::FindFault(bool& isAdvanced) const
{
    const auto levelFault = FindLevelFault();
    isAdvanced = !levelFault.empty();
    if (isAdvanced)
        return levelFault;
    if (RoomName().empty())
        return Texts().ServerNameRequired;
    if (m_PrivateServerToggle->IsOn() && m_PrivateServerPasswordInputField->Value().empty())
        return Texts().PrivatePasswordRequired;
    return {};
}

void CreateServerView::ValidateAndSubmit()
{
    auto& client = RoomClient::Main();
    if (!client.IsConnected() || client.IsInRoom())
        return;
    bool isAdvanced = false;
    const auto fault = FindFault(isAdvanced);
    m_ErrorText->SetText(fault);
    if (!fault.empty()) {
        AudioManager::PlayErrorSound();
        ShowForm(isAdvanced);
        return;
    }
    AudioManager::PlayClickSound();
    m_CreatingServerLoadingScreen.Show(Texts().CreatingServer);

    RoomRules rules;
    m_MatchChoice->WriteTo(rules);
    rules.IsPrivate = m_PrivateServerToggle->IsOn();
    rules.Ping = client.Ping();
    rules.HasPingLimit = m_PingLimitToggle->IsOn();
    rules.PingLimit = PingLimits[m_PingLimitDropdown->Index()].Limit;
    rules.HasLevelLimit = m_LevelLimitToggle->IsOn();
    rules.LevelLimit = rules.HasLevelLimit ? LevelIn(m_LevelLimitInputField->Value()) : 0;
    rules.MessageOfTheDay = m_MOTDInputField->Value();

    MultiplayerManager::ServerName = RoomName();
    client.CreateRoom(MultiplayerManager::ServerName, {.MaxPlayers = rules.MaxPlayers,
                                                       .Password = rules.IsPrivate ? m_PrivateServerPasswordInputField->Value() : "",
                                                       .Properties = rules.Write(),
                                                       .LobbyKeys = RoomRules::LobbyKeys()});
}

void CreateServerView::HandleJoinedRoom()
{
    AudioManager::PlayClickSound();
    ViewManager::SwitchTo<ServerLobbyView>();
}

void CreateServerView::HandleCreateFailed(const RoomError& error)
{
    m_CreatingServerLoadingScreen.Hide();
    const auto& messages = LanguageManager::Data().Multiplayer.Message;
    Refuse(error.Code == RoomError::TooFast     ? messages.TooFast
           : error.Code == RoomError::NameTaken ? messages.FailedToCreateServer
                                                : FormatText("{0} ({1} {2})", messages.FailedToCreateServer, error.Code, error.Text));
}

void CreateServerView::HandleDisconnected(const std::string& cause)
{
    AudioManager::PlayErrorSound();
    Dialog::Alert({.message = FormatText("{0} ({1})", LanguageManager::Data().Multiplayer.Message.Disconnected, cause), .OnClose = [this] {
                       if (ViewManager::CurrentView() != this)
                           return;
                       AudioManager::PlayCancelSound();
                       ViewManager::SwitchTo<ServerListView>();    // also from where he picks a mode
                   }});
}
}
