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
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr float NewsSeconds = 8;
constexpr int FirstAmmoBoxes = 5, AmmoBoxStep = 2;    // boxes for each player at the first place, and how many more at each later place
constexpr float AmmoDropHeight = 3.5f;                // units above the street; each box begins to fall up to 3 units higher or lower
constexpr float GunnerToughness = 1000;

// One value for each difficulty, from `Easy` to `HellsHighway`.
constexpr float SpeedFactors[] = {1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.6f, 1.65f};
constexpr float SpawnIntervals[] = {2.5f, 2, 1.5f, 1.25f, 1, 1, 1};    // seconds between two groups of zombies

constexpr int MaxZombies = 15;
constexpr int GroupsPerGiants = 3;                // every third group has giants
constexpr int GroupsPerEnhancement = 30;          // each time this many groups have come, new zombies get more health
constexpr int MaxEnhancementsBeforeChase = 10;    // the zombies of the final chase have more

struct ZombieDesign {
    float Health, HealthPerEnhancement, Speed;
    float SpawnDistance;    // units from the foremost or the rearmost player
    Bounty KillBounty;
};
constexpr ZombieDesign OrdinaryZombie{200, 2.5f, 0.375f, 30, PlainKill};
constexpr ZombieDesign GiantZombie{500, 25, 0.35f, 40, {.Message = GotScoreType::KilledGiant, .Score = 25, .Cash = 1.25f, .EXP = 5}};
constexpr float OrdinaryZombieDamage = 40;

// Values of the argument of "ShowNews".
constexpr bool CivilianNews = false, PoliceNews = true;

struct AllyDesign {
    Equipment Weapon;
    Equipment Hat = Equipment::None;
    float Toughness = 0;         // health and armor
    float AttackDistance = 0;    // units
    float PositionOffset = 0;    // units that the ally keeps to the right of the master's player
};
constexpr AllyDesign FirstAlly{
    .Weapon = Equipment::Weapon_DesertEagle357, .Hat = Equipment::Hat_Cap, .Toughness = 450, .AttackDistance = 14, .PositionOffset = 3};
constexpr AllyDesign Civilian{.Weapon = Equipment::Weapon_ColtPython, .Toughness = 450, .AttackDistance = 13, .PositionOffset = 2};
constexpr AllyDesign PoliceOfficer{
    .Weapon = Equipment::Weapon_MK18, .Hat = Equipment::Hat_PoliceCap, .Toughness = 600, .AttackDistance = 16, .PositionOffset = 1};

UnitSpawnData DescribeAlly(const SceneObject& spawnPoint, const AllyDesign& design)
{
    auto unit = Units::Follower(spawnPoint.Position(), Scaled::TeamToughness(design.Toughness),
                                Scaled::AttackDistance(design.AttackDistance), design.PositionOffset);
    unit.Weapon = design.Weapon;
    const bool isCivilian = design.Hat == Equipment::None;
    unit.SetGear(design.Hat, Equipment::None, isCivilian ? Equipment::None : Equipment::Chest_Radio);
    return unit;
}

UnitSpawnData DescribeOrdinaryZombie(Vec2 position, float health, float speed)
{
    auto unit = Units::Zombie(position);
    unit.Health = health;
    unit.MoveSpeed = speed;
    unit.Damage = OrdinaryZombieDamage;
    Units::MaybePossessAtHalloween(unit);
    return unit;
}

/// Spawns an ally who stays at the spawn point until `SetFollowingTarget` is called.
Ref<HumanoidFollowingCharacterController> SpawnWaitingAlly(UnitSpawnData unit)
{
    unit.FollowTarget = nullptr;
    return Units::SpawnFollower(unit);
}
}

/// Returns the end of the street, or null once a player has reached it.
std::optional<Vec2> ZombieStreet::GetObjective(Vec2 from) const { return FindNearestPosition(from, std::array{m_Zones.back()}); }

void ZombieStreet::OnAwake()
{
    Object().Add<MissionZones>();
    Receive("ShowNews", &ZombieStreet::ShowNews, From::Master);
}

