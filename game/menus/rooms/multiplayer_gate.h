#pragma once

#include "game/frame/http_requests.h"
#include "game/menus/rooms/room_view.h"

namespace Korvane {
/// Between the main menu and the rooms: who the player is, and whether he may play with others. Each refusal says why; he
/// tries again by pressing the button again.
class MultiplayerGate : public Component {
public:
    View::WaitSheet m_LoadingIndicator;    // set by the screen

    void CheckMultiplayerAvailability();

private:
    Routine CoAskNickname();
    Routine CoHandleCustomAuthentication();
    Routine CoHandleMultiplayerRegistration();
    Routine CoRegister();
    Routine CoVerifyBlacklisted();
    static bool RefuseStranger();
    static void SwitchToMultiplayerView();

    RoutineHandle m_CoCheck;
};
}
