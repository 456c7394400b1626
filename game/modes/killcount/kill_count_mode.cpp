#include "game/modes/killcount/kill_count_mode.h"

#include "engine/core/random.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/utils.h"
#include "game/items/master_controlled_item_box.h"
#include "game/modes/killcount/spawn_pace.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;
using Weapon::WeaponBase;

namespace {
constexpr float NoticeSeconds = 2, DeathSeconds = 5;
constexpr const char* NextPhaseColor = "C6000A";

/// A random one of these comes out of it, ready for use.
void Fill(Item::ItemBox& box, const std::vector<Equipment>& weapons)
{
    box.m_ItemDropInfoList.clear();
    for (const auto weapon : weapons)
        box.m_ItemDropInfoList.push_back({InGamePoolManager::Instance().GetWeaponPoolName(weapon), 100 / static_cast<int>(weapons.size())});
    box.OnItemDropped().Add([](SceneObject& item) {
        auto& weapon = *item.Get<WeaponBase>();
        weapon.Initialize();
        weapon.SetRandomAttachments();
        weapon.SyncAttachments();
    });
}
}

void KillCountMode::OnAwake()
{
    Receive("SyncNextPhase", &KillCountMode::SyncNextPhase, From::Master);
    Receive("ShowSpawnDoorGlow", &KillCountMode::ShowSpawnDoorGlow, From::Master);
    GlobalData::GameMode = m_Mode;    // the menus may have been passed by
    m_Rules = KillCountRules::Of(m_Mode);
    m_Phases = KillCountPhase::Of(m_Mode);
    m_SpecialUnits = GetSpecialUnits(m_Mode);
}

void KillCountMode::OnGameStart()
{
    for (const auto& phase : m_Phases)
        m_TotalKillToClear += GetSpawnCountWithDifficultyFactor(phase.spawnCount);
    Start(CoStartGame());
}

Routine KillCountMode::CoStartGame()
{
    const auto& player = *PlayerController::Instance();
    ApplyAmmoBonus(*player.CurrentWeapon());
    ApplyAmmoBonus(*player.AltWeapon());
    auto& display = InGameUIManager::Instance();
    display.SetObjectiveTextLocal(ObjectiveTextType::EnemyLeft, m_TotalKillToClear);
    display.ShowNotifier(Color::Hex(0), LanguageManager::Data().game.*m_Mission, NoticeSeconds, false);
    display.BlackscreenFadeOut();
    if (!IsMaster())
        co_return;
    ListenToPlayers();
    for (int i = 0; i < static_cast<int>(m_Phases.size()); ++i)
        co_await CoPlayPhase(i);
}

Routine KillCountMode::CoPlayPhase(int index)
{
    const auto& phase = m_Phases[static_cast<size_t>(index)];
    if (GlobalData::GameSpawnSpeed == GameSpawnSpeed::Normal)
        co_await Seconds(phase.initialDelay);
    if (index > 0 && m_Rules.WaitsForLastDeath)
        Send("SyncNextPhase", To::All);
    OnPhaseStart(phase);
    DropSupplies(phase);

    const auto& pace = SpawnPace::Current();
    auto& units = InGameUnitManager::Instance();
    const int doors = static_cast<int>(units.m_SpawnPoints.size());
    const int spawnCount = GetSpawnCountWithDifficultyFactor(phase.spawnCount);
    const int maxSpawn = pace.GetMaxSpawn(GetMaxSpawnCountWithDifficultyFactor(phase.maxSpawn));
    const Seconds respawnTime(GetRespawnTimeWithDifficultyFactor(phase.respawnTime) * pace.RespawnTimeFactor);
    for (int spawned = 0; spawned < spawnCount;) {
        const auto mayCome = [&] { return spawned < spawnCount && static_cast<int>(units.SpawnedEnemies().size()) < maxSpawn; };
        for (int door = 0; door < doors && mayCome(); ++door, ++spawned) {
            ++m_Spawned;
            Start(CoSpawnEnemy(door, phase, ChooseSpecialUnit(index)));
            co_await NextFrame();
        }
        co_await respawnTime;
    }
    if (m_Rules.WaitsForLastDeath)
        co_await Until([this] { return m_Killed >= m_Spawned; });
}

const PhaseSpecialUnitDesign* KillCountMode::ChooseSpecialUnit(int phase) const
{
    std::vector<const PhaseSpecialUnitDesign*> eligible;
    for (const auto& unit : m_SpecialUnits) {
        if (unit.SpawnPhase <= phase)
            eligible.push_back(&unit);
    }
    if (m_Rules.OnlySpecialUnits)
        return Random::Pick(eligible);
    const auto chosen = std::ranges::find_if(eligible, [this](auto*) { return Random::Percent(GetSpecialUnitSpawnChanceWithDifficultyFactor()); });
    return chosen == eligible.end() ? nullptr : *chosen;
}

void KillCountMode::DropSupplies(const KillCountPhase& phase)
{
    CreateAmmoSupplyBox(GetSupplyCountBasedOnGameLength(phase.AmmoBoxes * m_Rules.AmmoBoxFactor) + phase.SureAmmoBoxes);
    auto weapons = phase.weapons;
    ApplyPerkWeapons(weapons);
    for (int i = GetSupplyCountBasedOnGameLength(phase.WeaponBoxes); i > 0; --i)
        Fill(CreateMasterSupplyBox(), weapons);
}

void KillCountMode::SyncNextPhase()
{
    InGameUIManager::Instance().ShowNotifier(ColorUtil::HexToColor(NextPhaseColor), LanguageManager::Data().game.nextPhase, NoticeSeconds, false);
    AudioManager::PlaySoundOneShot(Sound("NextPhaseSound"));
}

int KillCountMode::GetExtra(float reward) const { return static_cast<int>(reward * static_cast<float>(m_SpecialUnitKilled) * 2); }

// When it is lost: alone with the player's death, in a room when nobody stands any more.

void KillCountMode::ListenToPlayers()
{
    if (!MultiplayerManager::IsMultiplayer()) {
        PlayerController::Instance()->Health().OnDead().Add(this, [this](Health&, int, Weapon::DamageType, float) { ShowGameOver(DeathSeconds); });
        return;
    }
    auto& match = InGameManager::Instance();
    m_PlayerAlives = RoomClient::Main().PlayerCount();
    match.OnPlayerSpawned().Add(this, [this](PlayerController&) { ++m_PlayerAlives; });
    match.OnPlayerDead().Add(this, [this](PlayerController&) {
        --m_PlayerAlives;
        CheckGameOver();
    });
    match.OnPlayerLeft().Add(this, [this](PlayerController& leaver) {
        m_PlayerAlives -= leaver.Health().Alive();    // the dead were counted already
        CheckGameOver();
    });
}

void KillCountMode::CheckGameOver()
{
    if (m_PlayerAlives <= 0 && !IsGameOver())
        Send("MissionFail", To::All, MissionFailureType::AllPlayersDead);
}
}
