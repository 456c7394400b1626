#pragma once

#include "engine/scene/component.h"

class Image;
class Label;

namespace Korvane {
/// A badge in the main menu for players who belong to the team that makes the game. The web service knows the player's role: it is asked
/// each time the menu is shown, until it has answered once.
class RoleBadge : public Component {
public:
    // Set in `content/screens`.
    Ref<Image> m_PlayerTypeContainer;
    Ref<Label> m_PlayerTypeText;

    void VerifyUser();

private:
    Routine CoVerifyUser();
    void UpdatePlayerTypeUI() const;

    inline static bool s_UserVerified = false;
    RoutineHandle m_CoVerifyUser;
};
}
