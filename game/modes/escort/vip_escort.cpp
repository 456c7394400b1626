#include "game/modes/escort/vip_escort.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/ai/vehicle_following_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/foremost_player.h"
#include "game/modes/framework/objective.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr int ResupplySeconds[] = {20, 30, 60, 80, 100, 120, 160};    // one value for each difficulty, from `Easy` to `HellsHighway`
constexpr const char* ErrorTextForInvalidDifficulty = "Invalid Difficulty:";    // the usual text of this error has a blank at the end
constexpr float ResupplyPause = 5;                                              // seconds from a supply drop to the next countdown
constexpr int AmmoBoxes = 8;                                                    // for each player, in each supply drop

constexpr float SpawnDistance = 30;    // units from the foremost player to new enemies
constexpr int MaxEnemies = 15, KillsPerPhase = 20;
constexpr int TechnicalDivisorStep = 2;    // subtracted from `m_KillCountForSpawnTechnical` with each technical
constexpr int MinTechnicalDivisor = 20;    // minimum of `m_KillCountForSpawnTechnical`
constexpr Bounty GunnerBounty{.Cash = 5, .EXP = 20};
constexpr Bounty TechnicalBounty{.Message = GotScoreType::KilledTechnical, .Score = 25, .Cash = 15, .EXP = 60};
constexpr float FinalAssaultFactor = 1.25f;    // multiplies the health and speed of enemies
constexpr float GunnerToughness = 1000, TechnicalHealth = 1200, CarHealth = 2500;

// Each phase but the last ends after `KillsPerPhase` kills.
const GameDifficultyPhase Phases[] = {
    {.weapons = {Weapon_Glock17, Weapon_Stechkin, Weapon_AKS74U, Weapon_VZ61, Weapon_SuperShorty},
     .enemyHP = 100,
     .enemySpeed = 0.2f,
     .respawnTime = 1.3f},
    {.weapons = {Weapon_Stechkin, Weapon_AKS74U, Weapon_AK47, Weapon_VZ61, Weapon_Spas12, Weapon_XM17FlameSideArm},
     .enemyHP = 150,
     .enemySpeed = 0.225f,
     .respawnTime = 1.2f},
    {.weapons = {Weapon_Uzi, Weapon_AK47, Weapon_AK74, Weapon_RPK, Weapon_USAS12, Weapon_FA1Flamer, Weapon_RPG7},
     .enemyHP = 200,
     .enemySpeed = 0.275f,
     .respawnTime = 1.1f},
    {.weapons = {Weapon_Uzi, Weapon_AK47, Weapon_G3, Weapon_Stoner63, Weapon_AA12, Weapon_FA1Flamer, Weapon_RPG7},
     .enemyHP = 250,
     .enemySpeed = 0.3f,
     .respawnTime = 1},
};

const std::vector<Equipment> RifleAttachments = {WeaponGadget_DotSight, WeaponGadget_Silencer, WeaponGadget_LaserSightIR,
                                                 WeaponGadget_AngledGrip, WeaponGadget_Magpull};

struct FollowerDesign {
    Equipment Hat;
    float Toughness;         // health and armor
    float PositionOffset;    // units that the soldier keeps to the right of the master's player
    float AttackDistance;    // units
};

UnitSpawnData DescribeFollower(const SceneObject& spawnPoint, const FollowerDesign& design)
{
    auto unit = Units::Follower(spawnPoint.Position(), Scaled::TeamToughness(design.Toughness),
                                Scaled::AttackDistance(design.AttackDistance), design.PositionOffset);
    unit.Weapon = Weapon_HK416;
    unit.Attachments = RifleAttachments;
    unit.SetGear(design.Hat, Back_MilitaryBackpack, Chest_Radio);
    return unit;
}

