#include "game/player/deployable_supplies.h"

#include "engine/core/random.h"
#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/characters/player_perk.h"
#include "game/frame/game_settings.h"
#include "game/items/deployables.h"
#include "game/player/player_controller.h"

namespace Korvane {
using namespace GameSettings;

// clang-format off
const SupplyKind Medkits{.Perk = PerkType::Corpsman, .Call = "DeployMedkit", .Template = "DeployableMedkit",
                         .Cooldown = 1, .ReplenishTime = 40, .HealAmount = 30};
const SupplyKind MedicBags{.Perk = PerkType::FieldMedic, .Call = "DeployMedicBag", .Template = "MedicBag",
                           .Cooldown = 10, .HealAmount = 10};
const SupplyKind AmmoBoxes{.Perk = PerkType::Support, .Call = "DeployAmmoBox", .Template = "SupportAmmoBox",
                           .Cooldown = 1.5f, .ReplenishTime = 40, .Count = 3};
// clang-format on

/// Makes room for a new object: if the quota is full, destroys its oldest object.
void DestroyOldestIfFull(Quota& quota)
{
    if (!quota.IsFull())
        return;
    if (const auto oldest = NetworkIdentity::Find(quota.OldestId()))
        NetworkObjects::Destroy(oldest->Object());
    // Each object counts for at least a second, even if it is destroyed before. Otherwise, a player's machine could create any number.
    if (quota.IsFull())
        throw Error("A player has created too many objects within a second");
}

void DeployableSupplies::OnCreate() { ReceiveOnMaster(m_Kind.Call, &DeployableSupplies::Deploy, From::Owner); }

void DeployableSupplies::SetUp(const PlayerKit& kit)
{
    if (!m_Kind.HasStock())
        return;
    const int bonusCount = static_cast<int>(std::nearbyint(kit.LevelBonus(PerkStat::Supplies)));
    SetStock(m_Kind.Count + bonusCount, m_Kind.ReplenishTime * (1 + kit.LevelBonus(PerkStat::SupplyRefillTime)));
}

void DeployableSupplies::Use(const PlayerKit& kit)
{
    Send(m_Kind.Call, To::Master, m_Kind.HealAmount * (1 + kit.LevelBonus(PerkStat::Healing)));
    if (m_Kind.HasStock())
        ConsumeOne();
    StartCooldown(m_Kind.Cooldown * (1 + kit.LevelBonus(PerkStat::SupplyCooldown)));
}

/// Throws the supplies forward from the muzzle of the player's weapon. Runs on the master.
void DeployableSupplies::Deploy(float healAmount)
{
    constexpr float MinImpulse = 4, MaxImpulse = 7;
    DestroyOldestIfFull(m_Deployed);
    const auto& muzzle = *Get<PlayerController>()->m_ShootPoint;
    auto& supplies = NetworkObjects::Create(m_Kind.Template, muzzle.Position());
    const auto deployable = supplies.Get<Item::IDeployable>();
    deployable->m_DeployerViewID = ViewId();
    // The amount comes from the player's machine, which could send any number. The highest perk level is the limit.
    const float maxFactor = 1 + PerkChange({.perkType = m_Kind.Perk, .level = MaxPerkLevel}, PerkStat::Healing);
    deployable->m_HealAmount = std::clamp(healAmount, 0.0f, m_Kind.HealAmount * maxFactor);
    // A privilege of the perk lets the healing exceed the maximum health, at most by this share of the maximum.
    deployable->m_MaxOverHealShare = PrivilegeBonusOf(OwnerNumber(), PerkStat::OverHeal);
    supplies.Get<Body>()->AddImpulse(muzzle.Right() * Random::Float(MinImpulse, MaxImpulse));
    m_Deployed.Add(supplies.Get<NetworkIdentity>()->Id());
}
}
