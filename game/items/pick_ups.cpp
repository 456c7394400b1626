#include "game/items/pick_ups.h"

#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/match_counters.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/armor.h"
#include "game/characters/character_ui.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"

namespace Korvane::Item {
namespace {
constexpr float DifficultyFactors[] = {1.5f, 1, 1, 0.25f, 0.125f, 0.1f, 0};    // of armour and medical kits

PlayerController& Player() { return *PlayerController::Instance(); }

float Scaled(float amount) { return amount * ByDifficultyOr(DifficultyFactors[0], DifficultyFactors); }

/// Also where his perk doesn't count.
void RewardPickup() { InGameManager::Instance().m_PerkBonusEXP += static_cast<int>(PerkChange(Player().m_Kit.Perk, PerkStat::PickupEXP)); }

void PlayPickup(const char* sound) { AudioManager::PlaySoundOneShot(Sound(sound)); }
}

bool ItemAmmo::OnPickup()
{
    auto* current = Player().CurrentWeapon();
    Weapon::WeaponBase* const weapons[] = {current, Player().AltWeapon()};
    if (std::none_of(std::begin(weapons), std::end(weapons), [](auto* weapon) { return weapon && weapon->CanPickupAmmo(); }))
        return false;
    constexpr int NoDeployer = -1;
    for (auto* weapon : weapons) {
        if (weapon)
            weapon->GiveAmmo(NoDeployer, AmmoGiveType::AmmoBox);
    }
    if (current)
        Player().CharacterUI().SetAmmoText(*current, AmmoTextFormat::All);
    PlayPickup("PickupAmmoSound");
    if (const float repair = Player().m_Kit.Of(Skill::ArmorCollector); repair > 0 && Player().Armor())
        Player().Armor()->Repair(Player().ViewId(), repair, ArmorRepairType::SkillArmorCollector);
    return true;
}

bool ItemArmor::OnPickup()
{
    const float amount = Scaled(m_Amount) * (1 + Player().m_Kit.Of(Skill::ArmorPlate));
    RewardPickup();
    if (auto* armor = Player().Armor())
        armor->Repair(Player().ViewId(), amount, ArmorRepairType::ItemPickup);
    return true;
}

bool ItemMedikit::OnPickup()
{
    RewardPickup();
    Player().Health().Heal(Player().ViewId(), Scaled(m_Amount), HealthHealType::ItemPickup);
    return true;
}

bool ItemFullMedikit::OnPickup()
{
    RewardPickup();
    Player().Health().Heal(Player().ViewId(), Player().Health().MaxValue(), HealthHealType::ItemPickup);
    PlayPickup("PickupMedikitSound");
    return true;
}

bool ItemGrenade::OnPickup()
{
    if (static_cast<int>(Player().Supplies().Grenades().size()) >= Player().Supplies().m_MaxGrenades)
        return false;
    Player().Supplies().AddGrenade(m_GrenadeType);
    PlayPickup("PickupGrenadeSound");
    return true;
}

bool ItemCash::OnPickup()
{
    ++InGameManager::Instance().m_CollectedCash;
    PlayPickup("PickupCashSound");
    VFXGenerator::Instance().CreateCashText(GameSettings::ItemCashAmount, Object().Position());
    return true;
}

bool ItemHalloweenSoul::OnPickup()
{
    ++InGameManager::Instance().m_CollectedSouls;
    PlayPickup("PickupSoulSound");
    return true;
}

void ItemChristmasGiftbox::OnPooledObjectAfterActive()
{
    const int left = GiftsLeftToday(PlayerDataManager::SavedData(), GlobalData::WorldDateTime);
    if (InGameManager::Instance().m_CollectedGifts >= left)
        InGamePoolManager::Instance().Return(Object());
}

bool ItemChristmasGiftbox::OnPickup()
{
    ++InGameManager::Instance().m_CollectedGifts;
    PlayPickup("PickupMedikitSound");
    return true;
}
}
