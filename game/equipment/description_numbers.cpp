#include "game/equipment/description_numbers.h"

#include "game/equipment/gadget_table.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"

namespace Korvane {
namespace {
using namespace GameSettings;

constexpr float Percent(float share) { return share * 100; }

/// By the text keys of `items.inc`.
const std::map<std::string_view, std::vector<float>> Numbers = {
    {"BallisticHelmet", {Armor::BallisticHelmetArmor, Percent(Armor::BallisticHelmetAbsorptionRate)}},
    {"LightWeightArmor", {Armor::LightWeightArmor, Percent(Armor::LightWeightArmorAbsorptionRate)}},
    {"BallisticArmor",
     {Armor::BallisticArmor, Percent(Armor::BallisticArmorAbsorptionRate),
      Percent(Armor::BallisticArmorMoveSpeedPenaltyValue)}},
    {"HeavyArmor",
     {Armor::HeavyArmor, Percent(Armor::HeavyArmorAbsorptionRate), Percent(Armor::HeavyArmorMoveSpeedPenaltyValue)}},
    {"AmmoVest",
     {Armor::AmmoVestArmor, Percent(Armor::AmmoVestAbsorptionRate), Percent(Armor::AmmoVestExtraAmmoBonusValue),
      Percent(Armor::AmmoVestMoveSpeedPenaltyValue)}},
    {"GrenadeVest",
     {Armor::GrenadeVestArmor, Percent(Armor::GrenadeVestAbsorptionRate), Armor::GrenadeVestExtraGrenadeBonusValue}},
    {"CTHV", {Armor::CTHVArmor, Percent(Armor::CTHVAbsorptionRate), Percent(Armor::CTHVMoveSpeedPenaltyValue)}},
    {"CombatArmor",
     {Armor::CombatArmor, Percent(Armor::CombatArmorAbsorptionRate), Percent(Armor::CombatArmorExtraAmmoBonusValue),
      Percent(Armor::CombatArmorMoveSpeedPenaltyValue)}},
    {"bandage", {ItemBandageHealAmount, ItemBandageHealItems}},
    {"firstAidKitSmall", {ItemMedkitSmallHealAmount, ItemMedkitSmallHealItems}},
    {"firstAidKit", {ItemMedkitHealAmount, ItemMedkitHealItems}},
    {"BallisticShield", {Percent(Shield::BallisticShield::ProtectionValue)}},
    {"LightweightShield",
     {Percent(Shield::LightweightShield::ProtectionValue), Percent(Shield::LightweightShield::MoveSpeedBonusValue)}},
    {"HeatResistanceShield",
     {Percent(Shield::HeatResistanceShield::ProtectionValue),
      Percent(Shield::HeatResistanceShield::HeatProtectionValue)}},
    {"StunShield", {Percent(Shield::StunShield::ProtectionValue), Shield::StunShield::FlashEmittorReuseTime}},
    {"extraHealth", {CharacterGadgetExtraHealthBonusValue}},
    {"extraArmor", {CharacterGadgetExtraArmorBonusValue}},
    {"extraGrenade", {CharacterGadgetExtraGrenadeBonusValue}},
    {"extraMed", {Percent(CharacterGadgetExtraMedBonusValue)}},
    {"reconBoots", {Percent(CharacterGadgetReconBootsDodgeSpeedBonusValue), CharacterGadgetReconBootsDodgeBonusValue}},
    {"extraAmmo", {Percent(CharacterGadgetExtraAmmoBonusValue)}},
    {"reloadBoost", {Percent(CharacterGadgetReloadBoostBonusValue)}},
    {"BlastProtection", {Percent(CharacterGadgetBlastProtectionBonusValue)}},
    {"FlameProtection",
     {Percent(CharacterGadgetFlameProtectionBonusValue),
      Percent(CharacterGadgetFlameProtectionBurnProtectionBonusValue)}},
    {"PenetrateProtection", {Percent(CharacterGadgetPenetrateProtectionBonusValue)}},
    {"LessVisibility", {Percent(CharacterGadgetLessVisibilityBonusValue)}},
    {"MoreCriticalHit", {CharacterGadgetMoreCriticalHitBonusValue}},
    {"ReloadProtection", {Percent(CharacterGadgetReloadProtectionBonusValue)}},
    {"ExtraAccuracy", {Percent(CharacterGadgetExtraAccuracyBonusValue)}},
    {"ExtraDamage", {Percent(CharacterGadgetExtraDamageBonusValue)}},
    {"HealthRegeneration", {CharacterGadgetHealthRegenerationBonusValue}},
    {"ArmorRegeneration", {CharacterGadgetArmorRegenerationBonusValue}},
    {"ExtraArmorDamageIgnore", {CharacterGadgetExtraArmorDamageIgnoreBonusValue}},
    {"MoreAmmoPickup", {Percent(CharacterGadgetMoreAmmoPickupBonusValue)}},
    {"MoreStoppingPower", {CharacterGadgetMoreStoppingPowerBonusValue}},
    {"GlobalDamageResistance", {Percent(CharacterGadgetGlobalDamageResistanceBonusValue)}},
    {"MoreEXP", {Percent(CharacterGadgetMoreEXPBonusValue)}},
    {"FasterRespawn", {Percent(CharacterGadgetFasterRespawnBonusValue)}},
    {"DodgeProtection", {Percent(CharacterGadgetDodgeProtectionBonusValue)}},
    {"MoreStamina", {Percent(CharacterGadgetMoreStaminaBonusValue)}},
    {"StaminaRegeneration", {Percent(CharacterGadgetStaminaRegenerationBonusValue)}},
};

std::vector<float> NumbersOf(std::string_view text)
{
    const auto gadgets = GadgetTable();
    const auto gadget = std::ranges::find(gadgets, text, &GadgetEntry::Text);
    if (gadget == gadgets.end()) {
        const auto found = Numbers.find(text);
        return found == Numbers.end() ? std::vector<float>() : found->second;
    }
    std::vector<float> numbers;
    for (const auto& effect : gadget->Effects) {
        if (effect.Stat != WeaponStat::None)
            numbers.push_back(effect.Promised());
    }
    return numbers;
}
}

std::vector<float> DescriptionNumbers(const ItemEntry& item)
{
    // Some items share a description, but not its numbers.
    const auto numbers = NumbersOf(item.Text);
    return numbers.empty() ? NumbersOf(item.DescribedBy) : numbers;
}
}
