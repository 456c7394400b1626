#include "game/scenery/enemy_spawn_door.h"

#include "engine/motion/animator.h"

namespace Korvane {
void EnemySpawnDoor::OnStart()
{
    m_Animator = Get<Animator>();
    SetRedGlow(false);
}

void EnemySpawnDoor::SetRedGlow(bool on)
{
    if (m_RedGlow)
        m_RedGlow->SetActive(on);
}

Routine EnemySpawnDoor::CoWarn(float seconds)
{
    SetRedGlow(true);
    co_await Seconds(seconds);
    SetRedGlow(false);
    if (m_Animator)
        m_Animator->CrossFade("Open", Animator::WithinOneFrame);
}
}
