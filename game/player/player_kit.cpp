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

// How strong a player is: a base, and then each thing that he has learned, wears or bought, in this order.

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float ClothesArmor = 25, ClothesAbsorption = 0.5f;    // of who wears no armour

bool WearsArmor(const PlayerKit& kit) { return GearChange(kit.Loadout.Armor, GearStat::Absorption) > 0; }

/// Grows by the share of each gadget, in whole steps.
float Grown(float value, const std::vector<float>& shares)
{
    for (const float share : shares)
        value += std::trunc(value * share);
    return value;
}

/// A help that he has bought for this match.
bool HasHelp(AbilityType help) { return InGameManager::HasBegun() && InGameManager::Instance().HasAbility(help); }

float GetHealth(const PlayerKit& kit)
{
    float health = 100;
    if (HasHelp(AbilityType::BackupPlan))
        health += AbilityBackupPlanBonusValue;
    health += static_cast<float>(kit.LevelOf(CharacterUpgradeType::EnhanceHealth)) * CharacterUpgradeHealthFactor;
    health += static_cast<float>(kit.GearPoints(GearStat::Health));
    health += kit.Of(PerkStat::Health);
    health += kit.OfTeam(PerkStat::TeamHealth) * 100;
    health += kit.Of(Skill::ToughSkin);
    health += kit.OfTiers(PerkStat::Health);
    health += health * kit.OfPrivilege(PerkStat::AllHealth);
    return health + kit.OfPrivilege(PerkStat::Health);
}

/// What he begins with, or the most that he can have.
float GetArmor(const PlayerKit& kit, PerkStat stat, Skill skill)
{
    float armor = WearsArmor(kit) ? 0 : ClothesArmor;
    armor += static_cast<float>(kit.LevelOf(CharacterUpgradeType::EnhanceArmor)) * CharacterUpgradeArmorFactor;
    armor += static_cast<float>(kit.GearPoints(GearStat::Armor));
    armor += kit.Of(PerkStat::Armor) + kit.Of(stat);
    armor += kit.OfTeam(PerkStat::TeamArmor) * 100;
    armor += kit.Of(skill);
    armor += kit.OfTiers(PerkStat::Armor);
    return armor + armor * kit.OfPrivilege(PerkStat::AllArmor);
}

float GetMoveSpeed(const PlayerKit& kit)
{
    float speed = kit.WithGear(GearStat::MoveSpeed, 0.3f);
    speed += speed * kit.Of(PerkStat::MoveSpeed);
    return speed + speed * kit.Of(Skill::Sprint);
}

float GetMaxStamina(const PlayerKit& kit)
{
    const float stamina = Grown(100, kit.Gear(GearStat::MaxStamina));
    return stamina + stamina * static_cast<float>(kit.LevelOf(CharacterUpgradeType::Stamina)) * CharacterUpgradeStaminaFactor;
}

int GetMaxGrenades(const PlayerKit& kit)
{
    int grenades = 2 + kit.GearPoints(GearStat::Grenades);
    if (HasHelp(AbilityType::ExplosivePouch))
        grenades += AbilityExplosivePouchExtraGrenades;
    return grenades + static_cast<int>(kit.Of(PerkStat::Grenades) + kit.OfTeam(PerkStat::TeamGrenades));
}

float GetExtraMeds(const PlayerKit& kit)
{
    const auto gadgets = kit.Gear(GearStat::Meds);
    const float help = HasHelp(AbilityType::MedicalPouch) ? AbilityMedicalPouchExtraHealItems : 0;
    return std::accumulate(gadgets.begin(), gadgets.end(), help + kit.Of(PerkStat::Meds));
}
}

