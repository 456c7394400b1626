#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/foremost_player.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/train/train_mission.h"
#include "game/online/multiplayer_manager.h"

// The enemies on the train. The master spawns them.

namespace Korvane {
namespace {
constexpr int MaxEnemies = 15;
constexpr float SpawnIntervalAhead = 4, SpawnIntervalBehind = 3;    // seconds
constexpr float MinSpawnDistance = 20;                              // units from the players, who must not see how enemies appear
constexpr int EnemiesPerMicroBoss = 15;
constexpr int PhaseKillStep = 10;    // kills; the second phase ends after 2 * 10 kills in it, the third after 3 * 10, and so on
constexpr float MaxSoldierArmor = 100;

// Factors for the enemies that spawn after the bomb has been planted.
constexpr float FinalAssaultToughnessFactors[] = {1.15f, 1.15f, 1.25f, 1.5f, 1.75f, 2, 2.5f};    // one value for each difficulty
constexpr float FinalAssaultSpeedFactor = 1.2f;

constexpr float EscapeSpeedFactor = 1.1f;    // once the players can escape; multiplied by `FinalAssaultSpeedFactor`

bool HasMicroBosses() { return GlobalData::Difficulty >= Difficulty::Nightmare; }
}

/// Spawns groups of enemies at regular intervals: ahead of the players until the bomb is planted, or behind them until they escape. Before
/// each group, the players get the ammo that they have earned by their kills.
Routine TrainMission::CoSpawnEnemies(Side side)
{
    const bool isAhead = side == Side::AheadOfPlayers;
    const int maxEnemies = Scaled::MaxSpawnCount(MaxEnemies);
    const float interval = Scaled::RespawnTime(isAhead ? SpawnIntervalAhead : SpawnIntervalBehind);
    int enemiesSinceMicroBoss = 0;
    while (EnemiesComeFrom(side)) {
        // Enemies from behind are always those of the final phase.
        const auto& phase = isAhead ? m_Design.Phases[m_CurrentPhase] : m_Design.Phases.back();
        DropAmmoIfDue();
        const bool canSpawnGroup = std::ssize(InGameUnitManager::Instance().SpawnedEnemies()) < maxEnemies;
        const auto positions = canSpawnGroup ? GetSpawnPositions(side) : std::vector<Vec2>();
        for (const Vec2 position : positions) {
            const bool isMicroBossDue = HasMicroBosses() && enemiesSinceMicroBoss >= EnemiesPerMicroBoss;
            if (isMicroBossDue) {
                SpawnMicroBoss(position);
                enemiesSinceMicroBoss = 0;
            } else {
                SpawnEnemy(position, phase);
                ++enemiesSinceMicroBoss;
            }
            co_await NextFrame();    // so that the enemies aren't all created in the same frame
        }
        co_await Seconds(interval);
    }
}

bool TrainMission::EnemiesComeFrom(Side side) const { return side == Side::AheadOfPlayers ? !m_BombPlanted : !m_PlayerEscaped; }

/// Returns positions for the next enemies on this side of the players, the nearest first.
std::vector<Vec2> TrainMission::GetSpawnPositions(Side side) const
{
    const bool isAhead = side == Side::AheadOfPlayers;
    const Vec2 playerPosition = isAhead ? GetForemostPlayerPosition() : GetRearmostPlayerPosition();
    const auto distanceToPlayer = [playerPosition](Vec2 position) { return Distance(playerPosition, position); };
    std::vector<Vec2> positions;
    for (const auto& spawnPoint : InGameUnitManager::Instance().m_SpawnPoints) {
        const Vec2 position = spawnPoint->Position();
        const bool isOnSide = isAhead ? position.x >= playerPosition.x : position.x <= playerPosition.x;
        if (isOnSide && distanceToPlayer(position) > MinSpawnDistance)
            positions.push_back(position);
    }
    std::ranges::stable_sort(positions, {}, distanceToPlayer);
    const auto maxCount = static_cast<size_t>(isAhead ? m_Design.MaxGroupAhead : m_Design.MaxGroupBehind);
    if (positions.size() > maxCount)
        positions.resize(maxCount);
    return positions;
}

/// Drops ammo for the players if they have killed enough enemies since the last drop. Drops nothing in the first two phases.
void TrainMission::DropAmmoIfDue()
{
    const int killsPerDrop = m_SupplyKillCount;
    if (m_KillsSinceDrop < killsPerDrop)
        return;
    m_KillsSinceDrop -= killsPerDrop;
    const int boxesPerPlayer = std::max(0, static_cast<int>(m_CurrentPhase) - 1);
    CreateAmmoSupplyBox(boxesPerPlayer);
}

/// Spawns an ordinary enemy with the values of this phase: a zombie in the mission against zombies, otherwise a soldier.
void TrainMission::SpawnEnemy(Vec2 position, const GameDifficultyPhase& phase)
{
    auto unit = DescribeEnemy(position);
    unit.Health = Scaled::TeamToughness(phase.enemyHP);
    unit.Armor = Scaled::TeamToughness(phase.enemyAP);
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed);
    if (!HasZombies()) {
        unit.Weapon = Random::Pick(phase.weapons);
        unit.MaxArmor = MaxSoldierArmor;                                         // ignored if `Armor` is higher
        unit.DropsWeapon = !Multiplayer::MultiplayerManager::IsMultiplayer();    // only in single play
    }
    Units::MaybePossessAtHalloween(unit);
    Strengthen(unit);    // does nothing before the bomb is planted
    WhenDead(Units::SpawnHumanoid(unit), *this, [this] { HandleEnemyDead(); });
}

