#include "game/player/skill_steps.h"

#include "engine/core/error.h"

namespace Korvane {
namespace {
struct Row {
    Korvane::Skill Skill;
    SkillStep Step;
};

/// A bonus that is a share. The shop shows it in percent, the battle uses the share itself.
constexpr SkillStep Percent(float percent) { return {percent, percent / 100}; }
/// A bonus in points, or a chance in percent. Shop and battle use the same number.
constexpr SkillStep Points(float points) { return {points, points}; }
/// After a swap, the weapon can't fire for a second. The first level takes half a second off. The second level counts only as a fifth of a
/// level, so it takes off another tenth. The shop shows 50 % and 60 %.
constexpr SkillStep QuickDrawStep{.DisplayValue = 50, .BonusPerLevel = 0.5f, .MaxCountedLevels = 1.2f};

using enum Skill;
// clang-format off
constexpr Row Steps[] = {
    {ToughSkin, Points(4)},           {Sprint, Percent(2)},            {DuckAndCover, Percent(2)},      {Adrenaline, Points(2.5f)},
    {HardBullet, Percent(3)},         {HawkEye, Percent(2.5f)},        {TargetingPractice, Percent(3)}, {FastReload, Percent(2.5f)},
    {Preparation, Points(5)},         {AdvancedArmor, Percent(1.5f)},  {AmmoVest, Percent(3)},          {MedicalVest, Percent(3)},
    {CriticalHit, Points(1)},         {Vampire, Points(1)},            {LoadsOfMoney, Points(1)},       {Richman, Percent(1)},
    {BunnyHop, Points(0.01f)},        {EvasiveManeuver, Points(2)},    {Ghost, Points(1.5f)},           {Refuge, Points(1.5f)},
    {ReinforcedObstacle, Percent(20)}, {Munitionist, Percent(5)},      {BackupAmmo, Percent(5)},        {MilitarySchool, Percent(2)},
    {TacticalReload, Percent(1)},     {QuickDraw, QuickDrawStep},      {Marksmanship, Percent(2)},      {Endurance, Percent(2)},
    {AdvancedCharge, Percent(2.5f)},  {MoreFrags, Percent(5)},         {EnergyAbsorption, Points(2.5f)}, {BunkerBuster, Percent(10)},
    {ArmorSteal, Points(1)},          {Fugitive, Percent(1.5f)},       {DodgeArtist, Points(1)},        {Scavenger, Points(1)},
    {MoreArmor, Points(5)},           {SlopedArmor, Points(1)},        {ArmorPlate, Percent(5)},        {ArmorCollector, Points(1)},
    {Frenzy, Percent(3)},             {SurvivalInstinct, Percent(2.5f)}, {LastDitch, Points(1)},        {Durability, Percent(2.5f)},
    {AdrenalineShot, Percent(5)},     {BloodPowder, Percent(2)},       {NanoRepair, Points(2)},         {EmergencyMedicalDrop, Points(10)},
    {Adaptation, Points(0.1f)},       {Morphine, Percent(2.5f)},       {QuickFix, Percent(5)},          {AutoRepair, Points(2.5f)},
};
// clang-format on
}

SkillStep SkillStepOf(Skill skill)
{
    const auto* row = std::ranges::find(Steps, skill, &Row::Skill);
    if (row == std::end(Steps))
        throw Error("Invalid Skill: " + EnumName(skill));
    return row->Step;
}
}
