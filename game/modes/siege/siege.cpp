#include "game/modes/siege/siege.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"

namespace Korvane {
namespace {
const SiegeDesign Design{
    .Objective = ObjectiveTextType::Siege,
    .RooftopText = &GameTexts::KillRestAndBoss,
    .CollectedTitle = &GameTexts::Confiscated,
    .PickUpFactors = {1.5f, 1, 1, 0.5f, 0.125f, 0.1f, 0.05f},
    .BossStumbleResistances = {0, 30, 60, 80, 90, 95, 99},
    .Allies = {{600, 600}, {450, 200}, {300, 300}},
    .PolicemanToughness = 100,
    .OutsideBackgroundColor = Color::Hex(0x312727),
    .InsideBackgroundColor = Color::Hex(0x4f4f4f),
};

struct WeaponTier {
    int LastFloor;                     // last floor on which enemies have these weapons, counted from 0; 99: no limit
    std::vector<Equipment> Weapons;    // each enemy gets one of these at random
};
const WeaponTier WeaponTiers[] = {
    {3, {Equipment::Weapon_Glock17, Equipment::Weapon_Beretta92, Equipment::Weapon_VZ61}},
    {5, {Equipment::Weapon_Glock17, Equipment::Weapon_M45A1, Equipment::Weapon_MP5, Equipment::Weapon_MP443, Equipment::Weapon_Stechkin}},
    {7, {Equipment::Weapon_Glock17, Equipment::Weapon_M45A1, Equipment::Weapon_Stechkin, Equipment::Weapon_AKS74U, Equipment::Weapon_MP5}},
    {9,
     {Equipment::Weapon_Glock17, Equipment::Weapon_M45A1, Equipment::Weapon_M249, Equipment::Weapon_P90, Equipment::Weapon_AK47,
      Equipment::Weapon_AUG}},
    {11,
     {Equipment::Weapon_Glock17, Equipment::Weapon_M45A1, Equipment::Weapon_Vityaz, Equipment::Weapon_AK47, Equipment::Weapon_MK18,
      Equipment::Weapon_G3, Equipment::Weapon_AUG}},
    {99, {Equipment::Weapon_UMP9, Equipment::Weapon_AUGPara, Equipment::Weapon_F2000, Equipment::Weapon_Famas}},
};

constexpr float MoveSpeed = 0.3f;    // 1 is 10 units a second
constexpr float BaseHealth = 100;
constexpr float ToughnessPerFloor = 2.5f;         // health and armor that enemies gain with each floor
constexpr float StreetToughness = 100;            // health and armor of the gunners in the street
constexpr float StreetAttackDistance = 15;        // units
constexpr float BossToughnessPerPlayer = 4000;    // health and armor

/// Returns the weapons of the first tier that still includes this floor, counted from 0. The last tier includes all floors.
const std::vector<Equipment>& WeaponsOfFloor(int floor)
{
    const auto tier = std::ranges::find_if(WeaponTiers, [floor](const auto& candidate) { return floor <= candidate.LastFloor; });
    return tier->Weapons;
}

/// Adapts health or armor to the difficulty twice, because the difficulty matters more in the building than in the street.
float ToughnessInBuilding(float basicValue) { return Scaled::TeamToughness(Scaled::TeamToughness(basicValue)); }

/// Returns the spawn data of an enemy without a hat, a backpack and weapon gadgets. The caller sets health and armor.
UnitSpawnData DescribeEnemy(Vec2 position, Equipment weapon)
{
    auto unit = Units::Soldier(UnitTeam::Enemy, position);
    unit.Weapon = weapon;
    unit.RandomAttachments = AttachmentChoice::None;
    unit.SetGear(Equipment::None, Equipment::None);
    return unit;
}
}

Siege::Siege() : SiegeMission(GameMode::Siege, Design) {}

void Siege::SpawnStreetEnemies()
{
    for (const auto& spawnPoint : m_EnemyStationarySpawns) {
        auto unit = DescribeEnemy(spawnPoint->Position(), Equipment::Weapon_Glock17);
        unit.Health = unit.Armor = Scaled::TeamToughness(StreetToughness);
        unit.AttackDistance = StreetAttackDistance;
        Units::SpawnGunner(unit);
    }
}

/// Spawns a soldier in the building. The higher the floor, the tougher the soldier. The type of the spawn point decides whether the soldier
/// can walk.
HumanoidGunnerController& Siege::SpawnFloorEnemy(const SpawnPoint& point)
{
    const float floorBonus = ToughnessPerFloor * static_cast<float>(CurrentFloorLevel());
    const auto weapon = Random::Pick(WeaponsOfFloor(CurrentFloorLevel()));
    auto unit = DescribeEnemy(point.Object().Position(), weapon);
    unit.Health = ToughnessInBuilding(BaseHealth + floorBonus);
    unit.Armor = ToughnessInBuilding(floorBonus);
    const bool isStationary = point.UnitType() != UnitType::DefaultUnit;
    if (isStationary)
        return Units::SpawnGunner(unit);
    unit.MoveSpeed = Scaled::Speed(MoveSpeed);
    Units::MaybePossessAtHalloween(unit);
    return Units::SpawnHumanoid(unit);
}

HumanoidCharacterController& Siege::SpawnBoss(Vec2 position, int playerCount)
{
    auto unit = DescribeEnemy(position, Equipment::Weapon_MG5);
    unit.SetGear(Equipment::Hat_SkullBandana, Equipment::Back_GrenadeBelt);
    // The number of players counts twice (`TeamToughness` uses it, too), because all of them attack the boss together.
    unit.Health = unit.Armor = Scaled::TeamToughness(BossToughnessPerPlayer * static_cast<float>(playerCount));
    unit.MoveSpeed = Scaled::Speed(MoveSpeed);
    unit.UnitColor = Color::Hex(0x8c8c8c);
    Units::MaybePossessAtHalloween(unit);
    auto& boss = Units::SpawnHumanoid(unit);
    boss.m_CanEvade = false;
    return boss;
}

GotScoreType Siege::AddCollected(LootType type)
{
    switch (type) {
    case LootType::Weapon: ++m_CollectedWeapons; return GotScoreType::FoundWeapon;
    case LootType::Drug: ++m_CollectedDrugs; return GotScoreType::FoundDrug;
    default: throw Error("Invalid LootType: " + EnumName(type));
    }
}

std::string Siege::CollectedText() const
{
    const auto& texts = LanguageManager::Data().game;
    return FormatText("- {0}\n- {1}", FormatText(texts.WeaponsCollected, m_CollectedWeapons),
                      FormatText(texts.DrugsCollected, m_CollectedDrugs));
}
}
