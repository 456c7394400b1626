#pragma once

#include "engine/scene/component.h"

class Image;
class Label;

namespace Korvane {
/// A badge in the main menu for players who belong to the team that makes the game. The web service knows the player's role. The badge
/// asks it each time the menu is shown, until an answer has come.
class RoleBadge : public Component {
public:
    // Set in `content/screens`.
    Ref<Image> m_PlayerTypeContainer;    // the badge's background and border
    Ref<Label> m_PlayerTypeText;         // the player's role

    void VerifyUser();

private:
    Routine CoVerifyUser();
    void UpdatePlayerTypeUI() const;

    inline static bool s_UserVerified = false;
    RoutineHandle m_CoVerifyUser;
};
}
