#include "game/menus/rooms/room_control_panel.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/room/room_client.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/rooms/match_choice.h"
#include "game/menus/rooms/pick_list.h"
#include "game/menus/rooms/room_view.h"
#include "game/menus/rooms/users_page.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/names.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;
using Multiplayer::RoomRules;

namespace {
enum Page { SettingsPage, PlayersPage, BannedPage, PageCount };

const auto& Texts() { return LanguageManager::Data().ServerLobbyView; }

struct BannedUser {
    std::string Nickname, Device;

    /// The first characters of the device's ID, which distinguish players with the same name.
    std::string ShortDevice() const
    {
        constexpr size_t Length = 8;
        return Device.substr(0, Length);
    }
};

/// `entry` is an element of `PlayerData::BannedUsers`: "NICKNAME|DEVICE".
BannedUser ReadBannedUser(const std::string& entry)
{
    const auto separator = entry.rfind('|');
    if (separator == entry.npos)
        return {entry, ""};
    return {entry.substr(0, separator), entry.substr(separator + 1)};
}
}

/// Connects the buttons. `lobby` is the screen that contains this panel.
void RoomControlPanel::Initialize(View::ViewBase& lobby)
{
    const auto turnPageOnClick = [this](const Ref<Button>& button, int step) {
        button->OnClick().Add(this, [this, step] {
            AudioManager::PlayClickSound();
            ShowPage((m_Page + step + PageCount) % PageCount);    // after the last page comes the first one, and vice versa
        });
    };
    turnPageOnClick(m_PreviousButton, -1);
    turnPageOnClick(m_NextButton, 1);
    m_CloseButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
    m_ApplyButton->OnClick().Add(this, &RoomControlPanel::ApplyServerSettings);
    m_UnbanButton->OnClick().Add(this, [this] {
        if (!m_CoUnban.IsRunning())
            m_CoUnban = Start(CoUnban());
    });
    m_MatchChoice->Initialize(lobby);
    m_UsersPage->Initialize();
}

void RoomControlPanel::Open()
{
    ShowPage(SettingsPage);
    m_Panel->SetActive(true);
}

/// Shows one page and hides the others. Fills the page with the present state of the room or with the banned players.
void RoomControlPanel::ShowPage(int page)
{
    m_Page = page;
    for (int i = 0; i < PageCount; ++i)
        m_Pages[static_cast<size_t>(i)]->SetActive(i == page);
    if (page == SettingsPage)
        m_MatchChoice->Show(RoomRules::Current());
    else if (page == PlayersPage)
        m_UsersPage->Refresh();
    else    // `BannedPage`
        ListBannedUsers();
}

void RoomControlPanel::HandlePlayersChanged() const
{
    if (IsOpen() && m_Page == PlayersPage)
        m_UsersPage->Refresh();
}

/// Changes the room to the chosen settings, unless it would become too small for the players who are in it.
void RoomControlPanel::ApplyServerSettings()
{
    auto& client = RoomClient::Main();
    auto rules = RoomRules::Current();
    m_MatchChoice->WriteTo(rules);
    if (rules.MaxPlayers < client.PlayerCount()) {
        View::ShowError(Texts().CannotChangeMaxPlayerUnderCurrent);
        rules.MaxPlayers = client.PlayerCount();    // suggests the lowest possible number
        m_MatchChoice->Show(rules);
        return;
    }
    client.ChangeRoom({.MaxPlayers = rules.MaxPlayers, .Properties = rules.Write()});
    AudioManager::PlayClickSound();
    Close();
}

void RoomControlPanel::ListBannedUsers() const
{
    m_BannedUsers->Clear();
    for (const auto& entry : PlayerDataManager::SavedData().BannedUsers) {
        const auto user = ReadBannedUser(entry);
        m_BannedUsers->Add(FormatText("{0} (UID: {1})", Multiplayer::ToDisplayName(user.Nickname), user.ShortDevice()));
    }
}

/// Lifts the ban of the player who is selected in the list, after a confirmation.
Routine RoomControlPanel::CoUnban()
{
    const auto selected = m_BannedUsers->SelectedIndex();
    if (!selected) {
        View::ShowError(Texts().SelectToUnban);
        co_return;
    }
    const BannedUser user = ReadBannedUser(PlayerDataManager::SavedData().BannedUsers.at(*selected));
    AudioManager::PlayClickSound();
    const auto question =
        FormatText(Texts().AskUnban, Multiplayer::ToDisplayName(user.Nickname), user.ShortDevice());    // the ID distinguishes equal names
    const bool isConfirmed = co_await Dialog::Confirm({question});
    if (!isConfirmed) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    Dialog::Alert({.message = Texts().PlayerUnbanned, .OnClose = AudioManager::PlayClickSound});
    MultiplayerManager::RemoveBannedUser(user.Device);
    ListBannedUsers();
}
}