PlayerKit PlayerKit::OfProfile(Korvane::Merits merits)
{
    auto& profile = PlayerDataManager::SavedData();
    PlayerKit kit;
    kit.Perk = PlayerDataManager::ActivePerk();
    kit.Loadout = profile.GetPerkEquipment(kit.Perk.perkType);
    // Anti-tank mines wait for vehicles: where none comes, they would lie there for ever, and no other could be thrown.
    if (kit.Loadout.Grenade == Equipment::Grenade_AntiTankMine && InGameUnitManager::HasInstance() &&
        !InGameUnitManager::Instance().m_HasEnemyVehicles)
        kit.Loadout.Grenade = Equipment::Grenade_Frag;
    kit.Tint = ColorUtil::HexToColor(Multiplayer::OwnColor());
    kit.Devices = {profile.itemRealityBackupDevice, profile.itemBackupAmmoPack, profile.itemTitaniumVest, profile.itemAdvancedResupplyHelo};
    kit.Skills = profile.skills;
    kit.Upgrades = profile.characterUpgrades;

    // How he walks and how he wears armour stay his own everywhere.
    kit.MoveSpeed = GetMoveSpeed(kit);
    const float absorption = kit.Of(PerkStat::Absorption) + kit.Of(Skill::AdvancedArmor);
    if (merits == Merits::StayAtHome) {
        kit.Merits = merits;
        kit.Skills.clear();
        kit.Upgrades.clear();
        kit.Loadout.Armor = Equipment::None;
    }
    kit.AbsorptionRate = (WearsArmor(kit) ? GearChange(kit.Loadout.Armor, GearStat::Absorption) : ClothesAbsorption) + absorption;
    kit.Health = GetHealth(kit);
    kit.Armor = GetArmor(kit, PerkStat::StartingArmor, Skill::Preparation);
    kit.MaxArmor = GetArmor(kit, PerkStat::MaxArmor, Skill::MoreArmor);
    kit.MaxStamina = GetMaxStamina(kit);
    kit.StaminaRecovery = Grown(20, kit.Gear(GearStat::StaminaRecovery));
    kit.StartingGrenades = kit.MaxGrenades = GetMaxGrenades(kit);
    kit.ExtraMeds = GetExtraMeds(kit);
    return kit;
}

const PlayerKit& PlayerKit::Own()
{
    static const PlayerKit nobody;
    const auto player = PlayerController::Instance();
    return player ? player->m_Kit : nobody;
}

float PlayerKit::OfTeam(PerkStat stat) const
{
    float sum = 0;
    if (HasMerits()) {
        for (const auto& perk : PlayerPerk::OfTeam())
            sum += PerkChange(perk, stat);
    }
    return sum;
}

float PlayerKit::Of(Skill skill) const
{
    const auto learned = std::ranges::find(Skills, skill, &SkillData::skill);
    const auto step = StepOf(skill);
    return learned == Skills.end() ? 0 : step.Given * step.Counted(learned->level);
}

int PlayerKit::LevelOf(CharacterUpgradeType upgrade) const
{
    const auto bought = std::ranges::find(Upgrades, upgrade, &CharacterUpgrade::UpgradeType);
    return bought == Upgrades.end() ? 0 : bought->Level;
}

int PlayerKit::GearPoints(GearStat stat) const
{
    const auto points = Gear(stat);
    return static_cast<int>(std::accumulate(points.begin(), points.end(), 0.0f));
}

float PlayerKit::WithGear(GearStat stat, float value) const
{
    for (const float share : Gear(stat))
        value += value * share;
    return value;
}

float PlayerKit::Burning(float damage) const
{
    damage = WithPerk(PerkStat::BurningDamage, damage);
    return damage + damage * OfPrivilege(PerkStat::BurningDamage);
}

bool IsPrivileged(int playerNumber, PerkType perk)
{
    const auto his = PlayerPerk::Of(playerNumber);
    return PlayerKit::Own().HasMerits() && his.perkType == perk && his.HasPrivilege();
}

float PrivilegeOf(int playerNumber, PerkStat stat)
{
    const auto perk = PlayerPerk::Of(playerNumber);
    return PlayerKit::Own().HasMerits() && perk.HasPrivilege() ? PrivilegeChange(perk.perkType, stat) : 0;
}
}
