#include "game/modes/stronghold/stronghold.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/stronghold/stronghold_base.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr float FirstWaveSeconds = 5, WarningSeconds = 5;
constexpr int CounterSeconds = 10;
constexpr float PlayerRespawnTime = 10;                 // seconds, of a lone player
constexpr int LostWithPlayer = 50, WonWithWave = 30;    // resources, times the wave
constexpr int MostInfantry = 10;
constexpr float HealthPerWave = 7.5f, EliteHealthPerWave = 10;

// From `Easy` to `HellsHighway`.
constexpr int WavesPerPhase[] = {1, 1, 2, 3, 4, 4, 4};
constexpr int EliteChance[] = {0, 5, 10, 25, 50, 100, 100};    // percent

/// More than their numbers would bring: HMGVs, IFVs and MBTs, by phase and difficulty.
struct Column {
    int Count[Stronghold::VehicleKindCount];
};
constexpr Column MoreVehicles[4][7] = {
    {{}, {}, {}, {}, {{1, 0, 0}}, {{0, 1, 0}}, {{0, 0, 1}}},
    {{}, {}, {{1, 0, 0}}, {{0, 1, 0}}, {{1, 1, 0}}, {{1, 1, 1}}, {}},
    {{}, {}, {{0, 1, 0}}, {{1, 1, 0}}, {{1, 1, 1}}, {{2, 2, 1}}, {{2, 2, 2}}},
    {{}, {{1, 0, 0}}, {{0, 1, 0}}, {{1, 1, 1}}, {{3, 2, 2}}, {{4, 3, 3}}, {{5, 4, 4}}},
};

struct VehicleDesign {
    const char *EnemyName, *AllyName;
    float Health, Reach;
    int InfantryForEach;    // one comes for so many soldiers
    int MostAlive;
    int Resources;    // for the players, when it is destroyed
    Bounty Brings;
};
constexpr VehicleDesign Vehicles[] = {
    {"EnemyHMGV", "AllyHMGV", 2500, 10, 10, 4, 10, {GotScoreType::KilledHMGV, 100, 10, 2 * 10}},
    {"EnemyIFV", "AllyIFV", 4000, 13, 20, 3, 25, {GotScoreType::KilledIFV, 200, 15, 2 * 15}},
    {"EnemyMBT", "AllyMBT", 7500, 17, 40, 2, 50, {GotScoreType::KilledMBT, 400, 20, 2 * 20}},
};

const GameDifficultyPhase Phases[] = {
    {.weapons = {Weapon_Glock17, Weapon_Beretta92, Weapon_MP5, Weapon_SuperShorty, Weapon_MK18, Weapon_AUG, Weapon_Ultimax},
     .spawnCount = 30,
     .enemyHP = 100,
     .enemyAP = 100,
     .enemySpeed = 0.275f,
     .respawnTime = 1.75f},
    {.weapons = {Weapon_M45A1, Weapon_MP5, Weapon_MP7, Weapon_Spas12, Weapon_MK18, Weapon_HoneyBadger, Weapon_M249},
     .spawnCount = 40,
     .enemyHP = 125,
     .enemyAP = 125,
     .enemySpeed = 0.275f,
     .respawnTime = 1.75f},
    {.weapons = {Weapon_DesertEagle, Weapon_P90, Weapon_UMP9, Weapon_Uzi, Weapon_HK416, Weapon_K2, Weapon_LSAT, Weapon_RagingBull,
                 Weapon_Spas15},
     .spawnCount = 50,
     .enemyHP = 150,
     .enemyAP = 150,
     .enemySpeed = 0.3f,
     .respawnTime = 1.75f},
    {.weapons = {Weapon_DesertEagle, Weapon_UMP45, Weapon_MP9, Weapon_AN94, Weapon_F2000, Weapon_G36, Weapon_ASVAL, Weapon_Spas15,
                 Weapon_AA12, Weapon_Negev, Weapon_MG36},
     .spawnCount = 60,
     .enemyHP = 175,
     .enemyAP = 175,
     .enemySpeed = 0.3f,
     .respawnTime = 1.75f},
};

