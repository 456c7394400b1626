#include "game/player/offensive_grenades.h"

#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"

namespace Korvane {
using namespace GameSettings;

void OffensiveGrenades::SetUp(const PlayerKit& kit)
{
    constexpr float ReplenishTime = 10;    // seconds for each grenade
    SetStock(static_cast<int>(kit.LevelBonus(PerkStat::OffensiveGrenades)),
             ReplenishTime * (1 + kit.LevelBonus(PerkStat::SupplyRefillTime)));
}

/// Throws one grenade from the stock of this ability. The usual grenades stay untouched.
void OffensiveGrenades::Use(const PlayerKit&)
{
    auto& player = *Get<PlayerController>();
    if (!player.Supplies().CanThrow())
        return;
    player.Supplies().StartThrow(Equipment::Grenade_Offensive, player.m_ShootPoint->Right(), GrenadeOffensiveDamage,
                                 GrenadeOffensiveExplosionRadius);
    ConsumeOne();
}
}
