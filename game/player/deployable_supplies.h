#pragma once

#include "game/kinds/equipment.h"
#include "game/online/quota.h"
#include "game/player/perk_ability_base.h"

#include <string>

namespace Korvane {
/// What a perk throws down for everybody, and how its level improves that. Steps are shares of the first value, a level.
struct SupplyKind {
    PerkType Perk;
    const char* Call;        // to the master
    const char* Template;
    int Count = 0;           // 0: as many as he likes, but one at a time in the world
    float CountStep = 0;     // pieces a level, rounded
    float RestTime = 0, RestStep = 0;              // seconds between two; steps shorten
    float ReplenishTime = 0, ReplenishStep = 0;    // seconds until a used one comes back
    float HealAmount = 0, HealStep = 0;
};
extern const SupplyKind Medkits, MedicBags, AmmoBoxes;

/// Where as much lies as one player may put down, the oldest goes: nobody has needed it, or all have moved on.
void MakeRoom(Quota& lyingAbout);

/// A corpsman's medkits, a medic's bag, or a supporter's ammunition boxes.
class DeployableSupplies : public PerkAbilityBase {
public:
    explicit DeployableSupplies(const SupplyKind& kind) : PerkAbilityBase(kind.Perk), m_Kind(kind), m_Deployed(kind.Count > 0 ? MostDeployed : 1)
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
