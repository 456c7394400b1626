#include "game/modes/mess/totally_random_mess.h"

#include "engine/core/random.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/modes/mess/slot_machine.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr float FirstRollDelay = 5;        // seconds before the slot machine appears for the first time
constexpr float SlotMachineSeconds = 7;    // from the appearance of the slot machine until the wave begins
constexpr int ExtraBoxesInSecondWave = 3;
constexpr Bounty WaveBounty{.Cash = 5, .EXP = 10};    // for each wave that the players survive

/// Whether the match is lost because the only player has died. In a room, dead players respawn.
bool IsLonePlayerDead() { return !MultiplayerManager::IsMultiplayer() && PlayerController::Instance()->Health().Dead(); }
}

void TotallyRandomMess::OnAwake()
{
    ArenaMode::OnAwake();
    Receive("SyncRules", &TotallyRandomMess::SyncRules, From::Master);
}

void TotallyRandomMess::OnGameStart()
{
    m_OriginalPlayerMoveSpeed = PlayerController::Instance()->m_MoveSpeed;
    const bool hasFirstWaveBegun = m_BegunWaves > 0;    // while this machine was loading
    if (!hasFirstWaveBegun)
        DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::TRMMission, TotalWaves);
    InGameManager::Instance().OnPlayerSpawned().Add(this, [this](PlayerController& player) {
        const bool isLocalPlayer = &player == PlayerController::Instance().Get();
        if (isLocalPlayer)
            CallLater(0, [this] { ApplyRulesToPlayer(); });    // in the next frame, when the player has new weapons
    });
    ArenaMode::OnGameStart();    // starts `CoRunMatch` on the master
}

/// Chooses the enemies and the rules of each wave at random, and spawns the wave. The match is won when all enemies of all waves are dead.
Routine TotallyRandomMess::CoRunMatch()
{
    const auto enemies = MutationInfos::Enemies();
    co_await Seconds(FirstRollDelay);
    for (int wave = 0; wave < TotalWaves; ++wave) {
        if (wave > 0)
            Reward(WaveBounty);    // for the previous wave, even if some of its enemies are still alive
        StopAlliedSupport();

        const int enemyIndex = Random::Int(0, static_cast<int>(enemies.size()));
        const TRMMutation enemy = enemies[static_cast<size_t>(enemyIndex)].Mutation;
        const auto [rule1, rule2] = ChooseRules(MultiplayerManager::IsMultiplayer());
        Send("SyncRules", To::All, static_cast<uint8_t>(enemy), static_cast<uint8_t>(rule1), static_cast<uint8_t>(rule2));
        co_await Seconds(SlotMachineSeconds);
        if (IsLonePlayerDead())
            co_return;                          // the match is lost
        const int phaseOfEnemy = enemyIndex;    // `ArenaMode` has one phase for each kind of enemy, in the same order
        DropAmmo(wave);
        co_await CoSpawnPhase(phaseOfEnemy);    // until all enemies of the wave have been spawned
    }
    co_await Until([this] { return Kills() >= m_Spawned; });
    InGameManager::Instance().SetWorldTimeScale(1);    // the rules of the last wave may have changed the speed of the game
    Reward(WaveBounty);
    GameClear();
}

/// Returns two different rules, chosen at random. In a room, leaves out the rules that are only for single play.
std::pair<TRMMutation, TRMMutation> TotallyRandomMess::ChooseRules(bool isMultiplayer)
{
    using enum TRMMutation;
    std::vector<TRMMutation> rules;
    for (const auto& info : MutationInfos::Rules()) {
        if (!isMultiplayer || !info.IsOnlyForSinglePlay)
            rules.push_back(info.Mutation);
    }
    const auto first = Random::Pick(rules);
    std::erase(rules, first);
    // `Rule_Matrix` slows the game down and `Rule_HyperSpeed` speeds it up, so they exclude each other.
    if (first == Rule_Matrix)
        std::erase(rules, Rule_HyperSpeed);
    else if (first == Rule_HyperSpeed)
        std::erase(rules, Rule_Matrix);
    return {first, Random::Pick(rules)};
}

std::string_view TotallyRandomMess::GetPoolName(TRMMutation enemy)
{
    switch (enemy) {
    case TRMMutation::Enemy_Skynet: return "EnemyTerminator";
    case TRMMutation::Enemy_Zombies:
    case TRMMutation::Enemy_ZombieHorde: return ArenaRules::ZombiePool;
    default: return "Enemy";
    }
}

/// Drops ammo for a wave, except for the first one. `wave` counts from 0.
void TotallyRandomMess::DropAmmo(int wave)
{
    const int extraBoxes = wave == 1 ? ExtraBoxesInSecondWave : 0;
    const int boxesPerPlayer = GetSupplyCountBasedOnGameLength(wave) + extraBoxes;
    if (wave > 0)
        CreateAmmoSupplyBox(boxesPerPlayer);
}

/// Begins a wave: sets its enemies and rules, and lets the slot machine show them. Runs on all machines.
void TotallyRandomMess::SyncRules(uint8_t enemyMutation, uint8_t ruleMutation1, uint8_t ruleMutation2)
{
    using namespace MutationInfos;
    // `Find` raises an error for unknown numbers before anything has changed.
    const auto& enemy = Find(Enemies(), enemyMutation);
    const auto& rule1 = Find(Rules(), ruleMutation1);
    const auto& rule2 = Find(Rules(), ruleMutation2);
    const int wavesLeft = TotalWaves - m_BegunWaves;    // including this one
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::TRMMission, wavesLeft);
    ++m_BegunWaves;
    EndMegaHeal();    // already now, so that it doesn't heal the player while the slot machine runs
    m_EnemyMutation = enemy.Mutation;
    m_Rules.EnemyPool = GetPoolName(m_EnemyMutation);    // `ArenaMode` spawns the enemies from this pool
    m_RuleMutation1 = rule1.Mutation;
    m_RuleMutation2 = rule2.Mutation;
    Start(CoRunSlotMachine());
}

/// Lets the slot machine show the new enemies and rules. The rules apply when it has stopped.
Routine TotallyRandomMess::CoRunSlotMachine()
{
    co_await m_SlotMachine->CoRoll({m_EnemyMutation, m_RuleMutation1, m_RuleMutation2});
    if (IsLonePlayerDead())
        co_return;    // the match is lost
    ApplyRulesToPlayer();
    if (IsMaster())
        StartAlliedSupport();
}
}
