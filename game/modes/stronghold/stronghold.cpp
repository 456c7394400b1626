#include "game/modes/stronghold/stronghold.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/field_units.h"
#include "game/modes/stronghold/stronghold_base.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr int CounterSeconds = 10;
constexpr float SinglePlayRespawnTime = 10;             // seconds
constexpr int PlayerDeathCost = 50, WaveReward = 30;    // resources; multiplied by the number of the wave
constexpr int MaxInfantry = 10;                         // soldiers alive at the same time
constexpr int MoreInfantryPerWave = 2;
constexpr float HealthPerWave = 7.5f, EliteHealthPerWave = 10;    // added to health and armor with each wave after the first
constexpr double BlinkInterval = 0.6;                             // seconds
constexpr Color White{};

// Chance in percent that an enemy soldier is an elite soldier: one value for each difficulty, from `Easy` to `HellsHighway`.
constexpr int EliteChance[] = {0, 5, 10, 25, 50, 100, 100};

/// How many additional vehicles a wave has: one number for each of `Stronghold::Vehicles`.
using VehicleCounts = std::array<int, 3>;
// One line for each phase, one entry for each difficulty. On `HellsHighway`, the second phase is a breather without any.
constexpr VehicleCounts ExtraVehicles[4][7] = {
    {{}, {}, {}, {}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}},
    {{}, {}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 1, 1}, {0, 0, 0}},
    {{}, {}, {0, 1, 0}, {1, 1, 0}, {1, 1, 1}, {2, 2, 1}, {2, 2, 2}},
    {{}, {1, 0, 0}, {0, 1, 0}, {1, 1, 1}, {3, 2, 2}, {4, 3, 3}, {5, 4, 4}},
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

const StatusLook& LookOf(StrongholdBaseStatus status)
{
    static constexpr StatusLook looks[] = {{Color::Hex(0x00c0ff), &Texts::StatusIdle},
                                           {Color::Hex(0xff9b00), &Texts::StatusEngaging},
                                           {Color::Hex(0xff0500), &Texts::StatusBreached}};
    return looks[static_cast<size_t>(status)];
}

/// Returns the color of the HQ, which depends on its health. The colors are those that show the status of the other bases.
Color GetHQColor(int healthPercent)
{
    if (healthPercent >= 75)
        return LookOf(StrongholdBaseStatus::Idle).Tint;
    if (healthPercent >= 50)
        return LookOf(StrongholdBaseStatus::Engaging).Tint;
    return LookOf(StrongholdBaseStatus::Breached).Tint;
}
}

struct Stronghold::VehicleDesign {
    FieldUnit Kind;
    int SoldiersPerVehicle;
    int MaxAlive;
    int Resources;    // what the players get for destroying it
    Bounty Reward;
};
const Stronghold::VehicleDesign Stronghold::Vehicles[] = {
    {FieldUnit::HMGV, 10, 4, 10, {.Message = GotScoreType::KilledHMGV, .Score = 100, .Cash = 10, .EXP = 20}},
    {FieldUnit::IFV, 20, 3, 25, {.Message = GotScoreType::KilledIFV, .Score = 200, .Cash = 15, .EXP = 30}},
    {FieldUnit::MBT, 40, 2, 50, {.Message = GotScoreType::KilledMBT, .Score = 400, .Cash = 20, .EXP = 40}},
};

Stronghold::Stronghold() : WaveModeBase(GameMode::Stronghold, {CounterSeconds, std::size(Phases)}) {}

int Stronghold::GetPlayerRespawnTime() const
{
    if (Multiplayer::MultiplayerManager::IsMultiplayer())
        return GameModeBase::GetPlayerRespawnTime();
    const auto command = StrongholdCommand::UpgradePlayerRespawnTime;
    const float secondsPerLevel = FactsOf(command).Numbers[0];
    return static_cast<int>(SinglePlayRespawnTime - static_cast<float>(m_Forces->Level(command)) * secondsPerLevel);
}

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
    EnableLonePlayerRespawn();
    if (!IsMaster())
        return;
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController&) { HandlePlayerDead(); });
    WatchHQ();
    for (const auto& group : m_BaseGroups)
        group.Base->OnBreach().Add(this, [this](StrongholdBase&) { Send("ShowWarningMessage", To::All, Warning::BaseBreached); });
    Start(CoGenerateResources());
    m_Forces->ProduceUnits([this] { return IsFighting(); });    // spawns units only during the waves
}

