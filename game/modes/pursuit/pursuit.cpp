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

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::Pursuit);

constexpr float NewsSeconds = 8;
constexpr Color FugitiveTint = Color::Hex(0x919191);

/// From `Easy` to `HellsHighway`.
struct FugitiveDesign {
    float Toughness;    // health and armour, for each player in the room
    float AttackDistanceFactor, MoveSpeed;
};
constexpr FugitiveDesign Designs[] = {{1250, 1, 0.3375f},     {2500, 1.15f, 0.35f}, {5000, 1.3f, 0.3625f}, {12500, 1.45f, 0.375f},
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
    int AmmoBoxes;
    float Toughness;
    std::vector<Equipment> Weapons;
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

void ShowNews(std::string Texts::* news) { DisplayNotices::Instance().ShowETAText(LanguageManager::Data().Pursuit.*news, NewsSeconds); }
}

void Pursuit::OnAwake() { Receive("ShowETAText", &Pursuit::ShowETAText, From::Master); }

void Pursuit::OnGameStart()
{
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::Pursuit, static_cast<int>(std::size(Robbers)));
    ShowNews(Waves[0].News);
    Start(CoShowForemost());
    if (!IsMaster())
        return;
    for (size_t i = 0; i < std::size(Robbers); ++i)
        SpawnFugitive(i);
    SpawnPolice();
}

/// When the robbers pass a line: 0 is the first one.
void Pursuit::ShowETAText(int line)
{
    if (line >= 0 && line < std::ssize(Waves) - 1)
        ShowNews(Waves[line + 1].News);
    else
        Log::Error("Invalid ShowETAText Type: " + std::to_string(line));
}

// The robbers.

Routine Pursuit::CoShowForemost()
{
    const Seconds pause(0.5f);
    while (true) {
        const auto robbers = InGameUnitManager::FindLiving(UnitTeam::Enemy);
        const auto foremost = std::ranges::max_element(robbers, {}, [](const auto& robber) { return robber->Object().Position().x; });
        if (foremost != robbers.end())
            m_TargetDisplay->Follow(**foremost, LanguageManager::Data().game.Target);
        co_await pause;
    }
}

void Pursuit::SpawnFugitive(size_t index)
{
    const auto& design = ByDifficulty(Designs);
    const auto& robber = Robbers[index];
    auto unit = Units::Usual(UnitTeam::Enemy, m_EnemySpawnPoints.at(index)->Position());
    unit.UnitName = "EnemyFugitive";
    unit.Health = unit.Armor = design.Toughness * static_cast<float>(Players());
    unit.AttackDistance = GameSettings::AIAttackDistance * design.AttackDistanceFactor;
    unit.MoveSpeed = design.MoveSpeed;
    unit.StumbleResistance = 25;
    unit.UnitColor = FugitiveTint;
    unit.Weapon = robber.Weapon;
    unit.Gadgets = GadgetChoice::None;
    unit.BringsGifts = unit.WearsSantaHat = false;
    unit.Wear(robber.Hat, Equipment::None, Equipment::Chest_MoneyBag);
    auto& fugitive = *Units::SpawnSoldier(unit).As<HumanoidFugitiveCharacterController>();
    fugitive.CurrentWeapon()->m_ReloadTime /= 2;
    fugitive.m_StunResistanceRatio = 0.1f;
    fugitive.m_Destination = m_EnemyDestination;
    WhenDead(fugitive, *this, [this] { HandleFugitiveDead(); });
}

void Pursuit::HandleFugitiveDead()
{
    Reward(PlainKill);
    const int left = static_cast<int>(std::size(Robbers)) - Kills();
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::Pursuit, left);
    if (left == 0)
        GameClear();
}

void Pursuit::OnUpdate()
{
    if (!IsMaster() || IsGameOver())
        return;
    const auto havePassed = [](const SceneObject& line) {
        return std::ranges::any_of(InGameUnitManager::Instance().SpawnedEnemies(), [&](const auto& enemy) {
            return enemy->Health().Alive() && enemy->Object().Position().x >= line.Position().x;
        });
    };
    if (m_PassedTriggers < m_EnemyPassingTriggers.size() && havePassed(*m_EnemyPassingTriggers[m_PassedTriggers])) {
        Send("ShowETAText", To::All, static_cast<int>(m_PassedTriggers));
        ++m_PassedTriggers;
        SpawnPolice();
        CreateAmmoSupplyBox(Waves[m_PassedTriggers].AmmoBoxes);
    }
    if (havePassed(*m_EnemyExitTrigger))
        Send("MissionFail", To::All, MissionFailureType::EnemiesEscaped);
}

// The police.

void Pursuit::SpawnPolice()
{
    const auto lineAt = [this](size_t index) {
        return index < m_EnemyPassingTriggers.size() ? m_EnemyPassingTriggers[index]->Position().x : m_EnemyExitTrigger->Position().x;
    };
    const float from = m_PassedTriggers == 0 ? 0 : lineAt(m_PassedTriggers - 1), to = lineAt(m_PassedTriggers);
    const auto& wave = Waves[m_PassedTriggers];
    for (const auto& post : m_AllySpawnPoints) {
        const Vec2 place = post->Position();
        if (place.x < from || place.x >= to)
            continue;
        auto officer = Units::Gunner(UnitTeam::Ally, place, Scaled::Toughness(wave.Toughness),
                                     Scaled::AttackDistance(GameSettings::AIATAttackDistance));
        officer.Weapon = Random::Pick(wave.Weapons);
        officer.Gadgets = GadgetChoice::None;
        officer.WearsSantaHat = false;
        officer.Wear(Equipment::Hat_PoliceCap, Equipment::None, Equipment::Chest_Radio);
        Units::SpawnGunner(officer);
    }
}
}
