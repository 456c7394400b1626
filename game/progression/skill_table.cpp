#include "game/progression/skill_table.h"

#include "engine/core/text_format.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
using Texts = SkillOffer::Texts;

constexpr SkillGroup Groups[] = {
    {SkillCategory::Physical, &Texts::physical,
     {{Skill::ToughSkin, &Texts::toughSkin, &Texts::toughSkinDescription, &Texts::toughSkinSkillEffect, 4},
      {Skill::Sprint, &Texts::sprint, &Texts::sprintDescription, &Texts::sprintSkillEffect, 2},
      {Skill::DuckAndCover, &Texts::duckAndCover, &Texts::duckAndCoverDescription, &Texts::duckAndCoverSkillEffect, 2},
      {Skill::Adrenaline, &Texts::adrenaline, &Texts::adrenalineDescription, &Texts::adrenalineSkillEffect, 2.5f}}},
    {SkillCategory::Combat, &Texts::combat,
     {{Skill::HardBullet, &Texts::hardBullet, &Texts::hardBulletDescription, &Texts::hardBulletSkillEffect, 3},
      {Skill::HawkEye, &Texts::hawkEye, &Texts::hawkEyeDescription, &Texts::hawkEyeSkillEffect, 2.5f},
      {Skill::TargetingPractice, &Texts::targetingPractice, &Texts::targetingPracticeDescription, &Texts::targetingPracticeSkillEffect, 3},
      {Skill::FastReload, &Texts::fastReload, &Texts::fastReloadDescription, &Texts::fastReloadSkillEffect, 2.5f}}},
    {SkillCategory::Defense, &Texts::defense,
     {{Skill::Preparation, &Texts::preparation, &Texts::preparationDescription, &Texts::preparationSkillEffect, 5},
      {Skill::AdvancedArmor, &Texts::advancedArmor, &Texts::advancedArmorDescription, &Texts::advancedArmorSkillEffect, 1.5f},
      {Skill::AmmoVest, &Texts::ammoVest, &Texts::ammoVestDescription, &Texts::ammoVestSkillEffect, 3},
      {Skill::MedicalVest, &Texts::medicalVest, &Texts::medicalVestDescription, &Texts::medicalVestSkillEffect, 3}}},
    {SkillCategory::Luck, &Texts::luck,
     {{Skill::CriticalHit, &Texts::criticalHit, &Texts::criticalHitDescription, &Texts::criticalHitSkillEffect, 1},
      {Skill::Vampire, &Texts::vampire, &Texts::vampireDescription, &Texts::vampireSkillEffect, 1},
      {Skill::LoadsOfMoney, &Texts::loadsOfMoney, &Texts::loadsOfMoneyDescription, &Texts::loadsOfMoneySkillEffect, 1},
      {Skill::Richman, &Texts::richman, &Texts::richmanDescription, &Texts::richmanSkillEffect, 1}}},
    {SkillCategory::Avoidance, &Texts::avoidance,
     {{Skill::BunnyHop, &Texts::bunnyHop, &Texts::bunnyHopDescription, &Texts::bunnyHopSkillEffect, 1},
      {Skill::EvasiveManeuver, &Texts::evasiveManeuver, &Texts::evasiveManeuverDescription, &Texts::evasiveManeuverSkillEffect, 2},
      {Skill::Ghost, &Texts::ghost, &Texts::ghostDescription, &Texts::ghostSkillEffect, 1.5f},
      {Skill::Refuge, &Texts::refuge, &Texts::refugeDescription, &Texts::refugeSkillEffect, 1.5f}}},
    {SkillCategory::Tactics, &Texts::tactics,
     {{Skill::ReinforcedObstacle, &Texts::reinforcedObstacle, &Texts::reinforcedObstacleDescription, &Texts::reinforcedObstacleSkillEffect, 20},
      {Skill::Munitionist, &Texts::munitionist, &Texts::munitionistDescription, &Texts::munitionistSkillEffect, 5},
      {Skill::BackupAmmo, &Texts::backupAmmo, &Texts::backupAmmoDescription, &Texts::backupAmmoSkillEffect, 5},
      {Skill::MilitarySchool, &Texts::militarySchool, &Texts::militarySchoolDescription, &Texts::militarySchoolSkillEffect, 2}}},
    {SkillCategory::Commando, &Texts::commando,
     {{Skill::TacticalReload, &Texts::tacticalReload, &Texts::tacticalReloadDescription, &Texts::tacticalReloadSkillEffect, 1},
      {Skill::QuickDraw, &Texts::quickDraw, &Texts::quickDrawDescription, &Texts::quickDrawSkillEffect, 7},
      {Skill::Marksmanship, &Texts::marksmanship, &Texts::marksmanshipDescription, &Texts::marksmanshipSkillEffect, 2},
      {Skill::Endurance, &Texts::endurance, &Texts::enduranceDescription, &Texts::enduranceSkillEffect, 2}}},
    {SkillCategory::Grenadier, &Texts::grenadier,
     {{Skill::AdvancedCharge, &Texts::advancedCharge, &Texts::advancedChargeDescription, &Texts::advancedChargeSkillEffect, 2.5f},
      {Skill::MoreFrags, &Texts::moreFrags, &Texts::moreFragsDescription, &Texts::moreFragsSkillEffect, 5},
      {Skill::EnergyAbsorption, &Texts::energyAbsorption, &Texts::energyAbsorptionDescription, &Texts::energyAbsorptionSkillEffect, 2.5f},
      {Skill::BunkerBuster, &Texts::bunkerBuster, &Texts::bunkerBusterDescription, &Texts::bunkerBusterSkillEffect, 10}}},
    {SkillCategory::Guerilla, &Texts::guerilla,
     {{Skill::ArmorSteal, &Texts::armorSteal, &Texts::armorStealDescription, &Texts::armorStealSkillEffect, 1},
      {Skill::Fugitive, &Texts::fugitive, &Texts::fugitiveDescription, &Texts::fugitiveSkillEffect, 1.5f},
      {Skill::DodgeArtist, &Texts::dodgeArtist, &Texts::dodgeArtistDescription, &Texts::dodgeArtistSkillEffect, 1},
      {Skill::Scavenger, &Texts::scavenger, &Texts::scavengerDescription, &Texts::scavengerSkillEffect, 1}}},
    {SkillCategory::Armorer, &Texts::Armorer,
     {{Skill::MoreArmor, &Texts::MoreArmor, &Texts::MoreArmorDescription, &Texts::MoreArmorSkillEffect, 5},
      {Skill::SlopedArmor, &Texts::SlopedArmor, &Texts::SlopedArmorDescription, &Texts::SlopedArmorSkillEffect, 1},
      {Skill::ArmorPlate, &Texts::ArmorPlate, &Texts::ArmorPlateDescription, &Texts::ArmorPlateSkillEffect, 5},
      {Skill::ArmorCollector, &Texts::ArmorCollector, &Texts::ArmorCollectorDescription, &Texts::ArmorCollectorSkillEffect, 1}}},
    {SkillCategory::Berserker, &Texts::Berserker,
     {{Skill::Frenzy, &Texts::Frenzy, &Texts::FrenzyDescription, &Texts::FrenzySkillEffect, 3},
      {Skill::SurvivalInstinct, &Texts::SurvivalInstinct, &Texts::SurvivalInstinctDescription, &Texts::SurvivalInstinctSkillEffect, 2.5f},
      {Skill::LastDitch, &Texts::LastDitch, &Texts::LastDitchDescription, &Texts::LastDitchSkillEffect, 1},
      {Skill::Durability, &Texts::Durability, &Texts::DurabilityDescription, &Texts::DurabilitySkillEffect, 2.5f}}},
    {SkillCategory::Medicine, &Texts::Medicine,
     {{Skill::AdrenalineShot, &Texts::AdrenalineShot, &Texts::AdrenalineShotDescription, &Texts::AdrenalineShotSkillEffect, 5},
      {Skill::BloodPowder, &Texts::BloodPowder, &Texts::BloodPowderDescription, &Texts::BloodPowderSkillEffect, 2},
      {Skill::NanoRepair, &Texts::NanoRepair, &Texts::NanoRepairDescription, &Texts::NanoRepairSkillEffect, 2},
      {Skill::EmergencyMedicalDrop, &Texts::EmergencyMedicalDrop, &Texts::EmergencyMedicalDropDescription, &Texts::EmergencyMedicalDropSkillEffect, 10}}},
    {SkillCategory::Survivalism, &Texts::Survivalism,
     {{Skill::Adaptation, &Texts::Adaptation, &Texts::AdaptationDescription, &Texts::AdaptationSkillEffect, 1},
      {Skill::Morphine, &Texts::Morphine, &Texts::MorphineDescription, &Texts::MorphineSkillEffect, 2.5f},
      {Skill::QuickFix, &Texts::QuickFix, &Texts::QuickFixDescription, &Texts::QuickFixSkillEffect, 5},
      {Skill::AutoRepair, &Texts::AutoRepair, &Texts::AutoRepairDescription, &Texts::AutoRepairSkillEffect, 2.5f}}},
};
}

std::span<const SkillGroup> SkillGroups() { return Groups; }

std::string SkillOffer::EffectText(int level, const std::string& color) const
{
    const auto& text = LanguageManager::Data().skillsView.*Effect;
    if (Skill == Skill::Adaptation) {
        constexpr float SharePerLevel = 0.1f;
        return FormatText(text, color, SharePerLevel * static_cast<float>(level), 1, level);
    }
    return FormatText(text, color, EffectPerLevel * static_cast<float>(level));
}
}
