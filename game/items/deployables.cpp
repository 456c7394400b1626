#include "game/items/deployables.h"

#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/characters/healing.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane::Item {
namespace {
constexpr float PickupDelay = 0.4f;    // seconds
constexpr float HealInterval = 3;      // seconds
}

void DeployableItem::OnEnable()
{
    MasterControlledItemBase::OnEnable();
    m_CoDelayPickup = Start(CoDelayPickup());
}

/// Runs as long as the item can't be picked up.
Routine DeployableItem::CoDelayPickup() { co_await Seconds(PickupDelay); }

/// Heals the player who takes the medkit, and repairs the armor. Returns whether it was taken. It can't be taken just after it was thrown
/// down, or by a player who doesn't need it.
bool DeployableMedkit::OnPickup(PlayerController& player)
{
    const bool needsHealing = !player.Health().IsFull();
    const bool needsRepair = player.Armor() && !player.Armor()->IsFull();
    if (!CanPickup() || (!needsHealing && !needsRepair))
        return false;
    HealAndRepair(player.Health(), m_DeployerViewID, m_HealAmount, HealthHealType::DeployableMedkit);
    return true;
}

bool SupportAmmoBox::OnPickup(PlayerController& player)
{
    const auto needsAmmo = [](const Weapon::WeaponBase* weapon) { return weapon && weapon->CanPickupAmmo(); };
    if (!CanPickup() || (!needsAmmo(player.CurrentWeapon()) && !needsAmmo(player.AltWeapon())))
        return false;
    player.SendTo(player.OwnerNumber(), "GiveAmmo", m_DeployerViewID, static_cast<uint8_t>(AmmoGiveType::SupportAmmoBox));
    return true;
}

void MedicBag::OnEnable()
{
    if (IsMaster())
        Start(CoHealing());
}

/// Runs on the master. Heals all players near the bag every few seconds, and repairs their armor. `m_MaxOverHealShare` is how far their
/// health may exceed its maximum.
Routine MedicBag::CoHealing()
{
    while (true) {
        co_await Seconds(HealInterval);
        for (const auto& player : InGameManager::Instance().GetAlivePlayers()) {
            if (player->GetDistance(Object().Position()) <= m_HealRange)
                HealAndRepair(player->Health(), m_DeployerViewID, m_HealAmount, HealthHealType::MedicBag, m_MaxOverHealShare);
        }
    }
}
}
