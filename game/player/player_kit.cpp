#include "game/player/player_kit.h"

#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/player_perk.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/online/player_properties.h"
#include "game/player/player_controller.h"
#include "game/player/skill_steps.h"

#include <numeric>

// Calculates the values of the player's character: a basic value, to which skills, gear, perks and purchases add their bonuses.

namespace Korvane {
using namespace GameSettings;

namespace {
// The values of a player without any bonuses.
constexpr float UsualHealth = 100;
constexpr float UsualMoveSpeed = 0.3f;    // 1 is 10 units a second
constexpr float UsualStamina = 100;
constexpr float UsualStaminaRecovery = 20;    // points a second
constexpr int UsualGrenades = 2;
// Armor points and absorption rate of a player who wears no armor.
constexpr float PointsWithoutArmor = 25, AbsorptionWithoutArmor = 0.5f;

bool WearsArmor(const PlayerKit& kit) { return GearBonusOf(kit.Loadout.Armor, GearStat::Absorption) > 0; }

/// Returns `value` after each item of the gear has added its share of the result so far. Each adds only whole points.
float WithTruncatedGearBonus(const PlayerKit& kit, GearStat stat, float value)
{
    for (const float share : kit.GearBonuses(stat))
        value += std::trunc(value * share);
    return value;
}

bool HasLocalPlayerBought(AbilityType ability) { return InGameManager::HasBegun() && InGameManager::Instance().HasAbility(ability); }

/// Returns the maximum health with all bonuses. Each is a number of points, except for the two shares.
float GetHealth(const PlayerKit& kit)
{
    float health = UsualHealth;
    if (HasLocalPlayerBought(AbilityType::BackupPlan))
        health += AbilityBackupPlanBonusValue;
    health += static_cast<float>(kit.LevelOf(CharacterUpgradeType::EnhanceHealth)) * CharacterUpgradeHealthFactor;
    health += static_cast<float>(kit.GearBonusPoints(GearStat::Health));
    health += kit.LevelBonus(PerkStat::Health);
    const float teamShare = kit.TeamBonus(PerkStat::TeamHealth);
    health += teamShare * UsualHealth;
    health += kit.Bonus(Skill::ToughSkin);
    health += kit.TierBonus(PerkStat::Health);
    const float privilegeShare = kit.PrivilegeBonus(PerkStat::TotalHealth);
    health += health * privilegeShare;
    return health + kit.PrivilegeBonus(PerkStat::Health);
}

enum class ArmorValue { AtStart, Maximum };

/// Returns the armor points at the start of a life, or their maximum.
float GetArmor(const PlayerKit& kit, ArmorValue value)
{
    // These two bonuses raise only one of the values. All others raise both.
    const bool isMaximum = value == ArmorValue::Maximum;
    const float ownPerkBonus = kit.LevelBonus(isMaximum ? PerkStat::MaxArmor : PerkStat::StartingArmor);
    const float ownSkillBonus = kit.Bonus(isMaximum ? Skill::MoreArmor : Skill::Preparation);

    float armor = WearsArmor(kit) ? 0 : PointsWithoutArmor;    // the points of worn armor are added below, as a gear bonus
    armor += static_cast<float>(kit.LevelOf(CharacterUpgradeType::EnhanceArmor)) * CharacterUpgradeArmorFactor;
    armor += static_cast<float>(kit.GearBonusPoints(GearStat::Armor));
    armor += kit.LevelBonus(PerkStat::Armor) + ownPerkBonus;
    constexpr float teamBonusBase = 100;    // the team bonus is a share of this number of points
    armor += kit.TeamBonus(PerkStat::TeamArmor) * teamBonusBase;
    armor += ownSkillBonus;
    armor += kit.TierBonus(PerkStat::Armor);
    return armor + armor * kit.PrivilegeBonus(PerkStat::TotalArmor);
}

float GetMoveSpeed(const PlayerKit& kit)
{
    float speed = kit.WithGearBonus(GearStat::MoveSpeed, UsualMoveSpeed);
    speed += speed * kit.LevelBonus(PerkStat::MoveSpeed);
    return speed + speed * kit.Bonus(Skill::Sprint);
}

float GetMaxStamina(const PlayerKit& kit)
{
    const float stamina = WithTruncatedGearBonus(kit, GearStat::MaxStamina, UsualStamina);
    const auto upgradeLevel = static_cast<float>(kit.LevelOf(CharacterUpgradeType::Stamina));
    return stamina + stamina * upgradeLevel * CharacterUpgradeStaminaFactor;
}

int GetMaxGrenades(const PlayerKit& kit)
{
    int grenades = UsualGrenades + kit.GearBonusPoints(GearStat::Grenades);
    if (HasLocalPlayerBought(AbilityType::ExplosivePouch))
        grenades += AbilityExplosivePouchExtraGrenades;
    return grenades + static_cast<int>(kit.LevelBonus(PerkStat::Grenades) + kit.TeamBonus(PerkStat::TeamGrenades));
}

/// Returns the sum of all shares by which the number of healing items grows.
float GetExtraHealItemShare(const PlayerKit& kit)
{
    const float abilityShare = HasLocalPlayerBought(AbilityType::MedicalPouch) ? AbilityMedicalPouchExtraHealItems : 0;
    const auto gearShares = kit.GearBonuses(GearStat::ExtraHealingItems);
    return std::accumulate(gearShares.begin(), gearShares.end(), abilityShare + kit.LevelBonus(PerkStat::ExtraHealingItems));
}

/// Returns a kit with the equipment, skills and upgrades from the local player's profile. The character's values, such as `Health`, aren't
/// calculated yet.
PlayerKit ReadProfile()
{
    auto& profile = PlayerDataManager::SavedData();
    PlayerKit kit;
    kit.Perk = PlayerDataManager::ActivePerk();
    kit.Loadout = profile.GetPerkEquipment(kit.Perk.perkType);
    const bool areMinesUseless = InGameUnitManager::HasInstance() && !InGameUnitManager::Instance().m_HasEnemyVehicles;
    if (kit.Loadout.Grenade == Equipment::Grenade_AntiTankMine && areMinesUseless)
        kit.Loadout.Grenade = Equipment::Grenade_Frag;
    kit.Tint = ColorUtil::HexToColor(Multiplayer::OwnColor());
    kit.Devices = {.RealityBackup = profile.itemRealityBackupDevice,
                   .BackupAmmoPack = profile.itemBackupAmmoPack,
                   .TitaniumVest = profile.itemTitaniumVest,
                   .AdvancedResupplyHelo = profile.itemAdvancedResupplyHelo};
    kit.Skills = profile.skills;
    kit.Upgrades = profile.characterUpgrades;
    return kit;
}

/// Removes the skills, upgrades and armor, for modes in which they don't count. The perk stays, but gives no bonuses any more.
void RemoveProfileBonuses(PlayerKit& kit)
{
    kit.ProfileBonuses = ProfileBonuses::Ignored;
    kit.Skills.clear();
    kit.Upgrades.clear();
    kit.Loadout.Armor = Equipment::None;
}
}

/// Returns the kit of the local player's profile. If `bonuses` is `Ignored`, the kit has no skills, upgrades and armor, and the perk gives
/// no bonuses.
PlayerKit PlayerKit::OfProfile(Korvane::ProfileBonuses bonuses)
{
    PlayerKit kit = ReadProfile();
    // The bonuses for speed and absorption count in all modes, so they are calculated before the other ones are removed.
    kit.MoveSpeed = GetMoveSpeed(kit);
    const float absorptionBonus = kit.LevelBonus(PerkStat::Absorption) + kit.Bonus(Skill::AdvancedArmor);
    if (bonuses == ProfileBonuses::Ignored)
        RemoveProfileBonuses(kit);

    const float absorption = WearsArmor(kit) ? GearBonusOf(kit.Loadout.Armor, GearStat::Absorption) : AbsorptionWithoutArmor;
    kit.AbsorptionRate = absorption + absorptionBonus;
    kit.Health = GetHealth(kit);
    kit.Armor = GetArmor(kit, ArmorValue::AtStart);
    kit.MaxArmor = GetArmor(kit, ArmorValue::Maximum);
    kit.MaxStamina = GetMaxStamina(kit);
    kit.StaminaRecovery = WithTruncatedGearBonus(kit, GearStat::StaminaRecovery, UsualStaminaRecovery);
    kit.StartingGrenades = kit.MaxGrenades = GetMaxGrenades(kit);
    kit.ExtraHealItemShare = GetExtraHealItemShare(kit);
    return kit;
}

const PlayerKit& PlayerKit::OfLocalPlayer()
{
    static const PlayerKit emptyKit;
    const auto player = PlayerController::Instance();
    return player ? player->m_Kit : emptyKit;
}

/// Returns the sum of this bonus for the perks of all players in the room, or 0 in a mode in which perks give no bonuses.
float PlayerKit::TeamBonus(PerkStat stat) const
{
    if (!AreProfileBonusesCounted())
        return 0;
    float sum = 0;
    for (const auto& perk : PlayerPerk::OfTeam())
        sum += PerkChange(perk, stat);
    return sum;
}

/// Returns the bonus of a skill at the level to which the player has learned it, or 0 if the player hasn't learned it.
float PlayerKit::Bonus(Skill skill) const
{
    const auto step = SkillStepOf(skill);
    const auto learned = std::ranges::find(Skills, skill, &SkillData::skill);
    if (learned == Skills.end())
        return 0;
    const float effectiveLevels = step.CountedLevels(learned->level);    // some skills don't improve beyond a certain level
    return step.BonusPerLevel * effectiveLevels;
}

int PlayerKit::LevelOf(CharacterUpgradeType upgrade) const
{
    const auto bought = std::ranges::find(Upgrades, upgrade, &CharacterUpgrade::UpgradeType);
    return bought == Upgrades.end() ? 0 : bought->Level;
}

int PlayerKit::GearBonusPoints(GearStat stat) const
{
    const auto points = GearBonuses(stat);
    return static_cast<int>(std::accumulate(points.begin(), points.end(), 0.0f));
}

float PlayerKit::WithGearBonus(GearStat stat, float value) const
{
    for (const float share : GearBonuses(stat))
        value += value * share;
    return value;
}

float PlayerKit::FireDamage(float damage) const
{
    damage = WithPerkBonus(PerkStat::BurningDamage, damage);
    return damage + damage * PrivilegeBonus(PerkStat::BurningDamage);
}

bool IsPrivileged(int playerNumber, PerkType perk)
{
    const auto playerPerk = PlayerPerk::Of(playerNumber);
    return PlayerKit::OfLocalPlayer().AreProfileBonusesCounted() && playerPerk.perkType == perk && playerPerk.HasPrivilege();
}

float PrivilegeBonusOf(int playerNumber, PerkStat stat)
{
    const auto perk = PlayerPerk::Of(playerNumber);
    const bool counts = PlayerKit::OfLocalPlayer().AreProfileBonusesCounted() && perk.HasPrivilege();
    return counts ? PrivilegeChange(perk.perkType, stat) : 0;
}
}
