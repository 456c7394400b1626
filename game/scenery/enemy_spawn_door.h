#pragma once

#include "engine/scene/component.h"

class Animator;

namespace Korvane {
/// The door behind an enemy spawn point. A red light warns the players before the door opens.
class EnemySpawnDoor : public Component {
public:
    Ref<SceneObject> m_RedGlow;    // set in `content/templates`; null: the door has no light

    /// Turns the red light on for this time, then opens the door.
    void OpenAfterWarning(float seconds) { Start(CoWarn(seconds)); }

private:
    Routine CoWarn(float seconds);
    void OnStart() override;
    void SetRedGlow(bool on);

    Ref<Animator> m_Animator;
};
}
