#include "game/items/pick_ups.h"

#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/match_counters.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/armor.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/weapons/weapon_base.h"

namespace Korvane::Item {
namespace {
// Multipliers for the amounts of armor and medikits, from the easiest difficulty to the hardest.
constexpr float DifficultyFactors[] = {1.5f, 1, 1, 0.25f, 0.125f, 0.1f, 0};
constexpr float FactorWithoutDifficulty = DifficultyFactors[0];

PlayerController& Player() { return *PlayerController::Instance(); }

float ScaledByDifficulty(float amount) { return amount * ByDifficultyOr(FactorWithoutDifficulty, DifficultyFactors); }

/// Adds the bonus EXP that the player's perk gives for a pick-up, even in matches where perk bonuses are switched off.
void AddPickupEXP()
{
    const float bonus = PerkChange(Player().m_Kit.Perk, PerkStat::PickupEXP);
    InGameManager::Instance().m_PerkBonusEXP += static_cast<int>(bonus);
}

void PlaySound(const char* sound) { AudioManager::PlaySoundOneShot(Sound(sound)); }

void RepairArmorBySkill()
{
    const float amount = Player().m_Kit.Bonus(Skill::ArmorCollector);
    if (amount > 0 && Player().Armor())
        Player().Armor()->Repair(Player().ViewId(), amount, ArmorRepairType::SkillArmorCollector);
}
}

/// Gives ammo for both weapons. Returns false, and leaves the item on the ground, if neither weapon needs ammo.
bool ItemAmmo::OnPickup()
{
    const auto weapons = Player().Weapons();
    if (std::ranges::none_of(weapons, &Weapon::WeaponBase::CanPickupAmmo))
        return false;
    for (auto* weapon : weapons)
        weapon->GiveAmmo(AmmoGiveType::AmmoBox);
    PlaySound("PickupAmmoSound");
    RepairArmorBySkill();    // with the skill `ArmorCollector`, ammo also repairs armor
    return true;
}

/// Repairs the armor. The player always takes the item, even if the armor is full.
bool ItemArmor::OnPickup()
{
    const float skillFactor = 1 + Player().m_Kit.Bonus(Skill::ArmorPlate);
    const float amount = ScaledByDifficulty(m_Amount) * skillFactor;
    AddPickupEXP();
    if (auto* armor = Player().Armor())
        armor->Repair(Player().ViewId(), amount, ArmorRepairType::ItemPickup);
    return true;
}

bool ItemMedikit::OnPickup()
{
    AddPickupEXP();
    Player().Health().Heal(Player().ViewId(), ScaledByDifficulty(m_Amount), HealthHealType::ItemPickup);
    return true;
}

bool ItemFullMedikit::OnPickup()
{
    AddPickupEXP();
    Player().Health().Heal(Player().ViewId(), Player().Health().MaxValue(), HealthHealType::ItemPickup);
    PlaySound("PickupMedikitSound");
    return true;
}

/// Returns false, and leaves the grenade on the ground, if the player can't carry more.
bool ItemGrenade::OnPickup()
{
    auto& supplies = Player().Supplies();
    const int grenadeCount = static_cast<int>(supplies.Grenades().size());
    if (grenadeCount >= supplies.m_MaxGrenades)
        return false;
    supplies.AddGrenade(m_GrenadeType);
    PlaySound("PickupGrenadeSound");
    return true;
}

bool ItemCash::OnPickup()
{
    ++InGameManager::Instance().m_CollectedCash;
    PlaySound("PickupCashSound");
    VFXGenerator::Instance().CreateCashText(GameSettings::ItemCashAmount, Object().Position());
    return true;
}

bool ItemHalloweenSoul::OnPickup()
{
    ++InGameManager::Instance().m_CollectedSouls;
    PlaySound("PickupSoulSound");
    return true;
}

void ItemChristmasGiftbox::OnPooledObjectAfterActive()
{
    const int allowedGifts = GiftsLeftToday(PlayerDataManager::SavedData(), GlobalData::WorldDateTime);
    if (InGameManager::Instance().m_CollectedGifts >= allowedGifts)
        InGamePoolManager::Instance().Return(Object());
}

bool ItemChristmasGiftbox::OnPickup()
{
    ++InGameManager::Instance().m_CollectedGifts;
    PlaySound("PickupMedikitSound");
    return true;
}
}
