#pragma once

#include "engine/scene/component.h"

class Image;
class Label;

namespace Korvane {
/// A badge in the main menu for players who belong to the team that makes the game. Each time the menu is shown, the badge asks the web
/// service for the player's role, until the service has answered.
class RoleBadge : public Component {
public:
    // Set in `content/screens`.
    Ref<Image> m_PlayerTypeContainer;    // the badge's background and border
    Ref<Label> m_PlayerTypeText;

    void VerifyUser();

private:
    Routine CoVerifyUser();
    void UpdatePlayerTypeUI() const;

    inline static bool s_UserVerified = false;
    RoutineHandle m_CoVerifyUser;
};
}
