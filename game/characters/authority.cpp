#include "game/characters/authority.h"

#include "game/characters/base_character_controller.h"

namespace Korvane {
namespace {
bool IsEnemy(const NetworkComponent& component)
{
    const auto character = component.Get<BaseCharacterController>();
    return character && character->m_UnitTeam == UnitTeam::Enemy;
}
}

std::function<bool(int sender)> Authority::AllowedHealers(const NetworkComponent& component)
{
    return [&component](int sender) {
        if (!component.IsMine())
            return false;
        return !IsEnemy(component) || IsOwnerOrMaster(component, sender);
    };
}

std::function<bool(int sender)> Authority::AllowedAttackers(const NetworkComponent& component)
{
    return [&component](int sender) { return IsEnemy(component) || IsOwnerOrMaster(component, sender); };
}
}
