#include "game/scenery/smoke_controller.h"

#include "game/frame/game_setting_manager.h"

namespace Korvane::VFX {
void SmokeController::OnEnable()
{
    const bool isWanted = GameSettingManager::Instance().m_SmokeEffect == SmokeEffect::On;
    isWanted ? m_ParticleSystem->Play() : m_ParticleSystem->Stop();
}
}
