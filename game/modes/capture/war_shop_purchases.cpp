// The effects of purchases in the war shop. Some happen on the master only, others on each player's machine.

#include "engine/room/network_objects.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/armor.h"
#include "game/frame/audio_manager.h"
#include "game/items/master_controlled_item_box.h"
#include "game/kinds/items.h"
#include "game/modes/capture/tarvex_mode_base.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/player/player_controller.h"
#include "game/weapons/guided_missile.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr float MissileInterval = 2;    // seconds between two missiles, and from the purchase to the first one
constexpr float PlaneInterval = 3;      // seconds between the two planes; the first one comes immediately
constexpr int CruiseMissileCount = 1, ClusterBombCount = 2;
constexpr float MissileHeight = 30;                                      // units above the master's player, where missiles appear
constexpr float CruiseMissileDistance = 10, ClusterBombDistance = 15;    // units from the master's player to the target

struct WeaponChance {
    Equipment Weapon;
    int Percent;    // the box tries the weapons in their order; if all fail, it drops the likeliest one
};
const std::vector<WeaponChance> GrenadeLaunchers = {{Weapon_M79, 20}, {Weapon_M320, 15}, {Weapon_HK69, 10}, {Weapon_XM25, 1},
                                                    {Weapon_3GL, 5},  {Weapon_MK13, 5},  {Weapon_M32, 1}};
const std::vector<WeaponChance> RocketLaunchers = {{Weapon_M72, 20}, {Weapon_RPG7, 10}, {Weapon_PZF3, 5},
                                                   {Weapon_AT4, 5},  {Weapon_MK153, 1}, {Weapon_M202, 1}};

/// Drops a single box for all players together. It contains one of these weapons, chosen by their chances.
void DropWeapons(const std::vector<WeaponChance>& weapons)
{
    AudioManager::PlaySound(Sound("HelicopterFlyBySound"));
    auto& content = GameModeBase::CreateMasterSupplyBox().m_ItemDropInfoList;
    content.clear();    // without the usual items of such a box
    for (const auto& [weapon, percent] : weapons)
        content.push_back({InGamePoolManager::Instance().GetWeaponPoolName(weapon), percent});
}
}

/// Called on the master for each purchase. Improves the army or all players by one level, or delivers the item.
void TarvexModeBase::HandleWarShopPurchase(WarShopItem item)
{
    const auto& offer = OfferOf(item);
    auto& shop = WarShopManager::Instance();
    if (offer.ArmyUpgrade) {
        shop.UnitData(UnitTeam::Ally).IncreaseLevel(*offer.ArmyUpgrade);
    } else if (offer.PlayerUpgrade) {
        Send("IncreasePlayerUpgradeLevel", To::All, item);
    } else {
        shop.CloseWithoutSound();    // so that the buyer sees the delivery; only the master's player can buy
        Deliver(item);
    }
}

/// Delivers an item that the host has bought. Runs on the host's machine, which is the master.
void TarvexModeBase::Deliver(WarShopItem item)
{
    switch (item) {
    case WarShopItem::CruiseMissile: Start(CoLaunchMissiles("CruiseMissile", CruiseMissileCount, CruiseMissileDistance)); break;
    case WarShopItem::ClusterStrike: Start(CoLaunchMissiles("ClusterBomb", ClusterBombCount, ClusterBombDistance)); break;
    case WarShopItem::CloseAirSupport: Start(CoSpawnCloseAirSupport()); break;
    case WarShopItem::HMGV: SpawnVehicle(UnitTeam::Ally, FieldUnit::HMGV, m_AllySpawnPoint->Position()); break;
    case WarShopItem::IFV: SpawnVehicle(UnitTeam::Ally, FieldUnit::IFV, m_AllySpawnPoint->Position()); break;
    case WarShopItem::HMGVAirDrop: DropAllyVehicle(FieldUnit::HMGV); break;
    case WarShopItem::IFVAirDrop: DropAllyVehicle(FieldUnit::IFV); break;
    case WarShopItem::LightGunShip: SpawnAllyLightGunship(); break;
    case WarShopItem::GrenadeLauncher: DropWeapons(GrenadeLaunchers); break;
    case WarShopItem::RocketLauncher: DropWeapons(RocketLaunchers); break;
    default: Send("TarvexModeSupply", To::All, GetSupplyAirDropPosition(), item);    // supplies, which each player gets
    }
}

