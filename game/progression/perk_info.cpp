#include "game/progression/perk_info.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "engine/core/text_reader.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"

namespace Korvane {
namespace {
using namespace GameSettings;
using Texts = decltype(I18N::LanguageScheme::perk);

enum class Rounding : uint8_t { Tenth, Whole, Down, None };

/// A number of an effect: what a beginner has, and what each level adds.
struct Value {
    float Base, PerLevel;
    Rounding To = Rounding::Tenth;

    std::string At(int level) const
    {
        const float value = Base + PerLevel * static_cast<float>(level);
        const auto wide = static_cast<double>(value);
        switch (To) {
        case Rounding::Tenth: return NumberText(std::nearbyint(wide * 10) / 10);
        case Rounding::Whole: return NumberText(std::nearbyint(wide));
        case Rounding::Down: return NumberText(std::floor(wide + 1e-4));    // 0.1 ten times is 1
        case Rounding::None: break;
        }
        return NumberText(value);
    }
};
constexpr Value Percent(float share, Rounding to = Rounding::Tenth) { return {0, share * 100, to}; }
constexpr Value Points(float points, Rounding to = Rounding::Tenth) { return {0, points, to}; }
constexpr Value Fixed(float value) { return {value, 0, Rounding::None}; }

/// What fills the places of each perk's text, in the order of `PerkType`.
struct Effect {
    std::string Texts::* Text;
    std::vector<Value> Values;
};
const Effect Effects[] = {
    {&Texts::gunslingerEffect,
     {Percent(PerkGunslingerDamageBonusValue), Fixed(PerkGunslingerStoppingPowerBonusValue),
      Percent(PerkGunslingerReloadBonusValue), Percent(PerkGunslingerFireRateBonusValue),
      Points(PerkGunslingerPenetrationBonusValue), Percent(PerkGunslingerPenetrationDamageBonusValue),
      Percent(PerkGunslingerAmmoPickupBonusValue), Fixed(PerkGunslingerAmmoBonusValue * 100)}},
    {&Texts::juggernautEffect,
     {Points(PerkJuggernautExtraHealthBonusValue), Points(PerkJuggernautHealthRegenerationBonusValue),
      Points(PerkJuggernautStartingArmorBonusValue), Fixed(PerkJuggernautMoveSpeedPenaltyValue * 100),
      Fixed(PerkJuggernautDamageAbsorptionBonusValue * 100), Fixed(PerkJuggernautMaxDamageTakenValue),
      Percent(PerkJuggernautHeavyWeaponDamageBonusValue), Percent(PerkJuggernautHeavyWeaponReloadBonusValue)}},
    {&Texts::riflemanEffect,
     {Percent(PerkRiflemanDamageBonusValue), Percent(PerkRiflemanReloadBonusValue),
      Percent(PerkRiflemanTacticalSprintStaminaComsumptionBonusValue)}},
    {&Texts::shotgunnerEffect,
     {Value{PerkShotgunnerExtraDamageBonusValue * 100, PerkShotgunnerDamageBonusValue * 100},
      Percent(PerkShotgunnerFireRateBonusValue), Percent(PerkShotgunnerReloadBonusValue),
      Points(PerkShotgunnerPenetrationBonusValue), Fixed(PerkShotgunnerExtraHealthBonusValue)}},
    {&Texts::assaultReconEffect,
     {Percent(PerkAssaultReconDamageBonusValue), Points(PerkAssaultReconPenetrationBonusValue),
      Percent(PerkAssaultReconLeapingDamageReductionBonusValue), Fixed(PerkAssaultReconMoveSpeedBonusValue * 100),
      Fixed(PerkAssaultReconDodgeBonusValue)}},
    {&Texts::machineGunnerEffect,
     {Percent(PerkMachineGunnerDamageBonusValue), Percent(PerkMachineGunnerAccuracyBonusValue),
      Percent(PerkMachineGunnerReloadBonusValue), Percent(PerkMachineGunnerStandingDamageReductionBonusValue, Rounding::Whole)}},
    {&Texts::specialistEffect,
     {Percent(PerkSpecialistDamageBonusValue), Percent(PerkSpecialistReloadBonusValue),
      Points(PerkSpecialistExtraHealthBonusValue, Rounding::Down), Percent(PerkSpecialistMoveSpeedBonusValue),
      Fixed(PerkSpecialistExtraGrenadeBonusValue)}},
    {&Texts::demolitionEffect,
     {Percent(PerkDemolitionDamageBonusValue), Percent(PerkDemolitionReloadBonusValue),
      Points(PerkDemolitionPenetrationBonusValue), Percent(PerkDemolitionPenetrationDamageBonusValue),
      Percent(PerkDemolitionAmmoPickupBonusValue), Fixed(PerkDemolitionExtraGrenadeBonusValue)}},
    {&Texts::marksmanEffect,
     {Percent(PerkMarksmanDamageBonusValue), Percent(PerkMarksmanReloadBonusValue),
      Percent(PerkMarksmanPenetrationDamageBonusValue), Percent(PerkMarksmanAmmoPickupBonusValue)}},
    {&Texts::combatSniperEffect,
     {Percent(PerkCombatSniperDamageBonusValue), Percent(PerkCombatSniperRangeBonusValue),
      Percent(PerkCombatSniperFireRateBonusValue), Percent(PerkCombatSniperReloadBonusValue),
      Points(PerkCombatSniperPenetrationBonusValue), Percent(PerkCombatSniperPenetrationDamageBonusValue)}},
    {&Texts::pyromaniacEffect,
     {Percent(PerkPyromaniacDamageBonusValue), Percent(PerkPyromaniacReloadBonusValue),
      Points(PerkPyromaniacPenetrationBonusValue), Percent(PerkPyromaniacBurningDamageBonusValue),
      Fixed(PerkPyromaniacFlameDamageReductionValue * 100)}},
    {&Texts::TechnicianEffect,
     {Percent(PerkTechnicianDamageBonusValue), Points(PerkTechnicianPenetrationBonusValue),
      Points(PerkTechnicianSentryExtraHealthBonusValue, Rounding::None),
      Points(PerkTechnicianSentryRepairBonusValue, Rounding::None)}},
    {&Texts::InfiltratorEffect,
     {Percent(PerkInfiltratorDamageBonusValue), Percent(PerkInfiltratorReloadBonusValue),
      Percent(PerkInfiltratorPenetrationDamageBonusValue), Percent(PerkInfiltratorMoveSpeedBonusValue),
      Fixed(PerkInfiltratorExtraGrenadeBonusValue), Fixed(PerkInfiltratorExtraMedBonusValue * 100),
      Fixed(PerkInfiltratorLessDetectionBonusValue * 100)}},
    {&Texts::FieldMedicEffect,
     {Points(PerkFieldMedicExtraHealthBonusValue), Points(PerkFieldMedicExtraArmorBonusValue),
      Percent(PerkFieldMedicExtraHealingBonusValue), Points(PerkFieldMedicHealthRegenerationBonusValue),
      Fixed(PerkFieldMedicExtraGrenadeBonusValue), Fixed(PerkFieldMedicExtraMedBonusValue * 100),
      Fixed(PerkFieldMedicMoveSpeedBonusValue * 100)}},
    {&Texts::SupportEffect,
     {Points(PerkSupportExtraHealthBonusValue), Points(PerkSupportExtraArmorBonusValue),
      Fixed(PerkSupportExtraAmmoBonusValue * 100), Fixed(PerkSupportExtraGrenadeBonusValue),
      Points(PerkSupportAmmoBoxBonusValue, Rounding::Whole), Percent(PerkSupportAmmoBoxRedeployTimeBonusValue, Rounding::Whole),
      Percent(PerkSupportAmmoBoxReflenishTimeBonusValue, Rounding::Whole)}},
    {&Texts::CQCSpecialistEffect,
     {Points(PerkCQCSpecialistExtraHealthBonusValue), Points(PerkCQCSpecialistExtraArmorBonusValue),
      Fixed(PerkCQCSpecialistMoveSpeedBonusValue * 100), Percent(PerkCQCSpecialistDamageBonusValue),
      Points(PerkCQCSpecialistPenetrationBonusValue), Percent(PerkCQCSpecialistReloadBonusValue),
      Fixed(PerkCQCSpecialistRangePenaltyValue)}},
    {&Texts::ShieldEffect,
     {Points(PerkShieldExtraHealthBonusValue), Points(PerkShieldExtraArmorBonusValue),
      Percent(PerkShieldExtraBallisticResistanceValue), Percent(PerkShieldDamageBonusValue, Rounding::Whole),
      Points(PerkShieldPenetrationBonusValue), Percent(PerkShieldReloadBonusValue, Rounding::Whole),
      Percent(PerkShieldStoppingPowerBonusValue, Rounding::Whole)}},
    {&Texts::CorpsmanEffect,
     {Points(PerkCorpsmanExtraHealthBonusValue), Points(PerkCorpsmanExtraArmorBonusValue),
      Percent(PerkCorpsmanExtraHealingBonusValue), Points(PerkCorpsmanHealthRegenerationBonusValue),
      Fixed(PerkCorpsmanMoveSpeedBonusValue * 100), Fixed(PerkCorpsmanExtraGrenadeBonusValue),
      Percent(PerkCorpsmanCombatBonusValue),
      Value{PerkCorpsmanDefaultMedkitValue, PerkCorpsmanMedkitBonusValue, Rounding::Whole}}},
    {&Texts::FieldOfficerEffect,
     {Points(PerkFieldOfficerAllyExtraHealthBonusValue), Percent(PerkFieldOfficerAllyDamageBonusValue),
      Percent(PerkFieldOfficerAllyReloadBonusValue), Points(PerkFieldOfficerAllyPenetrationBonusValue),
      Percent(PerkFieldOfficerAllyStumbleResistanceBonusValue), Percent(PerkFieldOfficerAllyRespawnTimeBonusValue)}},
    {&Texts::GrenadierEffect,
     {Percent(PerkGrenadierDamageBonusValue), Percent(PerkGrenadierReloadBonusValue), Fixed(PerkGrenadierExtraGrenadeBonusValue),
      Value{PerkGrenadierOffensiveGrenadeValue, PerkGrenadierAdditionalOffensiveGrenadeBonusValue, Rounding::Down},
      Percent(PerkGrenadierOffensiveGrenadeReplenishBonusValue)}},
    {&Texts::TacticianEffect,
     {Percent(PerkTacticianHealthBonusValue), Percent(PerkTacticianArmorBonusValue), Percent(PerkTacticianDamageBonusValue),
      Points(PerkTacticianReloadBonusValue, Rounding::None), Fixed(PerkTacticianExtraGrenadeBonusValue),
      Percent(PerkTacticianRespawnBonusValue)}},
    {&Texts::HeavyWeaponEffect,
     {Percent(PerkHeavyWeaponDamageBonusValue), Percent(PerkHeavyWeaponReloadBonusValue),
      Percent(PerkHeavyWeaponAccuracyBonusValue), Points(PerkHeavyWeaponPenetrationBonusValue),
      Percent(PerkHeavyWeaponPenetrationDamageBonusValue), Fixed(PerkHeavyWeaponMoveSpeedPenaltyValue * 100)}},
};
static_assert(std::size(Effects) == EnumCount<PerkType>(), "each perk needs its row");

/// What only the next levels will bring, "+0% damage", steps back behind what the perk does already.
std::string DimZeros(const std::string& effect)
{
    std::string dimmed;
    for (const auto line : Split(effect, '\n')) {
        const size_t number = line.find_first_of("0123456789");
        const bool isZero = number != line.npos && line[number] == '0' && line.find_first_of(".,0123456789", number + 1) != number + 1;
        dimmed += (dimmed.empty() ? "" : "\n") + (isZero ? FormatText("<color=#7F8E9B>{0}</color>", std::string(line)) : std::string(line));
    }
    return dimmed;
}
}

std::string GetPerkInfoText(const PerkData& perk)
{
    const auto& texts = LanguageManager::Data();
    std::string head = FormatText("{0} Lv{1}", LanguageManager::GetPerkName(perk.perkType), perk.level);
    if (perk.tier > 0)
        head += FormatText(" | <color=#56FFCF>{0} {1}</color>", texts.Tier.Tier, perk.tier);
    head += FormatText("\n{0}: {1} / {2}\n\n", texts.equipmentView.exp, GroupedNumber(perk.exp), GroupedNumber(GetREXP(perk.level, perk.tier)));

    const auto& effect = Effects[static_cast<size_t>(perk.perkType)];
    std::vector<std::string> values;
    for (const auto& value : effect.Values)
        values.push_back(value.At(perk.level));
    return head + DimZeros(FormatText(texts.perk.*effect.Text, values));
}
}