void ZombieStreet::OnGameStart()
{
    const auto& texts = LanguageManager::Data();
    auto& notices = DisplayNotices::Instance();
    notices.SetObjectiveTextLocal(ObjectiveTextType::ZombieStreet);
    notices.ShowAnnouncement(texts.game.ZombieStreetMissionText, NewsSeconds);    // says what the players have to do
    // Two signs in the street.
    m_ObjectIndicatorRunText->SetText(texts.ZombieStreet.Run);
    m_ObjectIndicatorGoalText->SetText(texts.ZombieStreet.Goal);
    const auto zones = Get<MissionZones>();
    for (int zone = 0; zone < ZoneCount; ++zone)
        zones->AddZone(*m_Zones.at(static_cast<size_t>(zone)), [this, zone] { HandleZone(static_cast<Zone>(zone)); });
    // Each machine creates the ammo boxes of its own player, and more of them at each later place.
    int boxCount = FirstAmmoBoxes;
    for (const auto& spawnPoint : m_AmmoSpawnPoints) {
        CreateSupplyBoxAt(spawnPoint->Position() + Vec2{0, AmmoDropHeight}, boxCount);
        boxCount += AmmoBoxStep;
    }
    if (!IsMaster())
        return;
    Units::SpawnFollower(DescribeAlly(*m_StartingAllySpawnPoint, FirstAlly));
    Start(SpawnZombies());
}

/// Called on the master when the first player enters a zone.
void ZombieStreet::HandleZone(Zone zone)
{
    const auto followMastersPlayer = [](const Ref<HumanoidFollowingCharacterController>& ally) {
        if (ally)    // may have died while waiting
            ally->SetFollowingTarget(PlayerController::Instance().Get());
    };
    switch (zone) {
    case CivilianAppears:
        Send("ShowNews", To::All, CivilianNews);
        m_AllyCivilian = SpawnWaitingAlly(DescribeAlly(*m_AllyCivilianSpawnPoint, Civilian));
        break;
    case PoliceAppears:
        Send("ShowNews", To::All, PoliceNews);
        m_AllyPolice = SpawnWaitingAlly(DescribeAlly(*m_AllyPoliceSpawnPoint, PoliceOfficer));
        break;
    case CivilianFollows: followMastersPlayer(m_AllyCivilian); break;
    case PoliceFollows: followMastersPlayer(m_AllyPolice); break;
    case SoldiersAppear: SpawnAllySoldiers(); break;
    case FinalSpawn: m_FinalSpawn = true; break;
    case Goal: GameClear(); break;
    case ZoneCount: break;
    }
}

void ZombieStreet::ShowNews(bool isPolice)
{
    const auto& texts = LanguageManager::Data().ZombieStreet;
    DisplayNotices::Instance().ShowAnnouncement(isPolice ? texts.SavePolice : texts.SaveCitizen, NewsSeconds);
}

void ZombieStreet::SpawnAllySoldiers()
{
    SpawnMachineGunners();
    SpawnFollowingSoldiers();
}

void ZombieStreet::SpawnMachineGunners()
{
    for (const auto& spawnPoint : m_AllyMachineGunnerSpawnPoints) {
        auto unit = Units::Gunner(UnitTeam::Ally, spawnPoint->Position(), Scaled::ToughnessTimesPlayers(GunnerToughness),
                                  Scaled::AttackDistance(GameSettings::AIMGAttackDistance));
        unit.Weapon = Equipment::Weapon_M249;
        unit.SetGear(Equipment::Hat_MilitaryHelmet, Equipment::Back_MilitaryBackpack, Equipment::Chest_Radio);
        auto& weapon = *Units::SpawnGunner(unit).CurrentWeapon();
        weapon.m_Damage *= 2;
        weapon.m_ReloadTime /= 2;
    }
}

