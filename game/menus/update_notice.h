#pragma once

#include "engine/platform/update_service.h"
#include "engine/scene/component.h"

class Animator;
class Button;

namespace Korvane {
/// Tells the player of a newer version, and installs it where the platform can.
class UpdateNotice : public Component {
public:
    // Set by the screen.
    Ref<Animator> m_UpdateNotifierAnimator;    // "Show"
    Ref<Button> m_UpdateNotifierButton;

    /// Asks the platform once; after that its answer holds.
    void CheckAvailability();

private:
    void OnCreate() override;
    Routine CoCheckForUpdate();
    void ShowIfAvailable();
    void UpdateGame();
    Routine CoStartUpdate();

    std::optional<UpdateService::Availability> m_Availability;    // none before the first question
};
}
