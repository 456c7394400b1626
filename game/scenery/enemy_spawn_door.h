#pragma once

#include "engine/scene/component.h"

class Animator;

namespace Korvane {
/// The door behind a place where enemies come in. Its light warns the players before it opens.
class EnemySpawnDoor : public Component {
public:
    Ref<SceneObject> m_RedGlow;    // set by the template; a door may lack it

    /// Glows for so long, and opens then.
    void Warn(float seconds) { Start(CoWarn(seconds)); }

private:
    Routine CoWarn(float seconds);
    void OnStart() override;
    void SetRedGlow(bool on);

    Ref<Animator> m_Animator;
};
}
