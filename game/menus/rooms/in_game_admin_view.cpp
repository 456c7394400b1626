#include "game/menus/rooms/in_game_admin_view.h"

#include "engine/room/room_client.h"
#include "game/frame/audio_manager.h"
#include "game/menus/rooms/users_page.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void InGameAdminView::OnInitialized()
{
    m_UsersPage->Initialize();
    Hear(RoomClient::Main().On.PlayerEntered, &InGameAdminView::HandlePlayers);
    Hear(RoomClient::Main().On.PlayerLeft, &InGameAdminView::HandlePlayers);
}

void InGameAdminView::OnShow()
{
    m_Listens = true;
    m_UsersPage->Refresh();
}

void InGameAdminView::OnEscaped()
{
    AudioManager::PlayClickSound();
    ViewManager::SwitchView(*m_PauseView);
}

/// A leaver is still listed while he leaves.
void InGameAdminView::HandlePlayers(const RoomPlayer&)
{
    CallLater(0, [this] { m_UsersPage->Refresh(); });
}
}
