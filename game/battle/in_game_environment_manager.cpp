#include "game/battle/in_game_environment_manager.h"

#include "engine/core/enum_name.h"
#include "engine/core/log.h"
#include "engine/physics/physics.h"

namespace Korvane {
void InGameEnvironmentManager::ChangeGravityType(EnvironmentGravityType type)
{
    m_GravityType = type;
    switch (type) {
    case EnvironmentGravityType::Default: Physics::SetGravity(m_DefaultGravity); return;
    case EnvironmentGravityType::Moon: Physics::SetGravity(m_MoonGravity); return;
    }
    Log::Error("Unknown Gravity Type: " + EnumName(type));
}
}
