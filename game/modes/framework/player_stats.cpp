#include "game/battle/in_game_manager.h"
#include "game/characters/player_perk.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/bonuses.h"

// How strong the player at this machine is: a base, and then each thing that he has learned, wears or bought, in this
// order.

namespace Korvane {
using namespace Bonuses;
using namespace GameSettings;

namespace {
constexpr PerkBonus HealthBonuses[] = {
    {PerkType::Juggernaut, PerkJuggernautExtraHealthBonusValue},
    {PerkType::Shotgunner, PerkShotgunnerExtraHealthBonusValue, false},
    {PerkType::Specialist, PerkSpecialistExtraHealthBonusValue},
    {PerkType::FieldMedic, PerkFieldMedicExtraHealthBonusValue},
    {PerkType::Support, PerkSupportExtraHealthBonusValue},
    {PerkType::CQCSpecialist, PerkCQCSpecialistExtraHealthBonusValue},
    {PerkType::Shield, PerkShieldExtraHealthBonusValue},
    {PerkType::Corpsman, PerkCorpsmanExtraHealthBonusValue},
};
constexpr PerkBonus ArmorBonuses[] = {    // but for `Juggernaut`, whose armour has two
    {PerkType::Specialist, PerkSpecialistExtraArmorBonusValue},
    {PerkType::FieldMedic, PerkFieldMedicExtraArmorBonusValue},
    {PerkType::Support, PerkSupportExtraArmorBonusValue},
    {PerkType::CQCSpecialist, PerkCQCSpecialistExtraArmorBonusValue},
    {PerkType::Shield, PerkShieldExtraArmorBonusValue},
    {PerkType::Corpsman, PerkCorpsmanExtraArmorBonusValue},
};
constexpr PerkBonus SpeedShares[] = {
    {PerkType::Juggernaut, -PerkJuggernautMoveSpeedPenaltyValue, false},
    {PerkType::AssaultRecon, PerkAssaultReconMoveSpeedBonusValue, false},
    {PerkType::Specialist, PerkSpecialistMoveSpeedBonusValue},
    {PerkType::Infiltrator, PerkInfiltratorMoveSpeedBonusValue},
    {PerkType::FieldMedic, PerkFieldMedicMoveSpeedBonusValue, false},
    {PerkType::CQCSpecialist, PerkCQCSpecialistMoveSpeedBonusValue, false},
    {PerkType::Corpsman, PerkCorpsmanMoveSpeedBonusValue, false},
    {PerkType::HeavyWeapon, -PerkHeavyWeaponMoveSpeedPenaltyValue, false},
};
constexpr PerkBonus GrenadeBonuses[] = {
    {PerkType::Specialist, PerkSpecialistExtraGrenadeBonusValue, false},
    {PerkType::Demolition, PerkDemolitionExtraGrenadeBonusValue, false},
    {PerkType::Infiltrator, PerkInfiltratorExtraGrenadeBonusValue, false},
    {PerkType::FieldMedic, PerkFieldMedicExtraGrenadeBonusValue, false},
    {PerkType::Support, PerkSupportExtraGrenadeBonusValue, false},
    {PerkType::Corpsman, PerkCorpsmanExtraGrenadeBonusValue, false},
    {PerkType::Grenadier, PerkGrenadierExtraGrenadeBonusValue, false},
};
constexpr PerkBonus MedBonuses[] = {
    {PerkType::FieldMedic, PerkFieldMedicExtraMedBonusValue, false},
    {PerkType::Infiltrator, PerkInfiltratorExtraMedBonusValue, false},
};

/// What each kind of armour is worth. Anything else counts as the last row.
struct ArmorKind {
    Equipment Item;
    float Points;
    float AbsorptionRate;
    float SpeedPenalty = 0;    // share
};
constexpr ArmorKind ArmorKinds[] = {
    {Equipment::Armor_BallisticHelmet, Armor::BallisticHelmetArmor, Armor::BallisticHelmetAbsorptionRate},
    {Equipment::Armor_LightWeightArmor, Armor::LightWeightArmor, Armor::LightWeightArmorAbsorptionRate},
    {Equipment::Armor_BallisticArmor, Armor::BallisticArmor, Armor::BallisticArmorAbsorptionRate, Armor::BallisticArmorMoveSpeedPenaltyValue},
    {Equipment::Armor_HeavyArmor, Armor::HeavyArmor, Armor::HeavyArmorAbsorptionRate, Armor::HeavyArmorMoveSpeedPenaltyValue},
    {Equipment::Armor_AmmoVest, Armor::AmmoVestArmor, Armor::AmmoVestAbsorptionRate, Armor::AmmoVestMoveSpeedPenaltyValue},
    {Equipment::Armor_GrenadeVest, Armor::GrenadeVestArmor, Armor::GrenadeVestAbsorptionRate},
    {Equipment::Armor_CTHV, Armor::CTHVArmor, Armor::CTHVAbsorptionRate, Armor::CTHVMoveSpeedPenaltyValue},
    {Equipment::Armor_CombatArmor, Armor::CombatArmor, Armor::CombatArmorAbsorptionRate, Armor::CombatArmorMoveSpeedPenaltyValue},
    {Equipment::None, Armor::DefaultArmor, Armor::DefaultArmorAbsorptionRate},
};
constexpr float ArmorWhereNoneIsAllowed = 100;

const PerkEquipment& Loadout() { return PlayerDataManager::SavedData().GetPerkEquipment(GlobalData::ActivePerk->perkType); }

const ArmorKind& Worn()
{
    const auto kind = std::find_if(std::begin(ArmorKinds), std::end(ArmorKinds), [](const auto& row) { return row.Item == Loadout().Armor; });
    return kind == std::end(ArmorKinds) ? *std::prev(kind) : *kind;
}

float Level(CharacterUpgradeType upgrade)
{
    return static_cast<float>(PlayerDataManager::SavedData().GetCharacterUpgrade(upgrade).Level);
}

/// Grows by a share for each gadget, in whole steps.
float Grown(float value, float share, int gadgets)
{
    for (int i = 0; i < gadgets; ++i)
        value += std::trunc(value * share);
    return value;
}
}

float GameModeBase::GetPlayerHealth() const
{
    float health = 100;
    if (InGameManager::Instance().HasAbility(AbilityType::BackupPlan))
        health += AbilityBackupPlanBonusValue;
    if (AllowCharacterUpgrades())
        health += Level(CharacterUpgradeType::EnhanceHealth) * CharacterUpgradeHealthFactor;
    health += static_cast<float>(CountGadgets(Equipment::CharacterGadget_ExtraHealth1)) * CharacterGadgetExtraHealthBonusValue;
    health += ForPerk(HealthBonuses);
    PlayerPerk::ForEachTactician([&](float level) { health += PerkTacticianHealthBonusValue * level * 100; });
    health += Learned(Skill::ToughSkin);
    if (GlobalData::ActivePerk->tier >= 1)
        health += Tier1HealthBonus;
    if (HasPrivilege(PerkType::Juggernaut))
        health += health * PrivilegeJuggernautHealthBonus;
    if (HasPrivilege(PerkType::Shotgunner))
        health += PrivilegeShotgunnerHealthBonus;
    InGameManager::UpdateBestVital(health);
    return health;
}

float GameModeBase::GetArmor(float juggernautBonus, float skillBonus) const
{
    float armor = AllowArmor() ? Worn().Points : ArmorWhereNoneIsAllowed;
    if (AllowCharacterUpgrades())
        armor += Level(CharacterUpgradeType::EnhanceArmor) * CharacterUpgradeArmorFactor;
    armor += static_cast<float>(CountGadgets(Equipment::CharacterGadget_ExtraArmor1)) * CharacterGadgetExtraArmorBonusValue;
    const auto& perk = *GlobalData::ActivePerk;
    armor += perk.perkType == PerkType::Juggernaut ? juggernautBonus * static_cast<float>(perk.level) : ForPerk(ArmorBonuses);
    PlayerPerk::ForEachTactician([&](float level) { armor += PerkTacticianArmorBonusValue * level * 100; });
    armor += skillBonus;
    if (perk.tier >= 2)
        armor += Tier2ArmorBonus;
    if (HasPrivilege(PerkType::Juggernaut))
        armor += armor * PrivilegeJuggernautArmorBonus;
    return armor;
}

float GameModeBase::GetPlayerArmor() const { return GetArmor(PerkJuggernautStartingArmorBonusValue, Learned(Skill::Preparation)); }
float GameModeBase::GetPlayerMaxArmor() const { return GetArmor(PerkJuggernautExtraArmorBonusValue, Learned(Skill::MoreArmor)); }

float GameModeBase::GetPlayerArmorAbsorptionRate() const
{
    float rate = AllowArmor() ? Worn().AbsorptionRate : Armor::DefaultArmorAbsorptionRate;
    if (GlobalData::ActivePerk->perkType == PerkType::Juggernaut)
        rate += PerkJuggernautDamageAbsorptionBonusValue;
    return rate + Learned(Skill::AdvancedArmor);
}

float GameModeBase::GetPlayerMoveSpeed() const
{
    float speed = 0.3f;
    speed -= speed * Worn().SpeedPenalty;
    if (Loadout().DedicatedEquipment == Equipment::Shield_LightweightShield)
        speed += speed * Shield::LightweightShield::MoveSpeedBonusValue;
    speed += speed * ForPerk(SpeedShares);
    return speed + speed * Learned(Skill::Sprint);
}

float GameModeBase::GetPlayerMaxStamina() const
{
    const float stamina = Grown(100, CharacterGadgetMoreStaminaBonusValue, CountGadgets(Equipment::CharacterGadget_MoreStamina1));
    return AllowCharacterUpgrades() ? stamina + stamina * Level(CharacterUpgradeType::Stamina) * CharacterUpgradeStaminaFactor : stamina;
}

float GameModeBase::GetPlayerStaminaRecoveryAmount() const
{
    return Grown(20, CharacterGadgetStaminaRegenerationBonusValue, CountGadgets(Equipment::CharacterGadget_StaminaRegeneration1));
}

int GameModeBase::GetMaxGrenades() const
{
    int grenades = 2 + CountGadgets(Equipment::CharacterGadget_ExtraGrenade1) * CharacterGadgetExtraGrenadeBonusValue;
    if (InGameManager::Instance().HasAbility(AbilityType::ExplosivePouch))
        grenades += AbilityExplosivePouchExtraGrenades;
    if (AllowPerkBonuses()) {
        grenades += static_cast<int>(ForPerk(GrenadeBonuses));
        PlayerPerk::ForEachTactician([&](float) { grenades += PerkTacticianExtraGrenadeBonusValue; });
    }
    if (AllowArmor() && Loadout().Armor == Equipment::Armor_GrenadeVest)
        grenades += Armor::GrenadeVestExtraGrenadeBonusValue;
    return grenades;
}

float GameModeBase::GetExtraMedAmount() const
{
    float amount = static_cast<float>(CountGadgets(Equipment::CharacterGadget_ExtraMed1)) * CharacterGadgetExtraMedBonusValue;
    if (InGameManager::Instance().HasAbility(AbilityType::MedicalPouch))
        amount += AbilityMedicalPouchExtraHealItems;
    return AllowPerkBonuses() ? amount + ForPerk(MedBonuses) : amount;
}

int GameModeBase::GetPlayerRespawnTime() const
{
    const auto difficulty = GlobalData::Difficulty;
    int time = difficulty == Difficulty::UltraNightmare ? 60 : difficulty == Difficulty::HellsHighway ? 90 : 30;
    for (int i = 0; i < CountGadgets(Equipment::CharacterGadget_FasterRespawn1); ++i)
        time -= static_cast<int>(static_cast<float>(time) * CharacterGadgetFasterRespawnBonusValue);
    PlayerPerk::ForEachTactician([&](float level) {
        time -= static_cast<int>(std::floor(static_cast<float>(time) * PerkTacticianRespawnBonusValue * level));
    });
    return time;
}
}