/// Spawns an armed car that follows the master's player at the player's speed. `positionOffset` is how far to the right of the player it
/// drives, in units; negative: to the left.
VehicleFollowingCharacterController& SpawnCar(const SceneObject& spawnPoint, float positionOffset, float attackDistance)
{
    const float health = Scaled::ToughnessTimesPlayers(CarHealth);    // more in a match with more players
    const auto unit = Units::Vehicle(UnitTeam::Ally, "HMGVFollowing", spawnPoint.Position(), health, Scaled::AttackDistance(attackDistance),
                                     PlayerKit::OfLocalPlayer().MoveSpeed);
    auto& car = *Units::SpawnVehicle(unit).As<VehicleFollowingCharacterController>();
    car.SetFollowingTarget(&PlayerController::Instance()->Object());
    car.m_PositionOffset = positionOffset;
    return car;
}

/// When `front` dies, `rear` takes over its position beside the player and gets this attack distance.
template <class Unit>
void ReplaceWhenDead(Unit& front, Ref<Unit> rear, float attackDistance)
{
    const float scaledDistance = Scaled::AttackDistance(attackDistance);
    const Component& listener = front;    // the callback is only needed as long as `front` exists
    WhenDead(front, listener, [rear, scaledDistance, positionOffset = front.m_PositionOffset] {
        if (!rear || rear->Health().Dead())
            return;
        rear->m_PositionOffset = positionOffset;
        rear->SetAttackDistance(scaledDistance);
    });
}
}

void VIPEscort::OnAwake()
{
    Receive("HandleEnemyStartSpawnTrigger", &VIPEscort::HandleEnemyStartSpawnTrigger, From::Master);
    Receive("HandleEnemyStopSpawnTrigger", &VIPEscort::HandleEnemyStopSpawnTrigger, From::Master);
}

void VIPEscort::OnGameStart()
{
    const auto& texts = LanguageManager::Data().VIPEscort;
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::Escort);
    m_ResupplyTimerText->SetText("");
    m_MoveToDestinationIndicator->SetText(texts.MoveToTheDestination);
    m_DestinationIndicator->SetText(texts.Destination);
    if (!IsMaster())
        return;
    SpawnVIP();
    SpawnRiflemen();
    SpawnCars();
    for (const auto& spawnPoint : m_StartingAllyStationaryMGSpawnPoints)
        SpawnStationaryMG(UnitTeam::Ally, spawnPoint->Position());
    for (const auto& spawnPoint : m_EnemyStationaryMGSpawnPoints)
        SpawnStationaryMG(UnitTeam::Enemy, spawnPoint->Position());
    // The players reach these triggers one after the other.
    m_EnemyStartSpawnTrigger->OnTriggered().Add(this, [this] { Send("HandleEnemyStartSpawnTrigger", To::All); });
    m_EnemyFinalAssaultTrigger->OnTriggered().Add(this, [this] { m_EnemyFinalAssault = true; });    // only the master needs to know
    m_EnemyStopSpawnTrigger->OnTriggered().Add(this, [this] { Send("HandleEnemyStopSpawnTrigger", To::All); });
    m_MissionCompleteTrigger->OnTriggered().Add(this, [this] { GameClear(); });
}

/// Returns the end of the road, or null once a player has reached it.
std::optional<Vec2> VIPEscort::GetObjective(Vec2 from) const { return FindNearestPosition(from, std::array{m_MissionCompleteTrigger}); }

// The convoy, which follows the master's player. Units with a positive offset go ahead of the player.

/// Spawns the VIP, who is lightly armed. The mission fails when the VIP dies.
void VIPEscort::SpawnVIP()
{
    auto vip =
        DescribeFollower(*m_AllyVIPSpawnPoint, {.Hat = Hat_SunGlasses, .Toughness = 3000, .PositionOffset = -3, .AttackDistance = 14});
    vip.UnitName = "AllyVIPFollowing";
    vip.Weapon = Weapon_Beretta92;
    vip.Attachments.clear();
    vip.CosmeticBack = None;
    WhenDead(Units::SpawnFollower(vip), *this, [this] { Send("MissionFail", To::All, MissionFailureType::VIPDead); });
}

