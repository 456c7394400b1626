#include "game/characters/authority.h"

#include "game/characters/base_character_controller.h"

namespace Korvane {
namespace {
bool BelongsToEnemies(const NetworkComponent& thing)
{
    const auto character = thing.Get<BaseCharacterController>();
    return character && character->m_UnitTeam == UnitTeam::Enemy;
}
}

std::function<bool(int sender)> Authority::Helpers(const NetworkComponent& thing)
{
    return [&thing](int sender) { return thing.IsMine() && (!BelongsToEnemies(thing) || OwnerOrMaster(thing)(sender)); };
}

std::function<bool(int sender)> Authority::Attackers(const NetworkComponent& thing)
{
    return [&thing](int sender) { return BelongsToEnemies(thing) || OwnerOrMaster(thing)(sender); };
}
}
