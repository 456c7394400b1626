#pragma once

#include "engine/room/room_info.h"
#include "engine/scene/component.h"

class Button;

namespace Korvane {
class PickList;

/// The list of the other players in the room, from which the host kicks or bans one. Used in the lobby and in battles.
class UsersPage : public Component {
public:
    // Set in `content/screens`.
    Ref<PickList> m_Users;
    Ref<Button> m_KickButton, m_BanButton;

    void Initialize();
    /// Fills the list again. Called when the page is opened and when a player has joined or left.
    void Refresh();

private:
    enum class Removal : uint8_t { Kick, Ban };
    void RemoveOnClick(const Ref<Button>& button, Removal removal);
    Routine CoRemovePlayer(Removal removal);
    static RoomPlayer CurrentStateOf(const RoomPlayer& listed);
    static bool TryRemove(const RoomPlayer& player, Removal removal);

    std::vector<RoomPlayer> m_ListedPlayers;    // same indices as the rows of `m_Users`
    RoutineHandle m_CoRemovePlayer;
};
}
