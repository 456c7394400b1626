#include "game/menus/rooms/in_game_admin_view.h"

#include "engine/room/room_client.h"
#include "game/frame/audio_manager.h"
#include "game/menus/rooms/users_page.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void InGameAdminView::OnInitialized()
{
    m_UsersPage->Initialize();
    Subscribe(RoomClient::Main().On.PlayerEntered, &InGameAdminView::HandlePlayersChanged);
    Subscribe(RoomClient::Main().On.PlayerLeft, &InGameAdminView::HandlePlayersChanged);
}

void InGameAdminView::OnShow()
{
    m_HandlesRoomEvents = true;
    m_UsersPage->Refresh();
}

void InGameAdminView::OnEscaped()
{
    AudioManager::PlayClickSound();
    ViewManager::SwitchView(*m_PauseView);
}

/// Updates the list in the next frame, because `RoomClient` still contains a leaving player while it raises `PlayerLeft`.
void InGameAdminView::HandlePlayersChanged(const RoomPlayer&)
{
    constexpr float UntilNextFrame = 0;
    CallLater(UntilNextFrame, [this] { m_UsersPage->Refresh(); });
}
}
