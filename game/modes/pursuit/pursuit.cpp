#include "game/modes/pursuit/pursuit.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "game/ai/humanoid_fugitive_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/target_display.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::Pursuit);

constexpr float NewsSeconds = 8;
constexpr float TargetUpdateInterval = 0.5f;    // seconds
constexpr Color RobberTint = Color::Hex(0x919191);

struct RobberStrength {
    float ToughnessPerPlayer;    // health and armor of a robber, for each player in the room
    float AttackDistanceFactor;
    float MoveSpeed;    // 1 is 10 units a second
};
// One for each difficulty, from `Easy` to `HellsHighway`.
constexpr RobberStrength RobberStrengths[] = {{1250, 1, 0.3375f},     {2500, 1.15f, 0.35f}, {5000, 1.3f, 0.3625f}, {12500, 1.45f, 0.375f},
                                              {24000, 1.5f, 0.3875f}, {32000, 1.55f, 0.4f}, {48000, 1.6f, 0.4125f}};

struct Robber {
    Equipment Weapon, Hat;
};
constexpr Robber Robbers[] = {{Equipment::Weapon_HK416, Equipment::Hat_SunGlasses},
                              {Equipment::Weapon_AUGPara, Equipment::Hat_Cap},
                              {Equipment::Weapon_Spas12, Equipment::Hat_SunGlasses},
                              {Equipment::Weapon_HK416, Equipment::Hat_SunGlasses}};

struct PoliceWave {
    std::string Texts::* News;
    int AmmoBoxes;                     // dropped for each player
    float Toughness;                   // health and armor of each policeman
    std::vector<Equipment> Weapons;    // each policeman gets one of these at random
};
const PoliceWave Waves[] = {
    {&Texts::GetTheBankRobbers, 0, 100, {Equipment::Weapon_Glock17, Equipment::Weapon_Beretta92, Equipment::Weapon_ColtPython}},
    {&Texts::FirstTriggerText,
     2,
     100,
     {Equipment::Weapon_M870, Equipment::Weapon_MK18, Equipment::Weapon_M16A4, Equipment::Weapon_MK14, Equipment::Weapon_MP5}},
    {&Texts::SecondTriggerText,
     4,
     125,
     {Equipment::Weapon_F2000, Equipment::Weapon_MK14, Equipment::Weapon_BenelliM4, Equipment::Weapon_HK416, Equipment::Weapon_UMP45}},
    {&Texts::ThirdTriggerExit, 8, 150, {Equipment::Weapon_HK416, Equipment::Weapon_UMP45, Equipment::Weapon_SCARH}},
};

/// Whether a living robber is at this trigger or has passed it.
bool HasRobberPassed(const SceneObject& trigger)
{
    return std::ranges::any_of(InGameUnitManager::Instance().SpawnedEnemies(), [&trigger](const auto& robber) {
        return robber->Health().Alive() && robber->Object().Position().x >= trigger.Position().x;
    });
}

/// Spawns a policeman as a gunner, who kneels at this position and never leaves it.
void SpawnPoliceman(Vec2 position, const PoliceWave& wave)
{
    const float longDistance = GameSettings::AIATAttackDistance;    // that of soldiers with anti-tank weapons
    auto officer = Units::Gunner(UnitTeam::Ally, position, Scaled::TeamToughness(wave.Toughness), Scaled::AttackDistance(longDistance));
    officer.Weapon = Random::Pick(wave.Weapons);
    officer.RandomAttachments = AttachmentChoice::None;
    officer.WearsHatAtChristmas = false;
    officer.SetGear(Equipment::Hat_PoliceCap, Equipment::None, Equipment::Chest_Radio);
    Units::SpawnGunner(officer);
}

void ShowNews(std::string Texts::* news)
{
    DisplayNotices::Instance().ShowAnnouncement(LanguageManager::Data().Pursuit.*news, NewsSeconds);
}
}

void Pursuit::OnAwake() { Receive("ShowETAText", &Pursuit::AnnouncePolice, From::Master); }

void Pursuit::OnGameStart()
{
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::Pursuit, static_cast<int>(std::size(Robbers)));
    ShowNews(Waves[0].News);
    Start(CoUpdateTargetDisplay());
    if (!IsMaster())
        return;
    for (size_t i = 0; i < std::size(Robbers); ++i)
        SpawnRobber(i);
    SpawnPolice();
}

