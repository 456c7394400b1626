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

namespace Korvane {
namespace {
using enum Equipment;

constexpr int SecondsBetweenDrops[] = {20, 30, 60, 80, 100, 120, 160};    // from `Easy` to `HellsHighway`
constexpr float DropPause = 5;                                            // seconds
constexpr int AmmoBoxes = 8;

constexpr float Ahead = 30;    // units before the foremost player
constexpr int MaxEnemies = 15, KillsOfAPhase = 20;
constexpr int LeastTechnicalInterval = 20, TechnicalIntervalStep = 2;    // kills
constexpr Bounty KilledGunner{.Cash = 5, .EXP = 20}, KilledTechnical{GotScoreType::KilledTechnical, 25, 15, 60};
constexpr float FinalAssaultFactor = 1.25f;
constexpr float GunnerToughness = 1000, TechnicalHealth = 1200;

// The entry, the chase, and two assaults.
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

// The column, from the player's place.

const std::vector<Equipment> RifleGadgets = {WeaponGadget_DotSight, WeaponGadget_Silencer, WeaponGadget_LaserSightIR,
                                             WeaponGadget_AngledGrip, WeaponGadget_Magpull};

UnitSpawnData Rifleman(const SceneObject& place, Equipment hat, float toughness, float positionOffset, float attackDistance)
{
    auto unit = Units::Follower(place.Position(), Scaled::Toughness(toughness), Scaled::AttackDistance(attackDistance), positionOffset);
    unit.Weapon = Weapon_HK416;
    unit.Attachments = RifleGadgets;
    unit.Wear(hat, Back_MilitaryBackpack, Chest_Radio);
    return unit;
}

VehicleFollowingCharacterController& SpawnCar(const SceneObject& place, float positionOffset, float attackDistance)
{
    auto& car = *Units::SpawnVehicle(Units::Vehicle(UnitTeam::Ally, "HMGVFollowing", place.Position(), Scaled::BossToughness(2500),
                                                    Scaled::AttackDistance(attackDistance), PlayerKit::Own().MoveSpeed))
                     .As<VehicleFollowingCharacterController>();
    car.SetFollowingTarget(&PlayerController::Instance()->Object());
    car.m_PositionOffset = positionOffset;
    return car;
}

/// When the first of a pair falls, the second takes his place.
template <class Unit>
void LetMoveUp(Unit& front, Ref<Unit> rear, float reach)
{
    WhenDead(front, front, [rear, reach = Scaled::AttackDistance(reach), offset = front.m_PositionOffset] {
        if (!rear || rear->Health().Dead())
            return;
        rear->m_PositionOffset = offset;
        rear->SetAttackDistance(reach);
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
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::Escort, 4);
    m_ResupplyTimerText->SetText("");
    m_MoveToDestinationIndicator->SetText(texts.MoveToTheDestination);
    m_DestinationIndicator->SetText(texts.Destination);
    if (!IsMaster())
        return;
    SpawnColumn();
    for (const auto& place : m_StartingAllyStationaryMGSpawnPoints)
        SpawnStationaryMG(UnitTeam::Ally, place->Position());
    for (const auto& place : m_EnemyStationaryMGSpawnPoints)
        SpawnStationaryMG(UnitTeam::Enemy, place->Position());
    m_EnemyStartSpawnTrigger->OnTriggered().Add(this, [this] { Send("HandleEnemyStartSpawnTrigger", To::All); });
    m_EnemyFinalAssaultTrigger->OnTriggered().Add(this, [this] { m_EnemyFinalAssault = true; });
    m_EnemyStopSpawnTrigger->OnTriggered().Add(this, [this] { Send("HandleEnemyStopSpawnTrigger", To::All); });
    m_MissionCompleteTrigger->OnTriggered().Add(this, [this] { GameClear(); });
}

/// To the end of the road.
std::optional<Vec2> VIPEscort::GetObjective(Vec2 from) const { return NearestPlace(from, std::array{m_MissionCompleteTrigger}); }

// The column.

void VIPEscort::SpawnColumn()
{
    auto vip = Rifleman(*m_AllyVIPSpawnPoint, Hat_SunGlasses, 3000, -3, 14);
    vip.UnitName = "AllyVIPFollowing";
    vip.Weapon = Weapon_Beretta92;
    vip.Attachments.clear();
    vip.CosmeticBack = None;
    WhenDead(Units::SpawnFollower(vip), *this, [this] { Send("MissionFail", To::All, MissionFailureType::VIPDead); });

    constexpr float frontReach = 10, frontCarReach = 8;
    auto& front = Units::SpawnFollower(Rifleman(*m_AllyFrontRiflemanSpawnPoint, Hat_MilitaryBoonieHat, 600, 4, frontReach));
    auto& rear = Units::SpawnFollower(Rifleman(*m_AllyRearRiflemanSpawnPoint, Hat_Cap, 600, -1, 12));
    for (const auto* soldier : {&front, &rear}) {
        auto& weapon = *soldier->CurrentWeapon();
        weapon.m_Damage *= 1.5f;
        weapon.m_ReloadTime /= 2;
        ++weapon.m_PenetrationCount;
    }
    LetMoveUp(front, Ref(rear), frontReach);
    LetMoveUp(SpawnCar(*m_AllyFrontHMGVSpawnPoint, 8, frontCarReach), Ref(SpawnCar(*m_AllyRearHMGVSpawnPoint, -5, 16)), frontCarReach);
}

// The lines, for everybody.

void VIPEscort::HandleEnemyStartSpawnTrigger()
{
    Start(CoStartResupplyTimer());
    if (IsMaster())
        m_CoSpawnEnemies = Start(CoSpawnEnemies());
}

Routine VIPEscort::CoStartResupplyTimer()
{
    const int pause = ByDifficulty(SecondsBetweenDrops, "Invalid Difficulty:");
    while (true) {
        for (int left = pause; left > 0; --left) {
            const auto& texts = LanguageManager::Data().game;
            m_ResupplyTimerText->SetText(FormatText("{0}: {1}{2}", texts.AmmoResupply, left, texts.secondsShort));
            co_await Seconds(1);
        }
        m_ResupplyTimerText->SetText("");
        CreateAmmoSupplyBox(AmmoBoxes);
        if (!m_Resupply)
            co_return;
        co_await Seconds(DropPause);
    }
}

void VIPEscort::HandleEnemyStopSpawnTrigger()
{
    m_Resupply = false;
    if (!IsMaster())
        return;
    Stop(m_CoSpawnEnemies);
    float step = 0;
    for (const auto& place : m_DestinationAllySpawnPoints) {
        Units::SpawnFollower(Rifleman(*place, Hat_Cap, 300, step - 12, step + 12));
        step += 2;
    }
}

// The enemies.

void VIPEscort::SpawnStationaryMG(UnitTeam team, Vec2 position)
{
    const bool isEnemy = team == UnitTeam::Enemy;
    auto unit =
        Units::Gunner(team, position, Scaled::BossToughness(GunnerToughness), Scaled::AttackDistance(GameSettings::AIMGAttackDistance));
    unit.Weapon = isEnemy ? Weapon_RPK : Weapon_M249;
    if (isEnemy)
        unit.Wear(None, None);
    else
        unit.Wear(Hat_MilitaryHelmet, Back_MilitaryBackpack, Chest_Radio);
    auto& gunner = Units::SpawnGunner(unit);
    if (isEnemy)
        Reward(gunner, KilledGunner);
}

Routine VIPEscort::CoSpawnEnemies()
{
    const int most = Scaled::MaxSpawnCount(MaxEnemies);
    while (true) {
        if (m_SpawnedEnemyCount < most)
            SpawnEnemyInfantry();
        co_await Seconds(m_WaitNextEnemySpawn);
    }
}

void VIPEscort::SpawnEnemyInfantry()
{
    const auto& phase = Phases[m_CurrentPhase];
    const float factor = m_EnemyFinalAssault ? FinalAssaultFactor : 1;
    auto unit = Units::Usual(UnitTeam::Enemy, GetForemostPlayerPosition() + Vec2{Ahead, 0});
    unit.Health = Scaled::Toughness(phase.enemyHP) * factor;
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed) * factor;
    unit.Weapon = Random::Pick(phase.weapons);
    unit.Gadgets = GadgetChoice::None;
    unit.Wear(None, None);
    Units::MaybePossess(unit);
    unit.HurriesFromAfar = true;
    auto& soldier = Units::SpawnSoldier(unit);
    if (auto& weapon = *soldier.CurrentWeapon(); weapon.m_WeaponHitDetectionType == Weapon::WeaponHitDetectionType::HitScan)
        weapon.m_PenetrationCount = 0;
    CountWhileAlive(m_SpawnedEnemyCount, soldier, *this);
    Reward(soldier, PlainKill);
    WhenDead(soldier, *this, [this] { HandleEnemyDead(); });
}

void VIPEscort::HandleEnemyDead()
{
    if (Kills() % m_KillCountForSpawnTechnical == 0) {
        SpawnEnemyTechnical();
        m_KillCountForSpawnTechnical = std::max(m_KillCountForSpawnTechnical - TechnicalIntervalStep, LeastTechnicalInterval);
    }
    if (m_CurrentPhase + 1 < std::size(Phases) && ++m_KilledInPhase == KillsOfAPhase) {
        m_KilledInPhase = 0;
        m_WaitNextEnemySpawn = Phases[++m_CurrentPhase].respawnTime;
    }
}

void VIPEscort::SpawnEnemyTechnical()
{
    const auto unit = Units::Vehicle(UnitTeam::Enemy, "Technical", GetForemostPlayerPosition() + Vec2{Ahead, 0},
                                     Scaled::BossToughness(TechnicalHealth), Scaled::AttackDistance(8), Scaled::VehicleSpeed(0.3f));
    Reward(Units::SpawnVehicle(unit), KilledTechnical);
}
}
