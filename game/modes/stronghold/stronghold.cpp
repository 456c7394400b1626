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
constexpr float PlayerRespawnTime = 10;                 // seconds, of a lone player
constexpr int LostWithPlayer = 50, WonWithWave = 30;    // resources, times the wave
constexpr int MostInfantry = 10;
constexpr float HealthPerWave = 7.5f, EliteHealthPerWave = 10;

// From `Easy` to `HellsHighway`.
constexpr int EliteChance[] = {0, 5, 10, 25, 50, 100, 100};    // percent

struct VehicleDesign {
    FieldUnit Kind;
    int InfantryForEach;    // one comes for so many soldiers
    int MostAlive;
    int Resources;    // for the players, when it is destroyed
    Bounty Brings;
};
constexpr VehicleDesign Vehicles[] = {
    {FieldUnit::HMGV, 10, 4, 10, {GotScoreType::KilledHMGV, 100, 10, 2 * 10}},
    {FieldUnit::IFV, 20, 3, 25, {GotScoreType::KilledIFV, 200, 15, 2 * 15}},
    {FieldUnit::MBT, 40, 2, 50, {GotScoreType::KilledMBT, 400, 20, 2 * 20}},
};

/// More of each than the soldiers would bring, by phase and difficulty.
using Extra = std::array<int, std::size(Vehicles)>;
constexpr Extra MoreVehicles[4][7] = {
    {{}, {}, {}, {}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}},
    {{}, {}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 1, 1}, {}},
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
constexpr StatusLook Looks[] = {{Color::Hex(0x00c0ff), &Texts::StatusIdle},
                                {Color::Hex(0xff9b00), &Texts::StatusEngaging},
                                {Color::Hex(0xff0500), &Texts::StatusBreached}};
}

Stronghold::Stronghold() : WaveModeBase(GameMode::Stronghold, {CounterSeconds, std::size(Phases)}) {}

int Stronghold::GetPlayerRespawnTime() const
{
    if (Multiplayer::MultiplayerManager::IsMultiplayer())
        return GameModeBase::GetPlayerRespawnTime();
    const auto command = StrongholdCommand::UpgradePlayerRespawnTime;
    return static_cast<int>(PlayerRespawnTime - static_cast<float>(m_Forces->Level(command)) * FactsOf(command).Numbers[0]);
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
    LetLonePlayerReturn();
    if (!IsMaster())
        return;
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController&) { HandlePlayerDead(); });
    WatchHQ();
    for (const auto& group : m_BaseGroups)
        group.Base->OnBreach().Add(this, [this](StrongholdBase&) { Send("ShowWarningMessage", To::All, Warning::BaseBreached); });
    Start(CoGenerateResources());
    m_Forces->ProduceUnits([this] { return IsFighting(); });
}

// The HQ, the bases and the players.

void Stronghold::WatchHQ()
{
    auto& hq = *m_Forces->m_HQ;
    InGameUnitManager::Instance().SpawnedAllies().emplace_back(hq);
    Defend(hq, [this] { Send("ShowWarningMessage", To::All, Warning::HQUnderAttack); });
    WhenDead(hq, *this, [hq = Ref(hq)] { std::erase(InGameUnitManager::Instance().SpawnedAllies(), hq); });
}

void Stronghold::HandlePlayerDead()
{
    if (IsGameOver())
        return;
    Earn(-LostWithPlayer * Wave());
    Send("ShowWarningMessage", To::All, Warning::PlayerDown);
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
    m_ResourcesText->SetText(DescribeResources(LanguageManager::Data().game.Resources));
}

std::string Stronghold::DescribeResources(const std::string& name) const
{
    if (m_Resources < 0)
        return FormatText("{0}: <color=#FF5A4D>{1}</color>", LanguageManager::Data().game.Debt, -m_Resources);
    return FormatText("{0}: <color=#008EFF>{1}</color>", name, m_Resources);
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

void Stronghold::OnWaveNear()
{
    for (const auto& group : m_BaseGroups) {
        if (group.Base->IsUnlocked() || group.Base == m_BaseGroups.front().Base)
            group.Base->CheckRedeployment();
    }
}

void Stronghold::SendWave()
{
    const auto& phase = Phases[Phase()];
    const int infantry = phase.spawnCount + 2 * (Wave() - 1);
    const float pause = Scaled::RespawnTime(phase.respawnTime);
    SendColumn({infantry, MostInfantry, pause}, [this]() -> BaseCharacterController& { return SpawnInfantry(); });
    for (size_t i = 0; i < std::size(Vehicles); ++i) {
        const auto& design = Vehicles[i];
        const int count = infantry / design.InfantryForEach + ByDifficulty(MoreVehicles[Phase()])[i];
        SendColumn({count, design.MostAlive, pause}, [this, &design]() -> BaseCharacterController& {
            auto& vehicle = FieldUnits::SpawnVehicle(UnitTeam::Enemy, design.Kind, m_EnemySpawnPoint->Position());
            Reward(vehicle, design.Brings);
            WhenDead(vehicle, *this, [this, &design] { Earn(design.Resources); });
            return vehicle;
        });
    }
}

void Stronghold::OnWaveComplete()
{
    if (!IsMaster())
        return;
    Earn(WonWithWave * Wave());
    for (const auto& group : m_BaseGroups)
        group.Base->Reset();
    m_Forces->RepairMachineGunners();
}

BaseCharacterController& Stronghold::SpawnInfantry()
{
    const auto& design = Phases[Phase()];
    const bool isElite = Random::Percent(ByDifficulty(EliteChance));
    const float bonus = (isElite ? EliteHealthPerWave : HealthPerWave) * static_cast<float>(Wave() - 1), times = isElite ? 2 : 1;
    auto unit = Units::Usual(UnitTeam::Enemy, m_EnemySpawnPoint->Position());
    unit.Health = Scaled::Toughness(times * (design.enemyHP + bonus));
    unit.Armor = Scaled::Toughness(times * (design.enemyAP + bonus));
    unit.MoveSpeed = Scaled::Speed(design.enemySpeed);
    unit.Weapon = Random::Pick(design.weapons);
    unit.Wear(isElite ? Hat_TacticalHelmet : Hat_Cap, Back_MilitaryBackpack);
    Units::MaybePossess(unit);
    auto& soldier = Units::SpawnSoldier(unit);
    Reward(soldier, PlainKill);
    WhenDead(soldier, *this, [this] { Earn(1); });
    return soldier;
}
}
