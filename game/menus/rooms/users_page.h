#pragma once

#include "engine/room/room_info.h"
#include "engine/scene/component.h"

class Button;

namespace Korvane {
class PickList;

/// The host sends players away, for now or for good: in the lobby and in a battle.
class UsersPage : public Component {
public:
    // Set by the screen.
    Ref<PickList> m_Users;
    Ref<Button> m_KickButton, m_BanButton;

    void Initialize();
    /// Whoever comes or goes changes the list.
    void Refresh();

private:
    Routine CoSendAway(bool forGood);

    std::vector<RoomPlayer> m_Listed;
    RoutineHandle m_CoSendAway;
};
}
