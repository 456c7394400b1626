#include "engine/room/network_objects.h"
#include "game/characters/armor.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/modes/siege/siege_mission.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

// The loot in the building. One player takes it, and all players benefit from it.

namespace Korvane {
namespace {
// The bounty for each weapon, drug or blood sample.
constexpr int BountyScore = 10;
constexpr float BountyCash = 5, BountyEXP = 10;

constexpr float MedkitHealth = 25, HelmetArmor = 25, VestArmor = 100;
constexpr float DefaultPickUpFactor = 1;    // for the difficulty `None`

/// Gives both weapons of the local player as much ammo as an ammo box brings.
void GiveAmmo()
{
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
    for (auto* weapon : PlayerController::Instance()->Weapons())
        weapon->GiveAmmo(AmmoGiveType::AmmoBox);
}
}

/// Creates the loot of a floor or room. Only the master does this, and hears when a player has taken loot.
void SiegeMission::CreateLoots(const MapBase& section)
{
    for (const auto& spot : section.LootSpots) {
        auto& loot = spot->GenerateLoot();
        loot.OnLooted().Add(this, [this](Interaction::Loot& taken) {
            std::erase(m_Loots, Ref(taken));    // the list only contains loot that nobody has taken
            Send("SyncTakeLoot", To::All, taken.LootType());
        });
        m_Loots.emplace_back(loot);
    }
}

/// Destroys the loot of the previous floor that nobody has taken.
void SiegeMission::ClearLoots()
{
    for (const auto& loot : m_Loots)
        NetworkObjects::Destroy(loot->Object());
    m_Loots.clear();
}

/// Called on all machines when a player has taken loot. Each player gets the supplies; all other loot is counted and brings a reward.
void SiegeMission::SyncTakeLoot(LootType type)
{
    switch (type) {
    case LootType::AmmoBox: GiveAmmo(); return;
    case LootType::Medkit: Heal(MedkitHealth); return;
    case LootType::ArmorHelmet: GiveArmor(HelmetArmor); return;
    case LootType::ArmorVest: GiveArmor(VestArmor); return;
    default: break;
    }
    const auto scoreMessage = AddCollected(type);
    Reward({scoreMessage, BountyScore, BountyCash, BountyEXP});     // only has an effect on the master, which rewards all players
    AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));    // such loot has no sound of its own
    UpdateCollectedText();
}

void SiegeMission::Heal(float amount) const
{
    auto& player = *PlayerController::Instance();
    const float factor = ByDifficultyOr(DefaultPickUpFactor, m_Design.PickUpFactors);
    player.Health().Heal(player.ViewId(), amount * factor, HealthHealType::ItemPickup);
    AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
}

void SiegeMission::GiveArmor(float amount) const
{
    auto& player = *PlayerController::Instance();
    const float factor = ByDifficultyOr(DefaultPickUpFactor, m_Design.PickUpFactors);
    player.Armor()->Repair(player.ViewId(), amount * factor, ArmorRepairType::ItemPickup);
    AudioManager::PlaySoundOneShot(Sound("PickupArmorSound"));
}
}
