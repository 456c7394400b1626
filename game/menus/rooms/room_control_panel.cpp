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
enum Page { SettingsPage, PlayersPage, BannedPage, Pages };

const auto& Texts() { return LanguageManager::Data().ServerLobbyView; }

constexpr size_t ShownOfDevice = 8;    // characters: enough to tell two of one name apart

struct BannedUser {
    std::string Nickname, Device;

    std::string ShownDevice() const { return Device.substr(0, ShownOfDevice); }
};

BannedUser ReadBannedUser(const std::string& entry)
{
    const auto mark = entry.rfind('|');
    return mark == entry.npos ? BannedUser{entry, ""} : BannedUser{entry.substr(0, mark), entry.substr(mark + 1)};
}
}

void RoomControlPanel::Initialize(View::ViewBase& lobby)
{
    const auto turn = [this](const Ref<Button>& button, int step) {
        button->OnClick().Add(this, [this, step] {
            AudioManager::PlayClickSound();
            ShowPage((m_Page + step + Pages) % Pages);
        });
    };
    turn(m_PreviousButton, -1);
    turn(m_NextButton, 1);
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

void RoomControlPanel::ShowPage(int page)
{
    m_Page = page;
    for (int i = 0; i < Pages; ++i)
        m_Pages[static_cast<size_t>(i)]->SetActive(i == page);
    if (page == SettingsPage)
        m_MatchChoice->Show(RoomRules::Current());
    else if (page == PlayersPage)
        m_UsersPage->Refresh();
    else
        ListBannedUsers();
}

void RoomControlPanel::HandlePlayers() const
{
    if (IsOpen() && m_Page == PlayersPage)
        m_UsersPage->Refresh();
}

void RoomControlPanel::ApplyServerSettings()
{
    auto& client = RoomClient::Main();
    auto rules = RoomRules::Current();
    m_MatchChoice->WriteTo(rules);
    if (rules.MaxPlayers < client.PlayerCount()) {
        View::Refuse(Texts().CannotChangeMaxPlayerUnderCurrent);
        rules.MaxPlayers = client.PlayerCount();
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
        m_BannedUsers->Add(FormatText("{0} (UID: {1})", Multiplayer::ToDisplayName(user.Nickname), user.ShownDevice()));
    }
}

Routine RoomControlPanel::CoUnban()
{
    const auto picked = m_BannedUsers->Picked();
    if (!picked) {
        View::Refuse(Texts().SelectToUnban);
        co_return;
    }
    const BannedUser user = ReadBannedUser(PlayerDataManager::SavedData().BannedUsers.at(*picked));
    AudioManager::PlayClickSound();
    if (!co_await Dialog::Confirm({FormatText(Texts().AskUnban, Multiplayer::ToDisplayName(user.Nickname), user.ShownDevice())})) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    Dialog::Alert({.message = Texts().PlayerUnbanned, .OnClose = AudioManager::PlayClickSound});
    MultiplayerManager::RemoveBannedUser(user.Device);
    ListBannedUsers();
}
}
