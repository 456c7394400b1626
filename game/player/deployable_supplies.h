#pragma once

#include "game/kinds/equipment.h"
#include "game/online/quota.h"
#include "game/player/perk_ability_base.h"

#include <string>

namespace Korvane {
/// Supplies that the player of one perk can throw down for all players. The numbers are without the bonuses of the perk's level.
struct SupplyKind {
    PerkType Perk;
    const char* Call;           // the remote call that asks the master to throw the supplies down
    const char* Template;       // template of the object that lies on the ground
    float Cooldown = 0;         // seconds between two uses
    float ReplenishTime = 0;    // seconds until a used item is replaced in the stock; 0: there is no stock
    int Count = 0;              // size of the stock; the perk's bonus is added
    float HealAmount = 0;       // hit points

    /// Whether the player carries a limited stock. Without a stock, the player can throw the supplies down again and again, but only the
    /// last one stays on the ground.
    bool HasStock() const { return ReplenishTime > 0; }
};
extern const SupplyKind Medkits, MedicBags, AmmoBoxes;

/// Makes room for a new object: destroys the oldest one of a full quota. A destroyed object still counts until a second after its creation.
/// If the quota is therefore still full, throws an error.
void DestroyOldestIfFull(Quota& quota);

/// The ability to throw down supplies: a corpsman's medkits, a field medic's bag, or a support soldier's ammo boxes.
class DeployableSupplies : public PerkAbilityBase {
public:
    explicit DeployableSupplies(const SupplyKind& kind)
        : PerkAbilityBase(kind.Perk), m_Kind(kind), m_Deployed(kind.HasStock() ? MaxDeployed : 1)
    {
    }

private:
    void OnCreate() override;
    void SetUp(const PlayerKit& kit) override;
    void Use(const PlayerKit& kit) override;
    void Deploy(float healAmount);

    static constexpr size_t MaxDeployed = 40;    // objects of one player that may lie on the ground

    const SupplyKind& m_Kind;
    Quota m_Deployed;    // the player's objects on the ground; only used on the master
};
}