/// Spawns soldiers who walk beside the master's player, one to the right of the other.
void ZombieStreet::SpawnFollowingSoldiers()
{
    constexpr float Spacing = 2;               // units between two soldiers
    constexpr float AttackDistanceStep = 2;    // each soldier attacks from this much farther away than the one to the left
    float positionOffset = -2;                 // units from the player; negative: to the left
    float attackDistance = 12;
    for (const auto& spawnPoint : m_AllyFollowingSoldierSpawnPoints) {
        const AllyDesign design{.Weapon = Equipment::Weapon_HK416,
                                .Hat = Equipment::Hat_MilitaryHelmet,
                                .Toughness = 450,
                                .AttackDistance = attackDistance,
                                .PositionOffset = positionOffset};
        auto unit = DescribeAlly(*spawnPoint, design);
        unit.CosmeticBack = Equipment::Back_MilitaryBackpack;
        unit.Attachments = {Equipment::WeaponGadget_DotSight, Equipment::WeaponGadget_Silencer, Equipment::WeaponGadget_LaserSightIR,
                            Equipment::WeaponGadget_AngledGrip, Equipment::WeaponGadget_Magpull};
        Units::SpawnFollower(unit);
        positionOffset += Spacing;
        attackDistance += AttackDistanceStep;
    }
}

/// Spawns zombies on both sides of the players.
void ZombieStreet::SpawnGroup(bool hasGiants)
{
    SpawnZombie(ZombieKind::Ordinary, Side::AheadOfPlayers);
    SpawnZombie(ZombieKind::Ordinary, Side::BehindPlayers);
    if (hasGiants) {
        SpawnZombie(ZombieKind::Giant, Side::BehindPlayers);
        SpawnZombie(ZombieKind::Giant, Side::AheadOfPlayers);
    }
}

/// Spawns zombies until the match ends.
Routine ZombieStreet::SpawnZombies()
{
    const float interval = ByDifficulty(SpawnIntervals);
    co_await CoSpawnGroups(interval);
    co_await CoChasePlayers(interval);
}

/// Spawns groups of zombies on both sides of the players, until the players have reached the final zone.
Routine ZombieStreet::CoSpawnGroups(float interval)
{
    const int maxZombies = Scaled::MaxSpawnCount(MaxZombies);
    for (int group = 1;; ++group) {
        const bool hasGiants = group % GroupsPerGiants == 0;
        const int livingZombies = m_SpawnedEnemyCount;
        if (livingZombies < maxZombies)
            SpawnGroup(hasGiants);
        co_await Seconds(interval);
        if (group % GroupsPerEnhancement == 0)
            m_EnemyEnhancer = std::min(m_EnemyEnhancer + 1, MaxEnhancementsBeforeChase);    // new zombies get more health
        const bool isInFinalZone = m_FinalSpawn;
        if (isInFinalZone && !hasGiants)    // not right after giants, because `CoChasePlayers` begins with another one
            co_return;
    }
}

/// In the final zone, zombies only come from behind. There is no limit to their number, and each pair is tougher than the one before.
Routine ZombieStreet::CoChasePlayers(float interval)
{
    m_EnemyEnhancer = MaxEnhancementsBeforeChase + 1;
    while (true) {
        SpawnZombie(ZombieKind::Ordinary, Side::BehindPlayers);
        SpawnZombie(ZombieKind::Giant, Side::BehindPlayers);
        co_await Seconds(interval);
        ++m_EnemyEnhancer;
    }
}

void ZombieStreet::SpawnZombie(ZombieKind kind, Side side)
{
    const bool isGiant = kind == ZombieKind::Giant;
    const auto& design = isGiant ? GiantZombie : OrdinaryZombie;
    const Vec2 offset{design.SpawnDistance, 0};
    const Vec2 position = side == Side::AheadOfPlayers ? GetForemostPlayerPosition() + offset : GetRearmostPlayerPosition() - offset;
    const auto enhancements = static_cast<float>(m_EnemyEnhancer);
    const float basicHealth = design.Health + design.HealthPerEnhancement * enhancements;
    const float health = Scaled::ToughnessTimesPlayers(basicHealth);
    const float speed = design.Speed * ByDifficulty(SpeedFactors);
    auto unit = isGiant ? Units::GiantZombie(position, health, speed) : DescribeOrdinaryZombie(position, health, speed);
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.RunsToFarTargets = true;
    auto& zombie = Units::SpawnHumanoid(unit);
    CountWhileAlive(m_SpawnedEnemyCount, zombie, *this);
    RewardWhenDead(zombie, design.KillBounty);
}
}