struct StatusLook {
    Color Tint;
    std::string decltype(I18N::LanguageScheme::game)::* Text;
};
using Texts = decltype(I18N::LanguageScheme::game);
constexpr StatusLook Looks[] = {{Color::Hex(0x00c0ff), &Texts::StatusIdle},
                                {Color::Hex(0xff9b00), &Texts::StatusEngaging},
                                {Color::Hex(0xff0500), &Texts::StatusBreached}};

size_t DifficultyIndex()
{
    const auto index = static_cast<size_t>(GlobalData::Difficulty);
    if (index >= std::size(WavesPerPhase))
        throw Error("Invalid Difficulty: " + EnumName(GlobalData::Difficulty));
    return index;
}
}

Stronghold::Stronghold() : WaveModeBase(Korvane::GameMode::Stronghold, CounterSeconds) {}

int Stronghold::GetPlayerRespawnTime() const
{
    if (Multiplayer::MultiplayerManager::IsMultiplayer())
        return GameModeBase::GetPlayerRespawnTime();
    const auto command = StrongholdCommand::UpgradePlayerRespawnTime;
    return static_cast<int>(PlayerRespawnTime - static_cast<float>(m_Forces->Level(command)) * FactsOf(command).Numbers[0]);
}

bool Stronghold::IsEndless() const { return GlobalData::GameLength == GameLength::Infinite; }
int Stronghold::GetWavesLeft() const { return WavesPerPhase[DifficultyIndex()] * static_cast<int>(std::size(Phases)) - Wave(); }

void Stronghold::OnAwake()
{
    WaveModeBase::OnAwake();
    Receive("ShowWarningMessage", &Stronghold::ShowWarningMessage, From::Master);
    m_Forces = Get<StrongholdForces>();
}

void Stronghold::OnGameStart()
{
    WaveModeBase::OnGameStart();
    SetResources(0);
    if (!IsMaster())
        return;
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController&) { HandlePlayerDead(); });
    WatchHQ();
    for (const auto& group : m_BaseGroups)
        group.Base->OnBreach().Add(this, [this](StrongholdBase&) { Send("ShowWarningMessage", To::All, Warning::BaseBreached); });
    Start(CoRunWaves());
    Start(CoGenerateResources());
    m_Forces->ProduceUnits([this] { return m_WaveInProgress; });
}

// The HQ, the bases and the players.

void Stronghold::WatchHQ()
{
    auto& hq = *m_Forces->m_HQ;
    InGameUnitManager::Instance().SpawnedAllies().emplace_back(hq);
    hq.Health().OnHit().Add(this, [this](Health&, const Weapon::DamageInfo&) {
        if (Time::Now() < m_NextHQWarning)
            return;
        m_NextHQWarning = Time::Now() + WarningSeconds;
        Send("ShowWarningMessage", To::All, Warning::HQUnderAttack);
    });
    hq.Health().OnDead().Add(this, [this, hq = Ref(hq)](Health&, int, Weapon::DamageType, float) {
        std::erase(InGameUnitManager::Instance().SpawnedAllies(), hq);
        Send("MissionFail", To::All, MissionFailureType::HQDestroyed);
    });
}

/// A lone player never fails by dying: it costs time and resources.
void Stronghold::HandlePlayerDead()
{
    Earn(-LostWithPlayer * Wave());
    Send("ShowWarningMessage", To::All, Warning::PlayerDown);
    if (Multiplayer::MultiplayerManager::IsMultiplayer())
        return;
    const auto seconds = static_cast<float>(GetPlayerRespawnTime());
    InGameUIManager::Instance().ShowRespawnIndicator(seconds);
    CallLater(seconds, [] { PlayerController::Instance()->RespawnSinglePlayer(); });
}

