#include "game/modes/escort/zombie_street.h"

#include "engine/drawing/world_label.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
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
#include "game/scenery/mission_zones.h"

namespace Korvane {
namespace {
constexpr float NewsSeconds = 8;
constexpr int FirstAmmoBoxes = 5, AmmoBoxesMoreEachTime = 2;
constexpr float GunnerToughness = 1000;

// From `Easy` to `HellsHighway`.
constexpr float SpeedFactors[] = {1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.6f, 1.65f};
constexpr float SpawnPauses[] = {2.5f, 2, 1.5f, 1.25f, 1, 1, 1};    // seconds

constexpr int MostZombies = 15, CyclesForGiants = 3, GiantsForEnhancement = 10, MostEnhancements = 10;

struct Design {
    float Health, HealthPerStep, Speed, Distance;    // from the first or the last player, in units
    Bounty Brings;
};
constexpr Design Zombie{200, 2.5f, 0.375f, 30, PlainKill};
constexpr Design GiantZombie{500, 25, 0.35f, 40, {GotScoreType::KilledGiant, 25, 1.25f, 5}};
constexpr float ZombieDamage = 40;

// The living.

UnitSpawnData Survivor(const SceneObject& place, Equipment weapon, Equipment hat, float toughness, float reach, float offset)
{
    auto unit = Units::Follower(place.Position(), Scaled::Toughness(toughness), Scaled::AttackDistance(reach), offset);
    unit.Weapon = weapon;
    unit.Wear(hat, Equipment::None, hat == Equipment::None ? Equipment::None : Equipment::Chest_Radio);
    return unit;
}

/// He doesn't know yet that somebody comes for him.
Ref<HumanoidFollowingCharacterController> SpawnLost(UnitSpawnData unit)
{
    unit.FollowTarget = nullptr;
    return Units::SpawnFollower(unit);
}
}

/// To the end of the road.
std::optional<Vec2> ZombieStreet::GetObjective(Vec2 from) const { return NearestPlace(from, std::array{m_Zones.back()}); }

void ZombieStreet::OnAwake()
{
    Object().Add<MissionZones>();
    Receive("ShowNews", &ZombieStreet::ShowNews, From::Master);
}

void ZombieStreet::OnGameStart()
{
    const auto& texts = LanguageManager::Data();
    auto& notices = DisplayNotices::Instance();
    notices.SetObjectiveTextLocal(ObjectiveTextType::ZombieStreet, 4);
    notices.ShowETAText(texts.game.ZombieStreetMissionText, NewsSeconds);
    m_ObjectIndicatorRunText->SetText(texts.ZombieStreet.Run);
    m_ObjectIndicatorGoalText->SetText(texts.ZombieStreet.Goal);
    const auto zones = Get<MissionZones>();
    for (int zone = 0; zone < ZoneCount; ++zone)
        zones->Watch(*m_Zones.at(static_cast<size_t>(zone)), [this, zone] { ReachZone(static_cast<Zone>(zone)); });
    int boxes = FirstAmmoBoxes;
    for (const auto& place : m_AmmoSpawnPoints) {
        CreateSupplyBoxAt(place->Position(), boxes);
        boxes += AmmoBoxesMoreEachTime;
    }
    if (!IsMaster())
        return;
    Units::SpawnFollower(Survivor(*m_StartingAllySpawnPoint, Equipment::Weapon_DesertEagle357, Equipment::Hat_Cap, 450, 14, 3));
    Start(SpawnZombies());
}

// Who joins.

void ZombieStreet::ReachZone(Zone zone)
{
    const auto follow = [](const Ref<HumanoidFollowingCharacterController>& ally) {
        if (ally)
            ally->SetFollowingTarget(PlayerController::Instance().Get());
    };
    switch (zone) {
    case CivilianAppears:
        Send("ShowNews", To::All, false);
        m_AllyCivilian = SpawnLost(Survivor(*m_AllyCivilianSpawnPoint, Equipment::Weapon_ColtPython, Equipment::None, 450, 13, 2));
        break;
    case PoliceAppears:
        Send("ShowNews", To::All, true);
        m_AllyPolice = SpawnLost(Survivor(*m_AllyPoliceSpawnPoint, Equipment::Weapon_MK18, Equipment::Hat_PoliceCap, 600, 16, 1));
        break;
    case CivilianFollows: follow(m_AllyCivilian); break;
    case PoliceFollows: follow(m_AllyPolice); break;
    case SoldiersAppear: SpawnAllySoldiers(); break;
    case FinalSpawn: m_FinalSpawn = true; break;
    case Goal: GameClear(); break;
    case ZoneCount: break;
    }
}

void ZombieStreet::ShowNews(bool isPolice)
{
    const auto& texts = LanguageManager::Data().ZombieStreet;
    DisplayNotices::Instance().ShowETAText(isPolice ? texts.SavePolice : texts.SaveCitizen, NewsSeconds);
}

void ZombieStreet::SpawnAllySoldiers()
{
    for (const auto& place : m_AllyMachineGunnerSpawnPoints) {
        auto unit = Units::Gunner(UnitTeam::Ally, place->Position(), Scaled::BossToughness(GunnerToughness),
                                  Scaled::AttackDistance(GameSettings::AIMGAttackDistance));
        unit.Weapon = Equipment::Weapon_M249;
        unit.Wear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack, Equipment::Chest_Radio);
        auto& weapon = *Units::SpawnGunner(unit).CurrentWeapon();
        weapon.m_Damage *= 2;
        weapon.m_ReloadTime /= 2;
    }
    float step = 0;
    for (const auto& place : m_AllyFollowingSoldierSpawnPoints) {
        auto unit = Survivor(*place, Equipment::Weapon_HK416, Equipment::Hat_MilitaryHelmet, 450, step + 12, step - 2);
        unit.CosmeticBack = Equipment::Back_MilitaryBackpack;
        unit.Attachments = {Equipment::WeaponGadget_DotSight, Equipment::WeaponGadget_Silencer, Equipment::WeaponGadget_LaserSightIR,
                            Equipment::WeaponGadget_AngledGrip, Equipment::WeaponGadget_Magpull};
        Units::SpawnFollower(unit);
        step += 2;
    }
}

