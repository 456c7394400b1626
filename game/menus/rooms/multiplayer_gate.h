#pragma once

#include "game/frame/http_requests.h"
#include "game/menus/rooms/room_view.h"

namespace Korvane {
/// Checks whether the player may play online, and opens the list of rooms if so. What the player needs depends on
/// `RoomServices::Authentication`: only a nickname, or an account that isn't banned. If a check fails, a dialog tells the reason.
class MultiplayerGate : public Component {
public:
    View::LoadingOverlay m_LoadingIndicator;    // set in `content/screens`

    /// Starts the check. Called when the player presses the multiplayer button.
    void CheckMultiplayerAvailability();

private:
    Routine CoAskNickname();
    Routine CoHandleCustomAuthentication();
    Routine CoHandleMultiplayerRegistration();
    Routine CoRegister();
    Routine CoVerifyBlacklisted();
    static void ShowSignInRequired();
    static void SwitchToMultiplayerView();

    RoutineHandle m_CoCheck;
};
}