/// Makes the HQ a target of the enemies. From now on the match is lost if it is destroyed.
void Stronghold::WatchHQ()
{
    auto& hq = *m_Forces->m_HQ;
    InGameUnitManager::Instance().AddAlly(hq);
    WatchHeadquarters(hq, [this] { Send("ShowWarningMessage", To::All, Warning::HQUnderAttack); });
    WhenDead(hq, *this, [hq = Ref(hq)] { InGameUnitManager::Instance().Remove(hq.Get()); });
}

void Stronghold::HandlePlayerDead()
{
    if (IsGameOver())
        return;
    AddResources(-PlayerDeathCost * Wave());
    Send("ShowWarningMessage", To::All, Warning::PlayerDown);
}

/// Shows a warning for `WarningSeconds`, in place of the previous one. Runs on all machines.
void Stronghold::ShowWarningMessage(Warning warning)
{
    if (IsGameOver())
        return;
    if (warning == Warning::BaseBreached)
        AudioManager::PlaySoundOneShot(Sound("WarningSound"));
    m_CoShowWarningMessage.Stop();
    m_CoShowWarningMessage = Start(CoShowWarningMessage(TextOf(warning)));
}

std::string Stronghold::TextOf(Warning warning) const
{
    const auto& texts = LanguageManager::Data().game;
    switch (warning) {
    case Warning::HQUnderAttack: return texts.HQUnderAttack;
    case Warning::PlayerDown: return FormatText(texts.PlayerDownLostResources, PlayerDeathCost * Wave());
    default: return texts.BaseBreached;
    }
}

Routine Stronghold::CoShowWarningMessage(std::string text)
{
    m_WarningMessage->SetText(text);
    // The end of the match hides the warning immediately, so that it doesn't cover the result.
    const double end = Time::Now() + WarningSeconds;
    co_await Until([this, end] { return IsGameOver() || Time::Now() >= end; });
    m_WarningMessage->SetText("");
}

/// Shows the state of the bases in each frame, even before the match begins.
void Stronghold::OnUpdate()
{
    if (m_BaseGroups.empty())
        return;
    ShowHealth(m_BaseGroups.front());    // the first one is the HQ
    const auto otherBases = std::span(m_BaseGroups).subspan(1);
    for (const auto& group : otherBases) {
        const bool isUnlocked = group.Base->IsUnlocked();
        group.BaseIcon->Object().SetActive(isUnlocked);
        group.BaseLock->Object().SetActive(!isUnlocked);
        group.BaseIndicator->SetVisible(isUnlocked);
        if (isUnlocked)
            ShowStatus(group);
    }
}

void Stronghold::ShowHealth(const StrongholdBaseGroup& hq) const
{
    const auto& health = m_Forces->m_HQ->Health();
    const int healthPercent = static_cast<int>(std::max(health.Value() / health.MaxValue(), 0.0f) * 100);
    hq.BaseText->SetText(std::to_string(healthPercent) + "%");
    hq.BaseText->m_Style.Tint = GetHQColor(healthPercent);
    hq.BaseIcon->SetTint(GetHQColor(healthPercent));
}

/// Shows the status of a base. While the base is fighting, its icon blinks white.
void Stronghold::ShowStatus(const StrongholdBaseGroup& group) const
{
    const auto& look = LookOf(group.Base->Status());
    const bool isBlinking = group.Base->Status() == StrongholdBaseStatus::Engaging;
    const bool isWhite = isBlinking && std::fmod(Time::Now(), BlinkInterval) < BlinkInterval / 2;
    const std::string& text = LanguageManager::Data().game.*(look.Text);
    group.BaseText->SetText(text);
    group.BaseText->m_Style.Tint = look.Tint;
    group.BaseIcon->SetTint(isWhite ? White : look.Tint);
}

void Stronghold::SetResources(int resources)
{
    m_Resources = resources;
    m_ResourcesText->SetText(DescribeResources(LanguageManager::Data().game.Resources));
}

std::string Stronghold::DescribeResources(const std::string& name) const
{
    if (m_Resources < 0)
        return FormatText("{0}: <color=#FF5A4D>{1}</color>", LanguageManager::Data().game.Debt, -m_Resources);
    return FormatText("{0}: <color=#008EFF>{1}</color>", name, m_Resources);
}

bool Stronghold::TrySpend(int cost)
{
    if (m_Resources < cost)
        return false;
    SetResources(m_Resources - cost);
    return true;
}

bool Stronghold::TryOrder(StrongholdCommand command)
{
    const bool isPaid = TrySpend(FactsOf(command).Cost);
    if (isPaid)
        m_Forces->IncreaseLevel(command);
    return isPaid;
}

