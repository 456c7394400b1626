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

// Who rides on the train, on the master.

namespace Korvane {
namespace {
constexpr int MaxEnemies = 15;
constexpr float PauseAhead = 4, PauseBehind = 3;    // seconds
constexpr float LeastDistance = 20;                 // units from the players
constexpr int SoldiersPerMicroBoss = 15;
constexpr int KillsOfAPhase = 10;    // and as many more in each that follows
constexpr float MaxSoldierArmor = 100;

// Once the charge is planted, and once there is a way out.
constexpr float FinalAssaultRates[] = {1.15f, 1.15f, 1.25f, 1.5f, 1.75f, 2, 2.5f};    // of health and armour
constexpr float FinalAssaultSpeed = 1.2f, EscapeSpeed = 1.1f;

bool SendsMicroBosses() { return GlobalData::Difficulty >= Difficulty::Nightmare; }
}

/// Before the foremost player until the charge is planted; then behind the last one until they are gone.
Routine TrainMission::CoSpawnEnemies(bool ahead)
{
    const int most = Scaled::MaxSpawnCount(MaxEnemies);
    const float pause = Scaled::RespawnTime(ahead ? PauseAhead : PauseBehind);
    int soldiers = 0;    // since the last micro boss
    while (ahead ? !m_BombPlanted : !m_PlayerEscaped) {
        const auto& phase = ahead ? m_Design.Phases[m_CurrentPhase] : m_Design.Phases.back();
        DropAmmunition();
        if (std::ssize(InGameUnitManager::Instance().SpawnedEnemies()) < most) {
            for (const Vec2 place : GetSpawnPlaces(ahead)) {
                if (SendsMicroBosses() && soldiers >= SoldiersPerMicroBoss) {
                    SpawnMicroBoss(place);
                    soldiers = 0;
                } else {
                    SpawnEnemy(place, phase);
                    ++soldiers;
                }
                co_await NextFrame();
            }
        }
        co_await Seconds(pause);
    }
}

/// The nearest that the players don't see.
std::vector<Vec2> TrainMission::GetSpawnPlaces(bool ahead) const
{
    const Vec2 from = ahead ? GetForemostPlayerPosition() : GetRearmostPlayerPosition();
    const auto distance = [from](Vec2 place) { return Distance(from, place); };
    std::vector<Vec2> places;
    for (const auto& point : InGameUnitManager::Instance().m_SpawnPoints) {
        const Vec2 place = point->Position();
        if ((ahead ? place.x >= from.x : place.x <= from.x) && distance(place) > LeastDistance)
            places.push_back(place);
    }
    std::ranges::stable_sort(places, {}, distance);
    places.resize(std::min(places.size(), static_cast<size_t>(ahead ? m_Design.MostAhead : m_Design.MostBehind)));
    return places;
}

void TrainMission::DropAmmunition()
{
    if (m_KilledForSupply < m_SupplyKillCount)
        return;
    m_KilledForSupply -= m_SupplyKillCount;
    CreateAmmoSupplyBox(static_cast<int>(m_CurrentPhase) - 1);    // none in the first two phases
}

void TrainMission::SpawnEnemy(Vec2 place, const GameDifficultyPhase& phase)
{
    auto unit = Describe(place);
    unit.Health = Scaled::Toughness(phase.enemyHP);
    unit.Armor = Scaled::Toughness(phase.enemyAP);
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed);
    if (!phase.weapons.empty()) {
        unit.Weapon = Random::Pick(phase.weapons);
        unit.MaxArmor = MaxSoldierArmor;
        unit.LeavesWeapon = !Multiplayer::MultiplayerManager::IsMultiplayer();
    }
    Units::MaybePossess(unit);
    Strengthen(unit);
    WhenDead(Units::SpawnSoldier(unit), *this, [this] { HandleEnemyDead(); });
}

void TrainMission::SpawnMicroBoss(Vec2 place)
{
    auto unit = DescribeBoss(place, m_Design.MicroBoss());
    Strengthen(unit);
    SpawnBoss(unit);
}

void TrainMission::SpawnMiniBoss(Vec2 place) { SpawnBoss(DescribeBoss(place, m_Design.MiniBoss())); }

UnitSpawnData TrainMission::Describe(Vec2 place) const
{
    auto unit = m_Design.Phases.front().weapons.empty() ? Units::Zombie(place) : Units::Usual(UnitTeam::Enemy, place);
    unit.HurriesFromAfar = true;
    return unit;
}

UnitSpawnData TrainMission::DescribeBoss(Vec2 place, const TrainBoss& design) const
{
    auto unit = Describe(place);
    unit.Health = Scaled::BossToughness(design.HP);
    unit.Armor = Scaled::BossToughness(design.AP);
    unit.MoveSpeed = Scaled::Speed(design.MoveSpeed);
    unit.UnitColor = design.UnitColor;
    unit.UnitScale = design.UnitScale;
    unit.Damage = design.Damage;
    unit.StumbleResistance = design.StumbleResistance;
    unit.Wear(design.HeadGear, design.BackGear);
    if (design.HasOwnWeapons())
        unit.Weapon = Random::Pick(design.Weapons);
    Units::MaybePossess(unit, false);
    return unit;
}

void TrainMission::Strengthen(UnitSpawnData& unit)
{
    if (m_BombPlanted) {
        const float rate = ByDifficulty(FinalAssaultRates);
        unit.Health *= rate;
        unit.Armor *= rate;
        unit.MoveSpeed *= FinalAssaultSpeed;
    }
    if (m_EscapeAvailable) {
        const float more = m_Design.EscapeStep * static_cast<float>(m_EscapeEnemyEnhanceFactor++);
        unit.Health += more;
        if (unit.Weapon != Equipment::Weapon_Zombie)
            unit.Armor += more;
        unit.MoveSpeed *= EscapeSpeed;
    }
}

void TrainMission::SpawnBoss(const UnitSpawnData& unit)
{
    auto& boss = Units::SpawnSoldier(unit);
    Reward(boss, m_Design.Boss);
    WhenDead(boss, *this, [this] { HandleEnemyDead(); });
}

void TrainMission::HandleEnemyDead()
{
    Reward(PlainKill);
    if (!m_EscapeAvailable)
        ++m_KilledForSupply;
    if (++m_KilledInPhase < m_CurrentNextPhaseToKill)
        return;
    m_KilledInPhase = 0;
    m_CurrentPhase = std::min(m_CurrentPhase + 1, m_Design.Phases.size() - 1);
    m_CurrentNextPhaseToKill = KillsOfAPhase * (1 + static_cast<int>(m_CurrentPhase));
}
}
