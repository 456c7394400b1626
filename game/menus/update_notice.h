#pragma once

#include "engine/platform/update_service.h"
#include "engine/scene/component.h"

class Animator;
class Button;

namespace Korvane {
/// Shows the player that a newer version of the game exists, and installs it if the platform supports that.
class UpdateNotice : public Component {
public:
    // Set in `content/screens`.
    Ref<Animator> m_UpdateNotifierAnimator;    // plays "Show"
    Ref<Button> m_UpdateNotifierButton;

    /// Shows the notice if there is a newer version. Asks the platform only the first time.
    void CheckAvailability();

private:
    void OnCreate() override;
    Routine CoCheckForUpdate();
    void ShowIfAvailable();
    void UpdateGame();
    Routine CoStartUpdate();

    bool m_HasAskedPlatform = false;
    UpdateService::Availability m_Availability = UpdateService::Availability::Unknown;
};
}
