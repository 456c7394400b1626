#include "game/scenery/smoke_controller.h"

#include "game/frame/game_setting_manager.h"

namespace Korvane::VFX {
void SmokeController::OnEnable()
{
    if (GameSettingManager::Instance().m_SmokeEffect == SmokeEffect::On)
        m_ParticleSystem->Play();
    else
        m_ParticleSystem->Stop();
}
}
