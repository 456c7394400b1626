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
                         .RestTime = 1, .ReplenishTime = 40, .HealAmount = 30};
const SupplyKind MedicBags{.Perk = PerkType::FieldMedic, .Call = "DeployMedicBag", .Template = "MedicBag",
                           .RestTime = 10, .HealAmount = 10};
const SupplyKind AmmoBoxes{.Perk = PerkType::Support, .Call = "DeployAmmoBox", .Template = "SupportAmmoBox",
                           .RestTime = 1.5f, .ReplenishTime = 40, .Count = 3};
// clang-format on

void MakeRoom(Quota& lyingAbout)
{
    if (!lyingAbout.IsFull())
        return;
    if (const auto oldest = NetworkIdentity::Find(lyingAbout.OldestId()))
        NetworkObjects::Destroy(oldest->Object());
    if (lyingAbout.IsFull())
        throw Error("Too many things in a second");
}

void DeployableSupplies::OnCreate() { ReceiveOnMaster(m_Kind.Call, &DeployableSupplies::Deploy, From::Owner); }

void DeployableSupplies::SetUp(const PlayerKit& kit)
{
    if (m_Kind.ReplenishTime > 0)
        SetStock(m_Kind.Count + static_cast<int>(std::nearbyint(kit.Of(PerkStat::Supplies))),
                 m_Kind.ReplenishTime * (1 + kit.Of(PerkStat::SupplyRefill)));
}

void DeployableSupplies::Use(const PlayerKit& kit)
{
    Send(m_Kind.Call, To::Master, m_Kind.HealAmount * (1 + kit.Of(PerkStat::Healing)));
    if (m_Kind.ReplenishTime > 0)
        TakeOne();
    Rest(m_Kind.RestTime * (1 + kit.Of(PerkStat::SupplyWait)));
}

/// On the master: it flies forward from where the player holds his weapon.
void DeployableSupplies::Deploy(float healAmount)
{
    constexpr float Weakest = 4, Strongest = 7;    // impulse
    MakeRoom(m_Deployed);
    const auto& hand = *Get<PlayerController>()->m_ShootPoint;
    auto& thrown = NetworkObjects::Create(m_Kind.Template, hand.Position());
    const auto item = thrown.Get<Item::IDeployable>();
    item->m_DeployerViewID = ViewId();
    const float most = 1 + PerkChange({.perkType = m_Kind.Perk, .level = MaxPerkLevel}, PerkStat::Healing);
    item->m_HealAmount = std::clamp(healAmount, 0.0f, m_Kind.HealAmount * most);
    item->m_OverHeal = PrivilegeOf(OwnerNumber(), PerkStat::OverHeal);
    thrown.Get<Body>()->AddImpulse(hand.Right() * Random::Float(Weakest, Strongest));
    m_Deployed.Add(thrown.Get<NetworkIdentity>()->Id());
}
}
