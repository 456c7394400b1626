#pragma once

#include "engine/scene/component.h"

class Animator;

/// The door behind a place where enemies come in. Its light warns the players before it opens.
class EnemySpawnDoor : public Component {
public:
    Ref<SceneObject> m_RedGlow;    // set by the template; a door may lack it

    void ShowRedGlow() { SetRedGlow(true); }
    void HideRedGlow() { SetRedGlow(false); }
    void PlayOpenAnimation();

private:
    void OnStart() override;
    void SetRedGlow(bool on);

    Ref<Animator> m_Animator;
};