/// Spawns two riflemen. When the front one dies, the other one takes over his position and attack distance.
void VIPEscort::SpawnRiflemen()
{
    constexpr FollowerDesign FrontDesign{.Hat = Hat_MilitaryBoonieHat, .Toughness = 600, .PositionOffset = 4, .AttackDistance = 10};
    constexpr FollowerDesign RearDesign{.Hat = Hat_Cap, .Toughness = 600, .PositionOffset = -1, .AttackDistance = 12};
    auto& frontRifleman = Units::SpawnFollower(DescribeFollower(*m_AllyFrontRiflemanSpawnPoint, FrontDesign));
    auto& rearRifleman = Units::SpawnFollower(DescribeFollower(*m_AllyRearRiflemanSpawnPoint, RearDesign));
    for (const auto* soldier : {&frontRifleman, &rearRifleman}) {
        auto& weapon = *soldier->CurrentWeapon();
        weapon.m_Damage *= 1.5f;
        weapon.m_ReloadTime /= 2;
        ++weapon.m_PenetrationCount;    // its bullets go through one more target
    }
    ReplaceWhenDead(frontRifleman, Ref(rearRifleman), FrontDesign.AttackDistance);
}

/// Spawns two armed cars. When the front one is destroyed, the other one takes over its position and attack distance.
void VIPEscort::SpawnCars()
{
    constexpr float FrontCarOffset = 8, FrontCarAttackDistance = 8;
    constexpr float RearCarOffset = -5, RearCarAttackDistance = 16;
    auto& frontCar = SpawnCar(*m_AllyFrontHMGVSpawnPoint, FrontCarOffset, FrontCarAttackDistance);
    auto& rearCar = SpawnCar(*m_AllyRearHMGVSpawnPoint, RearCarOffset, RearCarAttackDistance);
    ReplaceWhenDead(frontCar, Ref(rearCar), FrontCarAttackDistance);
}

// Handlers of triggers. They run on all machines.

void VIPEscort::HandleEnemyStartSpawnTrigger()
{
    Start(CoStartResupplyTimer());
    if (IsMaster())
        m_CoSpawnEnemies = Start(CoSpawnEnemies());
}

/// Counts down to the next ammo drop, over and over. Once `m_Resupply` is false, the current countdown is the last one.
Routine VIPEscort::CoStartResupplyTimer()
{
    const int countdownSeconds = ByDifficulty(ResupplySeconds, ErrorTextForInvalidDifficulty);
    while (true) {
        for (int secondsLeft = countdownSeconds; secondsLeft > 0; --secondsLeft) {
            const auto& texts = LanguageManager::Data().game;
            m_ResupplyTimerText->SetText(FormatText("{0}: {1}{2}", texts.AmmoResupply, secondsLeft, texts.secondsShort));
            co_await Seconds(1);
        }
        m_ResupplyTimerText->SetText("");
        CreateAmmoSupplyBox(AmmoBoxes);    // the master drops them for all players; on other machines, this does nothing
        if (!m_Resupply)
            co_return;
        co_await Seconds(ResupplyPause);
    }
}

/// Near the destination, no more enemies are spawned, and more allies join the players. Runs on all machines.
void VIPEscort::HandleEnemyStopSpawnTrigger()
{
    m_Resupply = false;    // the current countdown to an ammo drop is the last one
    if (!IsMaster())
        return;
    Stop(m_CoSpawnEnemies);
    SpawnDestinationAllies();
}

/// Spawns soldiers who go the rest of the way with the master's player, one to the right of the other.
void VIPEscort::SpawnDestinationAllies()
{
    constexpr float Spacing = 2;               // units between two soldiers
    constexpr float AttackDistanceStep = 2;    // each soldier attacks from this much farther away than the one to the left
    float positionOffset = -12;                // units from the player; negative: to the left
    float attackDistance = 12;
    for (const auto& spawnPoint : m_DestinationAllySpawnPoints) {
        const FollowerDesign design{.Hat = Hat_Cap, .Toughness = 300, .PositionOffset = positionOffset, .AttackDistance = attackDistance};
        Units::SpawnFollower(DescribeFollower(*spawnPoint, design));
        positionOffset += Spacing;
        attackDistance += AttackDistanceStep;
    }
}

