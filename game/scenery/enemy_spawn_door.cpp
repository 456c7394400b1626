#include "game/scenery/enemy_spawn_door.h"

#include "engine/motion/animator.h"

void EnemySpawnDoor::OnStart()
{
    m_Animator = Get<Animator>();
    HideRedGlow();
}

void EnemySpawnDoor::SetRedGlow(bool on)
{
    if (m_RedGlow)
        m_RedGlow->SetActive(on);
}

void EnemySpawnDoor::PlayOpenAnimation()
{
    if (m_Animator)
        m_Animator->CrossFade("Open", 0.01f);
}
