#include "game/menus/rooms/users_page.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/room/room_client.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/menus/rooms/pick_list.h"
#include "game/menus/rooms/room_view.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/names.h"
#include "game/online/properties.h"

namespace Korvane {
using Multiplayer::ReadProperty;

namespace {
const auto& Texts() { return LanguageManager::Data().ServerLobbyView; }
}

void UsersPage::Initialize()
{
    RemoveOnClick(m_KickButton, Removal::Kick);
    RemoveOnClick(m_BanButton, Removal::Ban);
}

void UsersPage::RemoveOnClick(const Ref<Button>& button, Removal removal)
{
    button->OnClick().Add(this, [this, removal] {
        if (!m_CoRemovePlayer.IsRunning())
            m_CoRemovePlayer = Start(CoRemovePlayer(removal));
    });
}

/// Lists all players in the room except the local one.
void UsersPage::Refresh()
{
    const auto& client = RoomClient::Main();
    const auto players = client.Players();
    m_ListedPlayers.assign(players.begin(), players.end());
    std::erase_if(m_ListedPlayers, [&](const RoomPlayer& player) { return player.Number == client.LocalPlayer().Number; });
    m_Users->Clear();
    for (const auto& player : m_ListedPlayers) {
        const auto& properties = player.Properties;
        m_Users->Add(FormatText("{0} | {1} Lv{2} | T{3}", Multiplayer::NameOf(player),
                                LanguageManager::GetPerkName(Multiplayer::ReadEnum<PerkType>(properties, "PerkType")),
                                ReadProperty<uint8_t>(properties, "PerkLevel"), ReadProperty<uint8_t>(properties, "PerkTier")));
    }
}

/// Returns the current state of a listed player, or the listed one if the player has left.
RoomPlayer UsersPage::CurrentStateOf(const RoomPlayer& listed)
{
    const auto* current = RoomClient::Main().FindPlayer(listed.Number);
    return current ? *current : listed;
}

/// Kicks or bans the player. Returns whether this has worked. A player who has left can still be banned, but not kicked.
bool UsersPage::TryRemove(const RoomPlayer& player, Removal removal)
{
    auto& client = RoomClient::Main();
    const bool isBan = removal == Removal::Ban;
    if (isBan)    // before the kick, so that the server tells the player about the ban
        Multiplayer::MultiplayerManager::AddBannedUser(player.Nickname, player.Device);
    const bool isKicked = client.KickPlayer(player.Number);
    const bool hasLeft = !client.FindPlayer(player.Number);
    return isKicked || (isBan && hasLeft);
}

/// Kicks or bans the selected player after a confirmation, and shows whether it worked.
Routine UsersPage::CoRemovePlayer(Removal removal)
{
    const bool isBan = removal == Removal::Ban;
    const auto selected = m_Users->SelectedIndex();
    if (!selected) {
        View::ShowError(isBan ? Texts().SelectToBan : Texts().SelectToKick);
        co_return;
    }
    const RoomPlayer player = CurrentStateOf(m_ListedPlayers[*selected]);
    AudioManager::PlayClickSound();
    const std::string question = FormatText(isBan ? Texts().AskBan : Texts().AskKick, Multiplayer::NameOf(player));
    const bool isConfirmed = co_await Dialog::Confirm({question});
    if (!isConfirmed) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    const bool wasRemoved = TryRemove(player, removal);
    const auto& successText = isBan ? Texts().PlayerBanned : Texts().PlayerKicked;
    const auto& failureText = isBan ? Texts().FailedToBan : Texts().FailedToKick;
    if (wasRemoved)
        AudioManager::PlayClickSound();
    else
        AudioManager::PlayErrorSound();
    Dialog::Alert({.message = wasRemoved ? successText : failureText, .OnClose = AudioManager::PlayClickSound});
}
}