void VIPEscort::SpawnStationaryMG(UnitTeam team, Vec2 position)
{
    const bool isEnemy = team == UnitTeam::Enemy;
    auto unit = Units::Gunner(team, position, Scaled::ToughnessTimesPlayers(GunnerToughness),
                              Scaled::AttackDistance(GameSettings::AIMGAttackDistance));
    unit.Weapon = isEnemy ? Weapon_RPK : Weapon_M249;
    if (isEnemy)
        unit.SetGear(None, None);
    else
        unit.SetGear(Hat_MilitaryHelmet, Back_MilitaryBackpack, Chest_Radio);
    auto& gunner = Units::SpawnGunner(unit);
    if (isEnemy)
        RewardWhenDead(gunner, GunnerBounty);
}

/// Spawns a soldier again and again, except while `maxEnemies` or more of them are alive.
Routine VIPEscort::CoSpawnEnemies()
{
    const int maxEnemies = Scaled::MaxSpawnCount(MaxEnemies);
    while (true) {
        const int livingEnemies = m_SpawnedEnemyCount;
        if (livingEnemies < maxEnemies)
            SpawnEnemyInfantry();
        const float secondsBetweenEnemies = m_WaitNextEnemySpawn;
        co_await Seconds(secondsBetweenEnemies);
    }
}

/// Spawns a soldier ahead of the players, with the values of the current phase.
void VIPEscort::SpawnEnemyInfantry()
{
    const auto& phase = Phases[m_CurrentPhase];
    const float factor = m_EnemyFinalAssault ? FinalAssaultFactor : 1;
    auto unit = Units::Soldier(UnitTeam::Enemy, GetForemostPlayerPosition() + Vec2{SpawnDistance, 0});
    unit.Health = Scaled::TeamToughness(phase.enemyHP) * factor;
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed) * factor;
    unit.Weapon = Random::Pick(phase.weapons);
    unit.RandomAttachments = AttachmentChoice::None;
    unit.SetGear(None, None);
    Units::MaybePossessAtHalloween(unit);
    unit.RunsToFarTargets = true;
    auto& soldier = Units::SpawnHumanoid(unit);
    auto& weapon = *soldier.CurrentWeapon();
    if (weapon.m_WeaponHitDetectionType == Weapon::WeaponHitDetectionType::HitScan)
        weapon.m_PenetrationCount = 0;    // its bullets stop at the first target
    CountWhileAlive(m_SpawnedEnemyCount, soldier, *this);
    RewardWhenDead(soldier, PlainKill);
    WhenDead(soldier, *this, [this] { HandleEnemyDead(); });
}

/// Spawns a technical, a pickup truck with a machine gun, when the number of all kills is a multiple of `divisor`. The divisor then gets
/// smaller, so technicals come after 30, 56, 78, 96, 110 and 120 kills, and then after every 20.
void VIPEscort::HandleEnemyDead()
{
    const int divisor = m_KillCountForSpawnTechnical;
    const bool isTechnicalDue = Kills() % divisor == 0;    // `Kills()` already includes this enemy
    if (isTechnicalDue) {
        SpawnEnemyTechnical();
        m_KillCountForSpawnTechnical = std::max(divisor - TechnicalDivisorStep, MinTechnicalDivisor);
    }
    CountKillInPhase();
}

/// Begins the next phase after `KillsPerPhase` kills. The last phase lasts until the end of the match.
void VIPEscort::CountKillInPhase()
{
    const bool isLastPhase = m_CurrentPhase + 1 == std::size(Phases);
    if (isLastPhase)
        return;
    ++m_KilledInPhase;
    if (m_KilledInPhase == KillsPerPhase) {
        m_KilledInPhase = 0;
        ++m_CurrentPhase;
        m_WaitNextEnemySpawn = Phases[m_CurrentPhase].respawnTime;    // the pause between two enemies, in seconds
    }
}

void VIPEscort::SpawnEnemyTechnical()
{
    constexpr float AttackDistance = 8, MoveSpeed = 0.3f;
    const Vec2 position = GetForemostPlayerPosition() + Vec2{SpawnDistance, 0};
    const auto unit = Units::Vehicle(UnitTeam::Enemy, "Technical", position, Scaled::ToughnessTimesPlayers(TechnicalHealth),
                                     Scaled::AttackDistance(AttackDistance), Scaled::VehicleSpeed(MoveSpeed));
    RewardWhenDead(Units::SpawnVehicle(unit), TechnicalBounty);
}
}