void TrainMission::SpawnMicroBoss(Vec2 position)
{
    auto unit = DescribeBoss(position, m_Design.CreateMicroBoss());
    Strengthen(unit);
    SpawnBoss(unit);
}

void TrainMission::SpawnMiniBoss(Vec2 position) { SpawnBoss(DescribeBoss(position, m_Design.CreateMiniBoss())); }

UnitSpawnData TrainMission::DescribeEnemy(Vec2 position) const
{
    auto unit = HasZombies() ? Units::Zombie(position) : Units::Soldier(UnitTeam::Enemy, position);
    unit.RunsToFarTargets = true;
    return unit;
}

/// Describes a boss that is to be spawned at this position, with the values of its design and of the difficulty.
UnitSpawnData TrainMission::DescribeBoss(Vec2 position, const TrainBoss& design) const
{
    auto unit = DescribeEnemy(position);
    unit.Health = Scaled::ToughnessTimesPlayers(design.HP);
    unit.Armor = Scaled::ToughnessTimesPlayers(design.AP);
    unit.MoveSpeed = Scaled::Speed(design.MoveSpeed);
    unit.UnitColor = design.UnitColor;
    unit.UnitScale = design.UnitScale;
    unit.Damage = design.Damage;
    unit.StumbleResistance = design.StumbleResistance;
    unit.SetGear(design.HeadGear, design.BackGear);
    if (design.HasOwnWeapons())
        unit.Weapon = Random::Pick(design.Weapons);
    constexpr bool IsTougherIfPossessed = false;
    Units::MaybePossessAtHalloween(unit, IsTougherIfPossessed);    // at Halloween, some bosses are possessed: only faster, not tougher
    return unit;
}

/// Makes a new enemy stronger if the bomb is planted, and even stronger once the players can escape.
void TrainMission::Strengthen(UnitSpawnData& unit)
{
    if (m_BombPlanted) {
        const float toughnessFactor = ByDifficulty(FinalAssaultToughnessFactors);
        unit.Health *= toughnessFactor;
        unit.Armor *= toughnessFactor;
        unit.MoveSpeed *= FinalAssaultSpeedFactor;
    }
    if (m_EscapeAvailable)
        StrengthenDuringEscape(unit);
}

/// Makes a new enemy faster, and also tougher: each one gets a larger bonus than the one before.
void TrainMission::StrengthenDuringEscape(UnitSpawnData& unit)
{
    const int earlierEnemies = m_EscapeEnemyEnhanceFactor++;
    const float toughnessBonus = m_Design.EscapeToughnessStep * static_cast<float>(earlierEnemies);
    unit.Health += toughnessBonus;
    if (unit.Weapon != Equipment::Weapon_Zombie)    // zombies never have armor
        unit.Armor += toughnessBonus;
    unit.MoveSpeed *= EscapeSpeedFactor;
}

void TrainMission::SpawnBoss(const UnitSpawnData& unit)
{
    auto& boss = Units::SpawnHumanoid(unit);
    RewardWhenDead(boss, m_Design.BossBounty);
    WhenDead(boss, *this, [this] { HandleEnemyDead(); });
}

/// Gives the reward for a kill, and counts it for the next ammo drop and the next phase.
void TrainMission::HandleEnemyDead()
{
    Reward(PlainKill);
    if (!m_EscapeAvailable)    // once the players can escape, kills bring no more ammo
        ++m_KillsSinceDrop;
    ++m_KilledInPhase;
    const int killsThatEndPhase = m_CurrentNextPhaseToKill;
    if (m_KilledInPhase >= killsThatEndPhase)
        BeginNextPhase();
}

/// Begins the next phase. The final phase repeats. Each phase needs more kills than the one before.
void TrainMission::BeginNextPhase()
{
    m_KilledInPhase = 0;
    m_CurrentPhase = std::min(m_CurrentPhase + 1, m_Design.Phases.size() - 1);
    m_CurrentNextPhaseToKill = PhaseKillStep * (1 + static_cast<int>(m_CurrentPhase));
}
}
