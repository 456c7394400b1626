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
    for (const bool forGood : {false, true}) {
        (forGood ? m_BanButton : m_KickButton)->OnClick().Add(this, [this, forGood] {
            if (!m_CoSendAway.IsRunning())
                m_CoSendAway = Start(CoSendAway(forGood));
        });
    }
}

void UsersPage::Refresh()
{
    const auto& client = RoomClient::Main();
    const auto players = client.Players();
    m_Listed.assign(players.begin(), players.end());
    std::erase_if(m_Listed, [&](const RoomPlayer& player) { return player.Number == client.LocalPlayer().Number; });
    m_Users->Clear();
    for (const auto& player : m_Listed) {
        const auto& properties = player.Properties;
        m_Users->Add(FormatText("{0} | {1} Lv{2} | T{3}", Multiplayer::NameOf(player),
                                LanguageManager::GetPerkName(Multiplayer::ReadEnum<PerkType>(properties, "PerkType")),
                                ReadProperty<uint8_t>(properties, "PerkLevel"), ReadProperty<uint8_t>(properties, "PerkTier")));
    }
}

Routine UsersPage::CoSendAway(bool forGood)
{
    const auto picked = m_Users->Picked();
    if (!picked) {
        View::Refuse(forGood ? Texts().SelectToBan : Texts().SelectToKick);
        co_return;
    }
    const auto* present = RoomClient::Main().FindPlayer(m_Listed[*picked].Number);    // his machine is known a little later than he
    const RoomPlayer player = present ? *present : m_Listed[*picked];                 // he may leave while the question is open
    AudioManager::PlayClickSound();
    const std::string question = FormatText(forGood ? Texts().AskBan : Texts().AskKick, Multiplayer::NameOf(player));
    if (!co_await Dialog::Confirm({question})) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    auto& client = RoomClient::Main();
    if (forGood)    // first, so that the server knows that it isn't for this room only
        Multiplayer::MultiplayerManager::AddBannedUser(player.Nickname, player.Device);
    const bool isDone = client.ClosePlayer(player.Number) || (forGood && !client.FindPlayer(player.Number));
    isDone ? AudioManager::PlayClickSound() : AudioManager::PlayErrorSound();
    Dialog::Alert({.message = forGood ? (isDone ? Texts().PlayerBanned : Texts().FailedToBan)
                                      : (isDone ? Texts().PlayerKicked : Texts().FailedToKick),
                   .OnClose = AudioManager::PlayClickSound});
}
}