// The dead.

Routine ZombieStreet::SpawnZombies()
{
    const int most = Scaled::MaxSpawnCount(MostZombies);
    const float pause = ByDifficulty(SpawnPauses);
    for (int cycle = 1; !m_FinalSpawn || cycle % CyclesForGiants == 1; ++cycle) {    // with giants comes one more cycle
        const bool hasGiants = cycle % CyclesForGiants == 0;
        if (m_SpawnedEnemyCount < most) {
            SpawnZombie(false, true);
            SpawnZombie(false, false);
            if (hasGiants) {
                SpawnZombie(true, false);
                SpawnZombie(true, true);
            }
        }
        co_await Seconds(pause);
        if (cycle % (CyclesForGiants * GiantsForEnhancement) == 0)
            m_EnemyEnhancer = std::min(m_EnemyEnhancer + 1, MostEnhancements);
    }
    for (m_EnemyEnhancer = MostEnhancements + 1;; ++m_EnemyEnhancer) {
        SpawnZombie(false, false);
        SpawnZombie(true, false);
        co_await Seconds(pause);
    }
}

void ZombieStreet::SpawnZombie(bool isGiant, bool isAhead)
{
    const auto& design = isGiant ? GiantZombie : Zombie;
    const Vec2 place =
        isAhead ? GetForemostPlayerPosition() + Vec2{design.Distance, 0} : GetRearmostPlayerPosition() - Vec2{design.Distance, 0};
    const float health = Scaled::BossToughness(design.Health + design.HealthPerStep * static_cast<float>(m_EnemyEnhancer));
    const float speed = design.Speed * ByDifficulty(SpeedFactors);
    auto unit = isGiant ? Units::GiantZombie(place, health, speed) : Units::Zombie(place);
    if (!isGiant) {
        unit.Health = health;
        unit.MoveSpeed = speed;
        unit.Damage = ZombieDamage;
        Units::MaybePossess(unit);
    }
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.HurriesFromAfar = true;
    auto& zombie = Units::SpawnSoldier(unit);
    CountWhileAlive(m_SpawnedEnemyCount, zombie, *this);
    Reward(zombie, design.Brings);
}
}
