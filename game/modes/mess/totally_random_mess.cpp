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
constexpr float FirstDrawSeconds = 5, SlotMachineSeconds = 7;
constexpr int MoreBoxesInSecondWave = 3;
constexpr Bounty ClearedWave{.Cash = 5, .EXP = 10};
}

void TotallyRandomMess::OnAwake()
{
    ArenaMode::OnAwake();
    Receive("SyncRules", &TotallyRandomMess::SyncRules, From::Master);
}

void TotallyRandomMess::OnGameStart()
{
    m_OriginalPlayerMoveSpeed = PlayerController::Instance()->m_MoveSpeed;
    if (m_BegunWaves == 0)    // else this machine is late, and has heard how many are left
        DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::TRMMission, TotalWaves);
    InGameManager::Instance().OnPlayerSpawned().Add(this, [this](PlayerController& player) {
        if (&player == PlayerController::Instance().Get())
            CallLater(0, [this] { ApplyRulesToPlayer(); });    // to his new weapons
    });
    ArenaMode::OnGameStart();
}

Routine TotallyRandomMess::CoFight()
{
    co_await Seconds(FirstDrawSeconds);
    for (int wave = 0; wave < TotalWaves; ++wave) {
        if (wave > 0)    // whoever draws again has outlived the last one
            Reward(ClearedWave);
        StopSupport();
        const int enemy = Random::Int(0, static_cast<int>(MutationFaces::Enemies().size()));
        const auto [rule1, rule2] = DrawRules(MultiplayerManager::IsMultiplayer());
        Send("SyncRules", To::All, static_cast<uint8_t>(MutationFaces::Enemies()[static_cast<size_t>(enemy)].Mutation),
             static_cast<uint8_t>(rule1), static_cast<uint8_t>(rule2));
        co_await Seconds(SlotMachineSeconds);
        if (!MultiplayerManager::IsMultiplayer() && PlayerController::Instance()->Health().Dead())
            co_return;
        co_await CoPlayWave(wave, enemy);
    }
    co_await Until([this] { return Kills() >= m_Spawned; });
    InGameManager::Instance().SetWorldTimeScale(1);
    Reward(ClearedWave);
    GameClear();
}

std::pair<TRMMutation, TRMMutation> TotallyRandomMess::DrawRules(bool isMultiplayer)
{
    using enum TRMMutation;
    std::vector<TRMMutation> rules;
    for (const auto& face : MutationFaces::Rules()) {
        if (!isMultiplayer || !face.IsForOneAlone)
            rules.push_back(face.Mutation);
    }
    const auto first = Random::Pick(rules);
    std::erase(rules, first);
    if (first == Rule_Matrix || first == Rule_HyperSpeed)    // time can't do both
        std::erase(rules, first == Rule_Matrix ? Rule_HyperSpeed : Rule_Matrix);
    return {first, Random::Pick(rules)};
}

std::string_view TotallyRandomMess::GetEnemyUnit(TRMMutation enemy)
{
    switch (enemy) {
    case TRMMutation::Enemy_Skynet: return "EnemyTerminator";
    case TRMMutation::Enemy_Zombies:
    case TRMMutation::Enemy_ZombieHorde: return ArenaRules::Zombie;
    default: return "Enemy";
    }
}

Routine TotallyRandomMess::CoPlayWave(int wave, int enemy)
{
    if (wave > 0)
        CreateAmmoSupplyBox(GetSupplyCountBasedOnGameLength(wave) + (wave == 1 ? MoreBoxesInSecondWave : 0));
    co_await CoSpawnPhase(enemy);
}

void TotallyRandomMess::SyncRules(uint8_t enemyMutation, uint8_t ruleMutation1, uint8_t ruleMutation2)
{
    using namespace MutationFaces;
    const auto &enemy = Find(Enemies(), enemyMutation), &rule1 = Find(Rules(), ruleMutation1), &rule2 = Find(Rules(), ruleMutation2);
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::TRMMission, TotalWaves - m_BegunWaves++);
    EndMegaHeal();
    m_EnemyMutation = enemy.Mutation;
    m_Rules.Enemy = GetEnemyUnit(m_EnemyMutation);
    m_RuleMutation1 = rule1.Mutation;
    m_RuleMutation2 = rule2.Mutation;
    Start(CoRunSlotMachine());
}

Routine TotallyRandomMess::CoRunSlotMachine()
{
    co_await m_SlotMachine->CoRoll({m_EnemyMutation, m_RuleMutation1, m_RuleMutation2});
    if (!MultiplayerManager::IsMultiplayer() && PlayerController::Instance()->Health().Dead())
        co_return;
    ApplyRulesToPlayer();
    if (IsMaster())
        StartSupport();
}
}