/// Earns one resource in each second, or in less time with upgrades.
Routine Stronghold::CoGenerateResources()
{
    const auto command = StrongholdCommand::UpgradeMoreResources;
    const float percentPerLevel = FactsOf(command).Numbers[0];
    while (true) {
        const float timeSaved = static_cast<float>(m_Forces->Level(command)) * percentPerLevel / 100;
        co_await Seconds(1 - timeSaved);
        AddResources(1);
    }
}

void Stronghold::MoveFront(Vec2 enemySpawnPoint, Vec2 allyTarget)
{
    m_EnemySpawnPoint->SetPosition(enemySpawnPoint);
    InGameUnitManager::Instance().m_AllyDefaultTargetPoint->SetPosition(allyTarget);
}

/// Replaces dead gunners at the HQ and at the bases that the players have bought.
void Stronghold::OnBeforeWave()
{
    for (const auto& group : m_BaseGroups) {
        const bool isHQ = group.Base == m_BaseGroups.front().Base;
        if (isHQ || group.Base->IsUnlocked())
            group.Base->CheckRedeployment();    // sends a gunner by helicopter if the base has none
    }
}

/// Starts to spawn the soldiers and the vehicles of a wave. The more soldiers, the more vehicles. Runs only on the master.
void Stronghold::SpawnWave()
{
    const auto& phase = Phases[PhaseIndex()];
    const int infantryCount = phase.spawnCount + MoreInfantryPerWave * (Wave() - 1);
    const float interval = Scaled::RespawnTime(phase.respawnTime);
    const SpawnPlan infantryPlan{.Count = infantryCount, .MaxAlive = MaxInfantry, .Interval = interval};
    SpawnOverTime(infantryPlan, [this]() -> BaseCharacterController& { return SpawnInfantry(); });

    const auto& extraVehicles = ByDifficulty(ExtraVehicles[PhaseIndex()]);
    static_assert(std::tuple_size_v<VehicleCounts> == std::size(Vehicles));
    for (size_t i = 0; i < std::size(Vehicles); ++i) {
        const auto& design = Vehicles[i];
        const int vehicleCount = infantryCount / design.SoldiersPerVehicle + extraVehicles[i];
        const SpawnPlan vehiclePlan{.Count = vehicleCount, .MaxAlive = design.MaxAlive, .Interval = interval};
        SpawnOverTime(vehiclePlan, [this, &design]() -> BaseCharacterController& { return SpawnVehicle(design); });
    }
}

/// Spawns an enemy vehicle. Its destruction brings a reward for the players, and resources for their stronghold.
BaseCharacterController& Stronghold::SpawnVehicle(const VehicleDesign& design)
{
    auto& vehicle = FieldUnits::SpawnVehicle(UnitTeam::Enemy, design.Kind, m_EnemySpawnPoint->Position());
    RewardWhenDead(vehicle, design.Reward);
    WhenDead(vehicle, *this, [this, &design] { AddResources(design.Resources); });
    return vehicle;
}

void Stronghold::OnWaveComplete()
{
    if (!IsMaster())
        return;
    AddResources(WaveReward * Wave());
    for (const auto& group : m_BaseGroups)
        group.Base->ResetStatus();       // forgets that enemies have passed the base in this wave
    m_Forces->RepairMachineGunners();    // restores their armor
}

/// Spawns an enemy soldier, who is tougher in each wave. Some are elite soldiers, who are even tougher. The death of a soldier brings a
/// reward for the players, and resources for their stronghold.
BaseCharacterController& Stronghold::SpawnInfantry()
{
    const auto& design = Phases[PhaseIndex()];    // a phase lasts several waves
    const bool isElite = Random::Percent(ByDifficulty(EliteChance));
    const float healthPerWave = isElite ? EliteHealthPerWave : HealthPerWave;
    const float bonus = healthPerWave * static_cast<float>(Wave() - 1);
    const float eliteFactor = isElite ? 2 : 1;
    auto unit = Units::Soldier(UnitTeam::Enemy, m_EnemySpawnPoint->Position());
    unit.Health = Scaled::TeamToughness(eliteFactor * (design.enemyHP + bonus));
    unit.Armor = Scaled::TeamToughness(eliteFactor * (design.enemyAP + bonus));
    unit.MoveSpeed = Scaled::Speed(design.enemySpeed);
    unit.Weapon = Random::Pick(design.weapons);
    unit.SetGear(isElite ? Hat_TacticalHelmet : Hat_Cap, Back_MilitaryBackpack);
    Units::MaybePossessAtHalloween(unit);
    auto& soldier = Units::SpawnHumanoid(unit);
    RewardWhenDead(soldier, PlainKill);
    WhenDead(soldier, *this, [this] { AddResources(1); });
    return soldier;
}
}
