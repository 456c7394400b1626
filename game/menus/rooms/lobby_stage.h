#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// While the lobby is shown, the player's own soldier makes room for those of all friends, and the ground rises so far that
/// they stand above what is written of them.
class LobbyStage : public Component {
public:
    Ref<SceneObject> m_OwnSoldier;    // set by the scene

private:
    void OnEnable() override;
    void OnDisable() override;
};
}
