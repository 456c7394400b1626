#include "game/frame/game_setting_manager.h"

#include "engine/core/time.h"
#include "game/battle/in_game_decal_manager.h"

void GameSettingManager::Apply()
{
    switch (m_PhysicsQuality) {
    case PhysicsQuality::High: Time::SetPhysicsStep(0.03f); break;
    case PhysicsQuality::Medium: Time::SetPhysicsStep(0.035f); break;
    case PhysicsQuality::Low: Time::SetPhysicsStep(0.04f); break;
    }
    if (InGameDecalManager::HasInstance())
        InGameDecalManager::Instance().UpdateMaxBloodDecal();
}