void Pursuit::AnnouncePolice(int trigger)
{
    const auto triggerCount = std::ssize(Waves) - 1;    // the first wave needs no trigger
    if (trigger >= 0 && trigger < triggerCount)
        ShowNews(Waves[trigger + 1].News);
    else
        Log::Error("Invalid ShowETAText Type: " + std::to_string(trigger));
}

/// Keeps the display on the robber who is nearest to the exit, which is at the right end.
Routine Pursuit::CoUpdateTargetDisplay()
{
    while (true) {
        const auto robbers = InGameUnitManager::FindLiving(UnitTeam::Enemy);
        const auto foremost = std::ranges::max_element(robbers, {}, [](const auto& robber) { return robber->Object().Position().x; });
        if (foremost != robbers.end())
            m_TargetDisplay->SetTarget(**foremost, LanguageManager::Data().game.Target);
        co_await Seconds(TargetUpdateInterval);
    }
}

/// Spawns the robber with this index at the spawn point with the same index.
void Pursuit::SpawnRobber(size_t index)
{
    const auto& strength = ByDifficulty(RobberStrengths);
    const auto& design = Robbers[index];
    auto unit = Units::Soldier(UnitTeam::Enemy, m_EnemySpawnPoints.at(index)->Position());
    unit.UnitName = "EnemyFugitive";
    unit.Health = unit.Armor = strength.ToughnessPerPlayer * static_cast<float>(PlayerCount());
    unit.AttackDistance = GameSettings::AIAttackDistance * strength.AttackDistanceFactor;
    unit.MoveSpeed = strength.MoveSpeed;
    unit.StumbleResistance = 25;    // percent
    unit.UnitColor = RobberTint;
    unit.Weapon = design.Weapon;
    unit.RandomAttachments = AttachmentChoice::None;
    unit.DropsPresentsAtChristmas = false;
    unit.WearsHatAtChristmas = false;
    unit.SetGear(design.Hat, Equipment::None, Equipment::Chest_MoneyBag);
    auto& robber = *Units::SpawnHumanoid(unit).As<HumanoidFugitiveCharacterController>();
    robber.CurrentWeapon()->m_ReloadTime /= 2;
    constexpr float StunDurationFactor = 0.1f;    // a stun lasts only a tenth of the usual time
    robber.m_StunResistanceRatio = StunDurationFactor;
    robber.m_Destination = m_EnemyDestination;
    WhenDead(robber, *this, [this] { HandleRobberDead(); });
}

void Pursuit::HandleRobberDead()
{
    Reward(PlainKill);    // also counts the kill in `Kills()`
    const int robbersLeft = static_cast<int>(std::size(Robbers)) - Kills();
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::Pursuit, robbersLeft);
    if (robbersLeft == 0)
        GameClear();
}

/// Sends more policemen when a robber has passed the next trigger. The mission fails when a robber has passed the exit.
void Pursuit::OnUpdate()
{
    if (!IsMaster() || IsGameOver())
        return;
    const bool areTriggersLeft = m_PassedTriggers < m_EnemyPassingTriggers.size();
    if (areTriggersLeft && HasRobberPassed(*m_EnemyPassingTriggers[m_PassedTriggers])) {
        const auto passedTrigger = static_cast<int>(m_PassedTriggers);
        Send("ShowETAText", To::All, passedTrigger);    // calls `AnnouncePolice` on all machines
        ++m_PassedTriggers;                             // `SpawnPolice` and `Waves` need the new number
        SpawnPolice();
        CreateAmmoSupplyBox(Waves[m_PassedTriggers].AmmoBoxes);    // this many for each player
    }
    if (HasRobberPassed(*m_EnemyExitTrigger))
        Send("MissionFail", To::All, MissionFailureType::EnemiesEscaped);
}

/// Spawns the policemen between the last trigger that a robber has passed and the next one.
void Pursuit::SpawnPolice()
{
    const float lastTriggerX = m_PassedTriggers > 0 ? m_EnemyPassingTriggers[m_PassedTriggers - 1]->Position().x : 0;
    const bool areTriggersLeft = m_PassedTriggers < m_EnemyPassingTriggers.size();
    const auto& nextTrigger = areTriggersLeft ? m_EnemyPassingTriggers[m_PassedTriggers] : m_EnemyExitTrigger;
    const float nextTriggerX = nextTrigger->Position().x;
    for (const auto& spawnPoint : m_AllySpawnPoints) {
        const Vec2 position = spawnPoint->Position();
        if (position.x >= lastTriggerX && position.x < nextTriggerX)
            SpawnPoliceman(position, Waves[m_PassedTriggers]);
    }
}
}