/// Launches missiles one after the other. Each appears above the master's player and hits the ground `targetDistance` units to the right.
Routine TarvexModeBase::CoLaunchMissiles(const char* missileTemplate, int count, float targetDistance)
{
    AudioManager::PlaySoundOneShot(Sound("MissileLaunchSound"));    // only for the host, who has bought the missiles
    for (int i = 0; i < count; ++i) {
        co_await Seconds(MissileInterval);
        if (count == 1)    // a single missile is also heard when it appears
            AudioManager::PlaySoundOneShot(Sound("MissileLaunchSound"));
        const Vec2 playerPosition = PlayerController::Instance()->Object().Position();
        const Vec2 start = playerPosition + Vec2{0, MissileHeight};
        const auto missile = NetworkObjects::Create(missileTemplate, start).Get<Weapon::GuidedMissile>();
        missile->m_Destination = playerPosition + Vec2{targetDistance, 0};
    }
}

Routine TarvexModeBase::CoSpawnCloseAirSupport()
{
    NetworkObjects::Create("A10", m_CloseAirSupportSpawnPoint->Position());
    co_await Seconds(PlaneInterval);
    NetworkObjects::Create("A10", m_CloseAirSupportSpawnPoint->Position());
}

// Upgrades and supplies of the players, on each machine.

/// Returns the kit of the local player, with the health (`HP`) and the armor (`AP`) that were bought in the war shop. The player begins
/// with the full health, but not always with the full armor.
PlayerKit TarvexModeBase::DescribePlayer() const
{
    const float armor = WarShopManager::GetPlayerUpgrade(TarvexModePlayerUpgradeType::AP);
    auto kit = CaptureMode::DescribePlayer();
    kit.Health += WarShopManager::GetPlayerUpgrade(TarvexModePlayerUpgradeType::HP);
    kit.Armor += armor;
    kit.MaxArmor += armor;
    return kit;
}

/// Raises the level of an upgrade for the players. Runs on all machines, and immediately gives the local player what the new level adds.
void TarvexModeBase::IncreasePlayerUpgradeLevel(WarShopItem item)
{
    const auto& offer = OfferOf(item);
    const auto upgrade = offer.PlayerUpgrade;
    if (!upgrade)
        return;    // not an item that improves the players
    WarShopManager::Instance().IncreasePlayerUpgradeLevel(*upgrade);
    auto& player = *PlayerController::Instance();
    const int healer = player.ViewId();    // players heal themselves
    if (upgrade == TarvexModePlayerUpgradeType::HP) {
        player.Health().SetMaxValue(player.Health().MaxValue() + offer.ValuePerLevel);
        player.Health().Heal(healer, offer.ValuePerLevel, HealthHealType::Regeneration);
    } else if (upgrade == TarvexModePlayerUpgradeType::AP) {
        player.Armor()->SetMaxValue(player.Armor()->MaxValue() + offer.ValuePerLevel);
        player.Armor()->Repair(healer, offer.ValuePerLevel, ArmorRepairType::Regeneration);
    } else if (upgrade == TarvexModePlayerUpgradeType::QuickReplenish) {
        const float savedPercent = WarShopManager::GetPlayerUpgrade(*upgrade);
        m_ResupplyCabinetReuseTime = m_OriginalCabinetReuseTime * (1 - savedPercent / 100);
    }
}

/// Drops the bought supplies for the local player. Runs on all machines, so each player gets boxes of their own.
void TarvexModeBase::TarvexModeSupply(Vec2 position, WarShopItem item)
{
    AudioManager::PlaySound(Sound("HelicopterFlyBySound"));
    const auto drop = [&](const char* pickUp) { CreateSupplyBox(position).m_ItemDropInfoList = {{pickUp, CertainDrop}}; };
    switch (item) {
    case WarShopItem::FragGrenades:
        drop("Grenade");
        drop("Grenade");    // a second box
        break;
    case WarShopItem::BodyArmor: drop("FullArmor"); break;
    case WarShopItem::PortableMedikits: drop("FullMedikit"); break;
    default: break;
    }
}
}
