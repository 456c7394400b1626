#include "game/items/deployables.h"

#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/characters/healing.h"
#include "game/player/player_controller.h"

namespace Korvane::Item {
namespace {
constexpr float ArmingSeconds = 0.4f, PulseSeconds = 3;
}

void DeployableItem::OnEnable()
{
    MasterControlledItemBase::OnEnable();
    m_CoArm = Start(CoArm());
}

Routine DeployableItem::CoArm() { co_await Seconds(ArmingSeconds); }

bool DeployableMedkit::OnPickup(PlayerController& player)
{
    const bool isWhole = player.Health().FullHealth() && (!player.Armor() || player.Armor()->Full());
    if (!CanPickup() || isWhole)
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

Routine MedicBag::CoHealing()
{
    while (true) {
        co_await Seconds(PulseSeconds);
        for (const auto& player : InGameManager::Instance().GetAlivePlayers()) {
            if (player->GetDistance(Object().Position()) <= m_HealRange)
                HealAndRepair(player->Health(), m_DeployerViewID, m_HealAmount, HealthHealType::MedicBag, m_OverHeal);
        }
    }
}
}
