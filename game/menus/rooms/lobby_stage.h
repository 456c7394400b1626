#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// Adapts the scene behind the menus while the lobby is shown. Hides the soldier of the main menu, since each player in the lobby has
/// another soldier there, and moves the camera so that these soldiers stand above the cards with the players' equipment.
class LobbyStage : public Component {
public:
    Ref<SceneObject> m_MenuSoldier;    // the soldier of the main menu; set by the scene

private:
    void OnEnable() override;
    void OnDisable() override;
};
}