void Stronghold::ShowWarningMessage(Warning warning)
{
    if (IsGameOver())
        return;
    const auto& texts = LanguageManager::Data().game;
    if (warning == Warning::BaseBreached)
        AudioManager::PlaySoundOneShot(Sound("WarningSound"));
    Stop(m_CoShowWarningMessage);
    m_CoShowWarningMessage =
        Start(CoShowWarningMessage(warning == Warning::HQUnderAttack ? texts.HQUnderAttack
                                   : warning == Warning::PlayerDown  ? FormatText(texts.PlayerDownLostResources, LostWithPlayer * Wave())
                                                                     : texts.BaseBreached));
}

Routine Stronghold::CoShowWarningMessage(std::string text)
{
    m_WarningMessage->SetText(text);
    // The last shots at the HQ don't hide how it ended.
    co_await Until([this, end = Time::Now() + WarningSeconds] { return IsGameOver() || Time::Now() >= end; });
    m_WarningMessage->SetText("");
}

void Stronghold::OnUpdate()
{
    if (m_BaseGroups.empty())
        return;
    // The HQ shows its health, the others how they stand.
    const auto& health = m_Forces->m_HQ->Health();
    const int percent = static_cast<int>(std::max(health.Value() / health.MaxValue(), 0.0f) * 100);
    const auto& look = Looks[percent > 74 ? 0 : percent > 49 ? 1 : 2];
    const auto& hq = m_BaseGroups.front();
    hq.BaseText->SetText(std::to_string(percent) + "%");
    hq.BaseText->m_Style.Tint = look.Tint;
    hq.BaseIcon->SetTint(look.Tint);
    for (const auto& group : std::span(m_BaseGroups).subspan(1)) {
        const bool isUnlocked = group.Base->IsUnlocked();
        group.BaseIcon->Object().SetActive(isUnlocked);
        group.BaseLock->Object().SetActive(!isUnlocked);
        group.BaseIndicator->SetVisible(isUnlocked);
        if (isUnlocked)
            ShowStatus(group);
    }
}

void Stronghold::ShowStatus(const StrongholdBaseGroup& group) const
{
    const auto& look = Looks[static_cast<size_t>(group.Base->Status())];
    const bool glitters = group.Base->Status() == StrongholdBaseStatus::Engaging && std::fmod(Time::Now(), 0.6) < 0.3;
    group.BaseText->SetText(LanguageManager::Data().game.*look.Text);
    group.BaseText->m_Style.Tint = look.Tint;
    group.BaseIcon->SetTint(glitters ? Color{} : look.Tint);
}

// The purse.

void Stronghold::SetResources(int resources)
{
    m_Resources = resources;
    m_ResourcesText->SetText(FormatText("{0}: <color={1}>{2}</color>", LanguageManager::Data().game.Resources,
                                        resources < 0 ? "#FF5A4D" : "#008EFF", resources));
}

bool Stronghold::Spend(int cost)
{
    if (m_Resources < cost)
        return false;
    SetResources(m_Resources - cost);
    return true;
}

bool Stronghold::Order(StrongholdCommand command)
{
    if (!Spend(FactsOf(command).Cost))
        return false;
    m_Forces->Raise(command);
    return true;
}

Routine Stronghold::CoGenerateResources()
{
    const auto& facts = FactsOf(StrongholdCommand::UpgradeMoreResources);
    while (true) {
        co_await Seconds(1 - static_cast<float>(m_Forces->Level(facts.Command)) * facts.Numbers[0] / 100);
        Earn(1);
    }
}

void Stronghold::MoveFront(Vec2 enemySpawnPoint, Vec2 allyTarget)
{
    m_EnemySpawnPoint->SetPosition(enemySpawnPoint);
    InGameUnitManager::Instance().m_AllyDefaultTargetPoint->SetPosition(allyTarget);
}

// The waves, on the master.

