#pragma once

#include "engine/room/room_info.h"
#include "game/menus/rooms/room_view.h"

namespace Korvane {
class UsersPage;
}

namespace Korvane::View {
/// The screen of the pause menu on which the host kicks and bans players.
class InGameAdminView : public RoomView {
public:
    // Set in `content/screens`.
    Ref<ViewBase> m_PauseView;
    Ref<UsersPage> m_UsersPage;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnHide() override { m_HandlesRoomEvents = false; }
    void OnEscaped() override;
    void HandlePlayersChanged(const RoomPlayer& player);
};
}
