#include "game/modes/arena/public_enemy.h"

#include "engine/core/random.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
/// Health of an "enemy player", which is a bot: one value for each difficulty, from `Easy` to `HellsHighway`.
constexpr float EnemyPlayerHP[] = {3000, 6000, 12500, 25000, 50000, 100000, 150000};
constexpr float ExtraAlliesPerPlayer = 0.25f;    // share of the allies that is added for each player after the first one
}

PublicEnemy::PublicEnemy()
    : TurncoatMode(GameMode::PublicEnemy, EnemyPlayerHP,
                   {Equipment::Weapon_HK416, Equipment::Weapon_UMP45, Equipment::Weapon_AA12, Equipment::Weapon_M32, Equipment::Weapon_M202,
                    Equipment::Weapon_Minigun, Equipment::Weapon_XM3Flamethrower})
{
}

void PublicEnemy::OnAwake()
{
    TurncoatMode::OnAwake();
    Receive("SyncPhase", &PublicEnemy::SyncPhase, From::Master);
}

/// Counts the soldiers that the players' army has in the whole match, and starts the match.
void PublicEnemy::OnGameStart()
{
    int armySize = 0;
    for (const auto& phase : m_Phases)
        armySize += GetAllyCount(phase);
    m_AllyNumberToSpawn = armySize;
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::PublicEnemy, armySize);
    InGameManager::Instance().OnPlayerDead().Add(this, &PublicEnemy::HandlePlayerDead);
    EnableLonePlayerRespawn();
    ArenaMode::OnGameStart();    // starts `CoRunMatch` on the master
}

int PublicEnemy::GetAllyCount(const ArenaPhase& phase) const
{
    const int count = Scaled::SpawnCount(phase.spawnCount);
    const int extraPlayers = m_StartedPlayerCount - 1;
    return count + static_cast<int>(static_cast<float>(count * extraPlayers) * ExtraAlliesPerPlayer);
}

/// Spawns the "enemy players", which are bots, and then the allied soldiers of each phase. A phase begins when all soldiers of the previous
/// one have been spawned, even if they are still alive.
Routine PublicEnemy::CoRunMatch()
{
    SpawnEnemyPlayers();
    for (int index = 0; index < static_cast<int>(m_Phases.size()); ++index) {
        const auto& phase = m_Phases[static_cast<size_t>(index)];
        Send("SyncPhase", To::All, index);                           // players who respawn get the weapons of this phase
        if (GlobalData::GameSpawnSpeed == GameSpawnSpeed::Normal)    // the higher speeds skip the delay
            co_await Seconds(phase.initialDelay);
        co_await CoSpawnUnits(index, GetAllyCount(phase), phase.maxSpawn, phase.respawnTime);
    }
}

PlayerKit PublicEnemy::DescribePlayer() const
{
    const auto& phase = m_Phases[static_cast<size_t>(m_SynchronizedPhaseIndex)];
    return m_PlayerSpecialUnitDesign ? CreateSpecialUnitKit(*m_PlayerSpecialUnitDesign, phase) : CreateSoldierKit(phase);
}

/// Returns the seconds from the death of a player to the respawn.
int PublicEnemy::GetPlayerRespawnTime() const
{
    switch (GlobalData::Difficulty) {
    case Difficulty::HellsHighway: return 18;
    case Difficulty::UltraNightmare: return 15;
    default: return 10;
    }
}

void PublicEnemy::HandlePlayerDead(PlayerController& player)
{
    const bool isLocalPlayer = &player == PlayerController::Instance().Get();
    if (isLocalPlayer)
        PrepareNextRespawn();
    if (IsMaster())
        CheckGameOver();
}

/// Chooses whether the local player respawns as a special unit or as an ordinary soldier. A special unit gets likelier with each phase,
/// because later phases have more kinds of them.
void PublicEnemy::PrepareNextRespawn()
{
    const auto eligible = GetEligibleUnits(m_SynchronizedPhaseIndex);
    const bool isSpecial = Random::Int(0, static_cast<int>(m_SpecialUnits.size())) < static_cast<int>(eligible.size());
    m_PlayerSpecialUnitDesign = isSpecial ? Random::Pick(eligible) : nullptr;
}

void PublicEnemy::HandleUnitDead(bool)
{
    ++m_AllyDead;
    CheckGameOver();
}

/// Called on the master. Shows all players how many soldiers their army has left. The match is lost when the soldiers and all players are
/// dead.
void PublicEnemy::CheckGameOver()
{
    if (IsGameOver())
        return;
    const int soldiersLeft = ArmySize() - m_AllyDead;
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::PublicEnemy, soldiersLeft);
    if (soldiersLeft <= 0 && InGameManager::Instance().GetAlivePlayers().empty())
        Send("MissionFail", To::All, MissionFailureType::ArmyDead);
}
}
