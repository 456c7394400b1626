#include "engine/room/network_objects.h"
#include "game/characters/armor.h"
#include "game/characters/character_ui.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/modes/siege/siege_mission.h"
#include "game/player/player_controller.h"

// What lies about in the tower. Whoever takes something takes it for all.

namespace Korvane {
namespace {
constexpr int Points = 10;
constexpr float Cash = 5, EXP = 10;
constexpr float MedkitHealth = 25, HelmetArmor = 25, VestArmor = 100;

void GiveAmmo()
{
    constexpr int noDeployer = -1;
    auto& player = *PlayerController::Instance();
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
    for (auto* weapon : {player.CurrentWeapon(), player.AltWeapon()}) {
        if (weapon)
            weapon->GiveAmmo(noDeployer, AmmoGiveType::AmmoBox);
    }
    if (const auto* weapon = player.CurrentWeapon())
        player.CharacterUI().SetAmmoText(*weapon, AmmoTextFormat::All);
}
}

void SiegeMission::CreateLoots(const MapBase& part)
{
    for (const auto& spot : part.LootSpots) {
        auto& loot = spot->GenerateLoot();
        loot.OnLooted().Add(this, [this](Interaction::Loot& taken) {
            std::erase(m_Loots, Ref(taken));    // it may lie in the next room soon
            Send("SyncTakeLoot", To::All, taken.LootType());
        });
        m_Loots.emplace_back(loot);
    }
}

/// What nobody took stays behind.
void SiegeMission::ClearLoots()
{
    for (const auto& loot : m_Loots)
        NetworkObjects::Destroy(loot->Object());
    m_Loots.clear();
}

void SiegeMission::SyncTakeLoot(LootType type)
{
    switch (type) {
    case LootType::AmmoBox: return GiveAmmo();
    case LootType::Medkit: return Heal(MedkitHealth);
    case LootType::ArmorHelmet: return GiveArmor(HelmetArmor);
    case LootType::ArmorVest: return GiveArmor(VestArmor);
    default: break;
    }
    const auto found = Collect(type);    // everybody counts it, though only the master's reward does
    Reward({found, Points, Cash, EXP});
    AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
    UpdateCollectedText();
}

void SiegeMission::Heal(float amount) const
{
    auto& player = *PlayerController::Instance();
    player.Health().Heal(player.ViewId(), amount * ByDifficultyOr(1.0f, m_Design.PickUpFactors), HealthHealType::ItemPickup);
    AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
}

void SiegeMission::GiveArmor(float amount) const
{
    auto& player = *PlayerController::Instance();
    player.Armor()->Repair(player.ViewId(), amount * ByDifficultyOr(1.0f, m_Design.PickUpFactors), ArmorRepairType::ItemPickup);
    AudioManager::PlaySoundOneShot(Sound("PickupArmorSound"));
}
}