Routine Stronghold::CoRunWaves()
{
    co_await Seconds(FirstWaveSeconds);
    const size_t difficulty = DifficultyIndex();
    while (IsEndless() || GetWavesLeft() > 0) {
        for (const auto& group : m_BaseGroups) {
            if (group.Base->IsUnlocked() || group.Base == m_BaseGroups.front().Base)
                group.Base->CheckRedeployment();
        }
        co_await CoAnnounceWave();
        m_WaveInProgress = true;
        const auto phase = std::min(static_cast<size_t>((Wave() - 1) / WavesPerPhase[difficulty]), std::size(Phases) - 1);
        const int infantry = Phases[phase].spawnCount + 2 * (Wave() - 1);
        const float pause = Scaled::RespawnTime(Phases[phase].respawnTime);
        m_RemainKillForClear = infantry;
        Start(CoSpawnInfantry(phase, infantry, pause));
        for (const auto kind : {HMGV, IFV, MBT}) {
            const int count = infantry / Vehicles[kind].InfantryForEach + MoreVehicles[phase][difficulty].Count[kind];
            m_RemainKillForClear += count;
            Start(CoSpawnVehicles(kind, count, pause));
        }
        co_await Until([this] { return m_RemainKillForClear < 1; });
        m_WaveInProgress = false;
        if (!IsEndless() && GetWavesLeft() <= 0)
            break;
        for (const auto& group : m_BaseGroups)
            group.Base->Reset();
        m_Forces->RepairMachineGunners();
        co_await CoFinishWave();
    }
    InGameUIManager::Instance().SetObjectiveText(ObjectiveTextType::HoldWave, 0);
    GameClear();
}

void Stronghold::OnWaveComplete()
{
    if (IsMaster())
        Earn(WonWithWave * Wave());
}

Routine Stronghold::CoSpawnInfantry(size_t phase, int count, float pause)
{
    while (count > 0) {
        if (m_AliveInfantry < MostInfantry) {
            SpawnInfantry(phase);
            --count;
        }
        co_await Seconds(pause);
    }
}

void Stronghold::SpawnInfantry(size_t phase)
{
    const auto& design = Phases[phase];
    const bool isElite = Random::Percent(EliteChance[DifficultyIndex()]);
    const float bonus = (isElite ? EliteHealthPerWave : HealthPerWave) * static_cast<float>(Wave() - 1), times = isElite ? 2 : 1;
    auto unit = Units::Usual(UnitTeam::Enemy, m_EnemySpawnPoint->Position());
    unit.Health = Scaled::Toughness(times * (design.enemyHP + bonus));
    unit.Armor = Scaled::Toughness(times * (design.enemyAP + bonus));
    unit.MoveSpeed = Scaled::Speed(design.enemySpeed);
    unit.Weapon = Random::Pick(design.weapons);
    unit.Wear(isElite ? Hat_TacticalHelmet : Hat_Cap, Back_MilitaryBackpack);
    Units::MaybePossess(unit);
    auto& soldier = Units::SpawnSoldier(unit);
    CountWhileAlive(m_AliveInfantry, soldier, *this);
    Reward(soldier, PlainKill);
    WhenDead(soldier, *this, [this] {
        --m_RemainKillForClear;
        Earn(1);
    });
}

Routine Stronghold::CoSpawnVehicles(VehicleKind kind, int count, float pause)
{
    while (count > 0) {
        if (m_AliveVehicles[kind] < Vehicles[kind].MostAlive) {
            --count;
            auto& vehicle = SpawnVehicle(kind, UnitTeam::Enemy, m_EnemySpawnPoint->Position());
            CountWhileAlive(m_AliveVehicles[kind], vehicle, *this);
            Reward(vehicle, Vehicles[kind].Brings);
            WhenDead(vehicle, *this, [this, kind] {
                --m_RemainKillForClear;
                Earn(Vehicles[kind].Resources);
            });
        }
        co_await Seconds(pause);
    }
}

BaseCharacterController& Stronghold::SpawnVehicle(VehicleKind kind, UnitTeam team, Vec2 place)
{
    const auto& design = Vehicles[kind];
    auto unit = Units::Usual(team, place);
    unit.UnitName = team == UnitTeam::Enemy ? design.EnemyName : design.AllyName;
    unit.UnitColor = {};
    unit.Health = Scaled::BossToughness(design.Health);
    unit.MoveSpeed = Scaled::VehicleSpeed(0.2f);
    unit.AttackDistance = Scaled::AttackDistance(design.Reach);
    return Units::SpawnVehicle(unit);
}
}
