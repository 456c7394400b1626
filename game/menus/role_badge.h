#pragma once

#include "engine/scene/component.h"

class Image;
class Label;

namespace Korvane {
/// Shows who belongs to the game's makers. The web service is asked until it has answered once in a run.
class RoleBadge : public Component {
public:
    // Set by the screen.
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
