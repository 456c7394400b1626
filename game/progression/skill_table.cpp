#include "game/progression/skill_table.h"

#include "engine/core/text_format.h"
#include "game/frame/language_manager.h"
#include "game/player/skill_steps.h"

namespace Korvane {
namespace {
constexpr const auto& Texts = LanguageManager::Data().skillsView;

constexpr SkillGroup Groups[] = {
    {SkillCategory::Physical,
     &Texts.physical,
     {{Skill::ToughSkin, &Texts.toughSkin, &Texts.toughSkinDescription, &Texts.toughSkinSkillEffect},
      {Skill::Sprint, &Texts.sprint, &Texts.sprintDescription, &Texts.sprintSkillEffect},
      {Skill::DuckAndCover, &Texts.duckAndCover, &Texts.duckAndCoverDescription, &Texts.duckAndCoverSkillEffect},
      {Skill::Adrenaline, &Texts.adrenaline, &Texts.adrenalineDescription, &Texts.adrenalineSkillEffect}}},
    {SkillCategory::Combat,
     &Texts.combat,
     {{Skill::HardBullet, &Texts.hardBullet, &Texts.hardBulletDescription, &Texts.hardBulletSkillEffect},
      {Skill::HawkEye, &Texts.hawkEye, &Texts.hawkEyeDescription, &Texts.hawkEyeSkillEffect},
      {Skill::TargetingPractice, &Texts.targetingPractice, &Texts.targetingPracticeDescription, &Texts.targetingPracticeSkillEffect},
      {Skill::FastReload, &Texts.fastReload, &Texts.fastReloadDescription, &Texts.fastReloadSkillEffect}}},
    {SkillCategory::Defense,
     &Texts.defense,
     {{Skill::Preparation, &Texts.preparation, &Texts.preparationDescription, &Texts.preparationSkillEffect},
      {Skill::AdvancedArmor, &Texts.advancedArmor, &Texts.advancedArmorDescription, &Texts.advancedArmorSkillEffect},
      {Skill::AmmoVest, &Texts.ammoVest, &Texts.ammoVestDescription, &Texts.ammoVestSkillEffect},
      {Skill::MedicalVest, &Texts.medicalVest, &Texts.medicalVestDescription, &Texts.medicalVestSkillEffect}}},
    {SkillCategory::Luck,
     &Texts.luck,
     {{Skill::CriticalHit, &Texts.criticalHit, &Texts.criticalHitDescription, &Texts.criticalHitSkillEffect},
      {Skill::Vampire, &Texts.vampire, &Texts.vampireDescription, &Texts.vampireSkillEffect},
      {Skill::LoadsOfMoney, &Texts.loadsOfMoney, &Texts.loadsOfMoneyDescription, &Texts.loadsOfMoneySkillEffect},
      {Skill::Richman, &Texts.richman, &Texts.richmanDescription, &Texts.richmanSkillEffect}}},
    {SkillCategory::Avoidance,
     &Texts.avoidance,
     {{Skill::BunnyHop, &Texts.bunnyHop, &Texts.bunnyHopDescription, &Texts.bunnyHopSkillEffect},
      {Skill::EvasiveManeuver, &Texts.evasiveManeuver, &Texts.evasiveManeuverDescription, &Texts.evasiveManeuverSkillEffect},
      {Skill::Ghost, &Texts.ghost, &Texts.ghostDescription, &Texts.ghostSkillEffect},
      {Skill::Refuge, &Texts.refuge, &Texts.refugeDescription, &Texts.refugeSkillEffect}}},
    {SkillCategory::Tactics,
     &Texts.tactics,
     {{Skill::ReinforcedObstacle, &Texts.reinforcedObstacle, &Texts.reinforcedObstacleDescription, &Texts.reinforcedObstacleSkillEffect},
      {Skill::Munitionist, &Texts.munitionist, &Texts.munitionistDescription, &Texts.munitionistSkillEffect},
      {Skill::BackupAmmo, &Texts.backupAmmo, &Texts.backupAmmoDescription, &Texts.backupAmmoSkillEffect},
      {Skill::MilitarySchool, &Texts.militarySchool, &Texts.militarySchoolDescription, &Texts.militarySchoolSkillEffect}}},
    {SkillCategory::Commando,
     &Texts.commando,
     {{Skill::TacticalReload, &Texts.tacticalReload, &Texts.tacticalReloadDescription, &Texts.tacticalReloadSkillEffect},
      {Skill::QuickDraw, &Texts.quickDraw, &Texts.quickDrawDescription, &Texts.quickDrawSkillEffect},
      {Skill::Marksmanship, &Texts.marksmanship, &Texts.marksmanshipDescription, &Texts.marksmanshipSkillEffect},
      {Skill::Endurance, &Texts.endurance, &Texts.enduranceDescription, &Texts.enduranceSkillEffect}}},
    {SkillCategory::Grenadier,
     &Texts.grenadier,
     {{Skill::AdvancedCharge, &Texts.advancedCharge, &Texts.advancedChargeDescription, &Texts.advancedChargeSkillEffect},
      {Skill::MoreFrags, &Texts.moreFrags, &Texts.moreFragsDescription, &Texts.moreFragsSkillEffect},
      {Skill::EnergyAbsorption, &Texts.energyAbsorption, &Texts.energyAbsorptionDescription, &Texts.energyAbsorptionSkillEffect},
      {Skill::BunkerBuster, &Texts.bunkerBuster, &Texts.bunkerBusterDescription, &Texts.bunkerBusterSkillEffect}}},
    {SkillCategory::Guerrilla,
     &Texts.guerrilla,
     {{Skill::ArmorSteal, &Texts.armorSteal, &Texts.armorStealDescription, &Texts.armorStealSkillEffect},
      {Skill::Fugitive, &Texts.fugitive, &Texts.fugitiveDescription, &Texts.fugitiveSkillEffect},
      {Skill::DodgeArtist, &Texts.dodgeArtist, &Texts.dodgeArtistDescription, &Texts.dodgeArtistSkillEffect},
      {Skill::Scavenger, &Texts.scavenger, &Texts.scavengerDescription, &Texts.scavengerSkillEffect}}},
    {SkillCategory::Armorer,
     &Texts.Armorer,
     {{Skill::MoreArmor, &Texts.MoreArmor, &Texts.MoreArmorDescription, &Texts.MoreArmorSkillEffect},
      {Skill::SlopedArmor, &Texts.SlopedArmor, &Texts.SlopedArmorDescription, &Texts.SlopedArmorSkillEffect},
      {Skill::ArmorPlate, &Texts.ArmorPlate, &Texts.ArmorPlateDescription, &Texts.ArmorPlateSkillEffect},
      {Skill::ArmorCollector, &Texts.ArmorCollector, &Texts.ArmorCollectorDescription, &Texts.ArmorCollectorSkillEffect}}},
    {SkillCategory::Berserker,
     &Texts.Berserker,
     {{Skill::Frenzy, &Texts.Frenzy, &Texts.FrenzyDescription, &Texts.FrenzySkillEffect},
      {Skill::SurvivalInstinct, &Texts.SurvivalInstinct, &Texts.SurvivalInstinctDescription, &Texts.SurvivalInstinctSkillEffect},
      {Skill::LastDitch, &Texts.LastDitch, &Texts.LastDitchDescription, &Texts.LastDitchSkillEffect},
      {Skill::Durability, &Texts.Durability, &Texts.DurabilityDescription, &Texts.DurabilitySkillEffect}}},
    {SkillCategory::Medicine,
     &Texts.Medicine,
     {{Skill::AdrenalineShot, &Texts.AdrenalineShot, &Texts.AdrenalineShotDescription, &Texts.AdrenalineShotSkillEffect},
      {Skill::BloodPowder, &Texts.BloodPowder, &Texts.BloodPowderDescription, &Texts.BloodPowderSkillEffect},
      {Skill::NanoRepair, &Texts.NanoRepair, &Texts.NanoRepairDescription, &Texts.NanoRepairSkillEffect},
      {Skill::EmergencyMedicalDrop, &Texts.EmergencyMedicalDrop, &Texts.EmergencyMedicalDropDescription,
       &Texts.EmergencyMedicalDropSkillEffect}}},
    {SkillCategory::Survivalism,
     &Texts.Survivalism,
     {{Skill::Adaptation, &Texts.Adaptation, &Texts.AdaptationDescription, &Texts.AdaptationSkillEffect},
      {Skill::Morphine, &Texts.Morphine, &Texts.MorphineDescription, &Texts.MorphineSkillEffect},
      {Skill::QuickFix, &Texts.QuickFix, &Texts.QuickFixDescription, &Texts.QuickFixSkillEffect},
      {Skill::AutoRepair, &Texts.AutoRepair, &Texts.AutoRepairDescription, &Texts.AutoRepairSkillEffect}}},
};
}

std::span<const SkillGroup> SkillGroups() { return Groups; }

/// Returns a text about the effect of the skill at this level. `color` is the color of the numbers in it.
std::string SkillOffer::EffectText(int level, const std::string& color) const
{
    const auto step = SkillStepOf(Skill);
    const float effectiveLevels = step.CountedLevels(level);    // some skills don't improve beyond a certain level
    const float value = step.DisplayValue * effectiveLevels;
    if (Skill == Skill::Adaptation) {
        // Each hit on the player adds 0.1% per level to the chance to dodge. Up to 10 hits count: 1% per level.
        const int maxBonusPercent = level;
        constexpr int SecondsUntilOneHitIsForgotten = 1;
        return FormatText(*Effect, color, value, SecondsUntilOneHitIsForgotten, maxBonusPercent);
    }
    return FormatText(*Effect, color, value);
}
}
