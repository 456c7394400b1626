#pragma once

#include "game/kinds/equipment.h"
#include "game/online/quota.h"
#include "game/player/perk_ability_base.h"

#include <string>

namespace Korvane {
/// What a perk throws down for everybody. Its level improves all of it (`PerkStat::Supplies` and its like).
struct SupplyKind {
    PerkType Perk;
    const char* Call;    // to the master
    const char* Template;
    float RestTime = 0;         // seconds between two
    float ReplenishTime = 0;    // seconds until a used one comes back; 0: as many as he likes, but one at a time in the world
    int Count = 0;              // besides what his perk gives him
    float HealAmount = 0;
};
extern const SupplyKind Medkits, MedicBags, AmmoBoxes;

/// Where as much lies as one player may put down, the oldest goes: nobody has needed it, or all have moved on.
void MakeRoom(Quota& lyingAbout);

/// A corpsman's medkits, a medic's bag, or a supporter's ammunition boxes.
class DeployableSupplies : public PerkAbilityBase {
public:
    explicit DeployableSupplies(const SupplyKind& kind)
        : PerkAbilityBase(kind.Perk), m_Kind(kind), m_Deployed(kind.ReplenishTime > 0 ? MostDeployed : 1)
    {
    }

private:
    void OnCreate() override;
    void SetUp(const PlayerKit& kit) override;
    void Use(const PlayerKit& kit) override;
    void Deploy(float healAmount);

    static constexpr size_t MostDeployed = 40;    // of one player, in the world

    const SupplyKind& m_Kind;
    Quota m_Deployed;    // on the master
};
}
