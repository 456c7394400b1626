#include "game/modes/framework/unit_spawning.h"

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_color.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane::Units {
namespace {
constexpr int PossessedChance = 10;              // percent
constexpr float PossessedFactor = 1.2f;          // multiplies the speed of possessed units, and the health and armor of most of them
constexpr float ZombieAttackDistance = 1.25f;    // units
constexpr float GiantScale = 1.25f, GiantDamage = 80;

// The time until a zombie strikes varies by this share up and down, so that the zombies of a crowd don't all strike at the same moment.
constexpr float ZombiePredelaySpread = 0.5f;

/// Spawns the unit and sets everything that soldiers and vehicles have in common. `defaultPool` is used
/// if `UnitName`, the name of the unit's pool, is empty.
BaseCharacterController& Spawn(const UnitSpawnData& unit, std::string_view defaultPool)
{
    const std::string_view pool = unit.UnitName.empty() ? defaultPool : std::string_view(unit.UnitName);
    auto& units = InGameUnitManager::Instance();
    auto& spawned = unit.UnitTeam == UnitTeam::Enemy ? units.SpawnEnemy(pool, unit.Position) : units.SpawnAlly(pool, unit.Position);
    spawned.Health().Initialize(&spawned, unit.Health);
    spawned.HitVFX().SetOriginalSpriteColor(unit.UnitColor);
    auto& attacker = dynamic_cast<AI::IAttackable&>(spawned);
    attacker.SetAttackDistance(unit.AttackDistance);
    attacker.SetPredelayTimeToAttack(unit.PredelayTimeToAttack);
    if (const auto mover = dynamic_cast<AI::IMovable*>(&spawned))
        mover->SetMoveSpeed(unit.MoveSpeed);
    auto* const stumbler = dynamic_cast<IStumbler*>(&spawned);
    const bool hasNewResistance = stumbler && stumbler->StumbleResistance() != unit.StumbleResistance;
    if (hasNewResistance)    // saves a message: `SetStumbleResistance` sends the value to the other machines
        stumbler->SetStumbleResistance(unit.StumbleResistance);
    return spawned;
}

/// Gives the soldier a hat, a back item and a chest item. At Christmas and Halloween, some soldiers get special ones.
void SetGear(HumanoidGunnerController& soldier, const UnitSpawnData& unit)
{
    Equipment hat = unit.WearsDefaultGear ? GetSoldierHat() : unit.CosmeticHat;
    Equipment pack = unit.WearsDefaultGear ? GetSoldierPack() : unit.CosmeticBack;
    if (GlobalData::IsChristmas()) {
        if (unit.WearsHatAtChristmas)    // instead of `CosmeticHat`; the default hat is a Santa hat already
            hat = Equipment::Hat_SantaHat;
    } else if (unit.IsPossessed) {    // only at Halloween
        hat = Equipment::Hat_JackOLanternPossessed;
    }
    const bool wearsSeasonalHat = GlobalData::IsChristmas() || unit.IsPossessed;
    if (wearsSeasonalHat && unit.WearsDefaultGear)
        pack = Equipment::None;
    soldier.CosmeticController()->SetGears(hat, pack, unit.CosmeticChest);
}

void MountAttachments(Weapon::WeaponBase& weapon, const UnitSpawnData& unit)
{
    if (unit.RandomAttachments != AttachmentChoice::None)
        weapon.SetRandomAttachments();
    for (const auto attachment : unit.Attachments)
        weapon.SetAttachmentByEquipment(attachment);
    // With `RandomButUnsent`, the other machines needn't know the random ones, for example the fuel tank of a flamethrower.
    const bool mustSend = unit.RandomAttachments == AttachmentChoice::Random || !unit.Attachments.empty();
    if (mustSend)
        weapon.SyncAttachments();
}

void EquipSoldier(HumanoidGunnerController& soldier, const UnitSpawnData& unit)
{
    SetGear(soldier, unit);
    soldier.Armor()->Initialize(unit.Armor, unit.MaxArmor);
    if (!unit.DropsWeapon)
        soldier.OnWeaponDropped().Add(&soldier, [](Weapon::WeaponBase& dropped) { dropped.DestroyImmediate(); });
    auto& weapon = soldier.GenerateWeapon(unit.Weapon);
    if (unit.Damage > 0)
        weapon.m_Damage = unit.Damage;
    MountAttachments(weapon, unit);
}
}

/// Returns a random item of this kind, but none that belongs to Halloween or Christmas.
Equipment PickGear(ItemKind kind)
{
    std::vector<Equipment> candidates;
    for (const auto& item : Items()) {
        const bool isSeasonal = item.Value == Equipment::Hat_SantaHat || item.Value == Equipment::Hat_JackOLantern ||
                                item.Value == Equipment::Hat_JackOLanternPossessed;
        if (item.Kind == kind && item.Value != Equipment::None && !isSeasonal)
            candidates.push_back(item.Value);
    }
    return EffectRandom::Pick(candidates);    // not `Random`: a hat must not change the random numbers that decide the match
}

Equipment GetSoldierHat()
{
    if (GlobalData::IsChristmas())
        return Equipment::Hat_SantaHat;
    switch (GlobalData::Difficulty) {
    case Difficulty::UltraNightmare: return Equipment::Hat_TacticalHelmet;
    case Difficulty::HellsHighway: return Equipment::Hat_HeavyFireTeamHelmet;
    default: return Equipment::None;
    }
}

Equipment GetSoldierPack()
{
    const bool isArmored = GlobalData::Difficulty == Difficulty::HellsHighway;
    return isArmored ? Equipment::Back_HeavyFireTeamBackpack : Equipment::None;
}

/// Returns the spawn data of a soldier with the usual values. The caller sets health, speed and weapon.
UnitSpawnData Soldier(UnitTeam team, Vec2 position)
{
    UnitSpawnData unit;
    unit.UnitTeam = team;
    unit.Position = position;
    unit.AttackDistance = Scaled::AttackDistance(GameSettings::AIAttackDistance);
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.UnitColor = team == UnitTeam::Ally ? UnitColor::AllyUnitColor : UnitColor::EnemyUnitColor;
    unit.WearsDefaultGear = true;
    return unit;
}

UnitSpawnData Gunner(UnitTeam team, Vec2 position, float toughness, float attackDistance)
{
    auto unit = Soldier(team, position);
    unit.Health = unit.Armor = toughness;
    unit.AttackDistance = attackDistance;
    return unit;
}

/// Returns the spawn data of a vehicle or another unit with a built-in weapon.
UnitSpawnData Vehicle(UnitTeam team, const std::string& name, Vec2 position, float health, float attackDistance, float speed)
{
    auto unit = Soldier(team, position);
    unit.UnitName = EnumName(team) + name;    // the name of a pool, such as "EnemyHMGV"
    unit.UnitColor = {};                      // white: the drawing keeps its own colors
    unit.Health = health;
    unit.AttackDistance = attackDistance;
    unit.MoveSpeed = speed;
    return unit;
}

/// Returns the spawn data of a soldier who follows the master's player and stays `positionOffset` units to the player's right.
UnitSpawnData Follower(Vec2 position, float toughness, float attackDistance, float positionOffset)
{
    auto unit = Soldier(UnitTeam::Ally, position);
    unit.Health = unit.Armor = toughness;
    unit.AttackDistance = attackDistance;
    unit.MaxArmor = UsualMaxArmor;    // if `Armor` is higher, that is the maximum
    unit.MoveSpeed = PlayerKit::OfLocalPlayer().MoveSpeed;
    unit.FollowTarget = *PlayerController::Instance();
    unit.PositionOffset = positionOffset;
    unit.RandomAttachments = AttachmentChoice::None;
    unit.WearsHatAtChristmas = false;
    unit.SetGear(Equipment::None, Equipment::None);
    return unit;
}

/// Returns the spawn data of an ordinary zombie. The caller sets health and speed.
UnitSpawnData Zombie(Vec2 position)
{
    auto unit = Soldier(UnitTeam::Enemy, position);
    unit.UnitName = "EnemyZombie";
    unit.UnitColor = UnitColor::EnemyZombieColor;
    unit.UnitScale = 1;
    unit.AttackDistance = ZombieAttackDistance;
    // Random, so that the zombies of a crowd don't all strike at the same moment.
    unit.PredelayTimeToAttack = Scaled::ZombiePredelayTime(GameSettings::AIPredelayTimeToAttack) *
                                Random::Float(1 - ZombiePredelaySpread, 1 + ZombiePredelaySpread);
    unit.Weapon = Equipment::Weapon_Zombie;    // the bare hands
    unit.SetGear(Equipment::None, Equipment::None);
    return unit;
}

UnitSpawnData GiantZombie(Vec2 position, float health, float speed)
{
    auto unit = Zombie(position);
    unit.Health = health;
    unit.MoveSpeed = speed;
    unit.UnitColor = UnitColor::EnemyGiantZombieColor;
    unit.UnitScale = GiantScale;
    unit.Damage = GiantDamage;
    constexpr bool IsTougherIfPossessed = false;
    MaybePossessAtHalloween(unit, IsTougherIfPossessed);
    return unit;
}

/// At Halloween, makes an enemy possessed with a chance of 10 percent, which changes its color and makes it faster. With
/// `isTougherIfPossessed`, it also gets more health and armor.
void MaybePossessAtHalloween(UnitSpawnData& unit, bool isTougherIfPossessed)
{
    if (!GlobalData::IsHalloween() || unit.UnitTeam != UnitTeam::Enemy || !Random::Percent(PossessedChance))
        return;
    unit.IsPossessed = true;
    unit.UnitColor = UnitColor::PossessedEnemyUnitColor;
    unit.MoveSpeed *= PossessedFactor;
    if (isTougherIfPossessed) {
        unit.Health *= PossessedFactor;
        unit.Armor *= PossessedFactor;
    }
}

/// Spawns a soldier or a zombie that can walk. Stationary gunners and followers have functions of their own.
HumanoidCharacterController& SpawnHumanoid(const UnitSpawnData& unit)
{
    const char* defaultPool = unit.UnitTeam == UnitTeam::Enemy ? "Enemy" : "Ally";
    auto& soldier = *Spawn(unit, defaultPool).Get<HumanoidCharacterController>();
    soldier.m_BoostMoveSpeedOnFarTarget = unit.RunsToFarTargets;
    soldier.m_AllowAIAttackPenetration = unit.BulletsPierce;
    if (unit.UnitScale > 0)    // otherwise, the soldier keeps the size of the template
        soldier.Scale(unit.UnitScale);
    EquipSoldier(soldier, unit);
    auto& mode = *GameModeBase::Instance();
    // The unit may drop a seasonal item when it dies.
    if (unit.IsPossessed)    // only at Halloween
        mode.ApplyHalloweenEventSoulDrop(soldier);
    else if (GlobalData::IsChristmas() && unit.DropsPresentsAtChristmas)
        mode.ApplyChristmasEventPresentDrop(soldier);
    return soldier;
}

HumanoidStationaryCharacterController& SpawnGunner(const UnitSpawnData& unit)
{
    const char* defaultPool = unit.UnitTeam == UnitTeam::Enemy ? "EnemyStationary" : "AllyStationary";
    auto& gunner = *Spawn(unit, defaultPool).Get<HumanoidStationaryCharacterController>();
    EquipSoldier(gunner, unit);
    return gunner;
}

HumanoidFollowingCharacterController& SpawnFollower(const UnitSpawnData& unit)
{
    auto& follower = *Spawn(unit, "AllyFollowing").Get<HumanoidFollowingCharacterController>();
    follower.SetFollowingTarget(unit.FollowTarget.Get());
    follower.m_PositionOffset = unit.PositionOffset;
    EquipSoldier(follower, unit);
    return follower;
}

VehicleBase& SpawnVehicle(const UnitSpawnData& unit)
{
    auto& vehicle = *Spawn(unit, unit.UnitName).Get<VehicleBase>();
    auto& weapon = vehicle.GenerateEmbeddedWeapon();
    if (unit.Damage > 0)
        weapon.m_Damage = unit.Damage;
    return vehicle;
}
}

namespace Korvane {
void CountWhileAlive(int& count, BaseCharacterController& unit, const Component& owner)
{
    ++count;
    WhenDead(unit, owner, [&count] { --count; });
}
}
