#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/siege/siege_mission.h"
#include "game/player/player_controller.h"

// The three soldiers who follow the master's player, and the policemen in the street. Dead soldiers respawn after some time.

namespace Korvane {
namespace {
struct AllyRole {
    std::string GameTexts::* Name;
    Equipment Weapon;
    std::vector<Equipment> WeaponGadgets;
    float PositionOffset;    // where the soldier walks: units to the right of the master's player; negative: to the left
    float AttackDistance;    // units
    Vec2 ArrivalOffset;      // from the master's player, right after all have gone through a door
};
/// One role for each `SiegeAllyType`.
const AllyRole AllyRoles[] = {
    {&GameTexts::Breacher, Equipment::Weapon_MCS, {Equipment::WeaponGadget_DotSight}, 6, 10, {-1, 0}},
    {&GameTexts::Pointman,
     Equipment::Weapon_UMP45,
     {Equipment::WeaponGadget_DotSight, Equipment::WeaponGadget_VerticalGrip, Equipment::WeaponGadget_Silencer},
     3,
     12,
     {-1, 0}},
    {&GameTexts::Rifleman,
     Equipment::Weapon_HK416,
     {Equipment::WeaponGadget_DotSight, Equipment::WeaponGadget_VerticalGrip, Equipment::WeaponGadget_Silencer},
     -2,
     18,
     {1, 0}},
};

constexpr int RespawnTimes[] = {20, 30, 40, 50, 60, 70, 120};    // seconds; one value for each difficulty, from `Easy` to `HellsHighway`
constexpr int DefaultRespawnTime = 30;                           // seconds, for the difficulty `None`
constexpr float PolicemanAttackDistance = 15;                    // units
}

void SiegeMission::SpawnPolicemen()
{
    for (const auto& spawnPoint : m_AllyStationarySpawns) {
        const float healthAndArmor = Scaled::TeamToughness(m_Design.PolicemanToughness);
        auto unit = Units::Gunner(UnitTeam::Ally, spawnPoint->Position(), healthAndArmor, PolicemanAttackDistance);
        unit.Weapon = Equipment::Weapon_Glock17;
        unit.RandomAttachments = AttachmentChoice::None;
        unit.SetGear(Equipment::Hat_PoliceCap, Equipment::None);
        Units::SpawnGunner(unit);
    }
}

void SiegeMission::SpawnSquad(Vec2 position)
{
    for (size_t i = 0; i < std::size(AllyRoles); ++i)
        SpawnAlly(static_cast<SiegeAllyType>(i), position + AllyRoles[i].ArrivalOffset);
}

/// Spawns one of the soldiers who follow the master's player. When the soldier dies, all machines begin to count down the respawn time.
void SiegeMission::SpawnAlly(SiegeAllyType type, Vec2 position)
{
    const auto index = static_cast<size_t>(type);
    const auto& role = AllyRoles[index];
    const auto& toughness = m_Design.Allies[index];
    auto unit =
        Units::Follower(position, Scaled::TeamToughness(toughness.HP), Scaled::AttackDistance(role.AttackDistance), role.PositionOffset);
    unit.Armor = Scaled::TeamToughness(toughness.AP);
    unit.Weapon = role.Weapon;
    unit.Attachments = role.WeaponGadgets;
    unit.SetGear(Equipment::Hat_SWATHelmet, Equipment::Back_MilitaryBackpack);
    auto& ally = Units::SpawnFollower(unit);
    m_Allies[index].Soldier = ally;
    WhenDead(ally, *this, [this, index] {
        m_Allies[index].Soldier = nullptr;
        Send("SetAllyRespawnTime", To::All, static_cast<uint8_t>(index));
    });
}

void SiegeMission::TeleportSquadToPlayer()
{
    const Vec2 playerPosition = PlayerController::Instance()->Object().Position();
    for (size_t i = 0; i < m_Allies.size(); ++i) {
        if (m_Allies[i].Soldier)
            m_Allies[i].Soldier->Teleport(playerPosition + AllyRoles[i].ArrivalOffset);
    }
}

void SiegeMission::SetAllyRespawnTime(uint8_t type)
{
    if (type >= m_Allies.size())
        throw Error("Invalid Siege Ally Type: " + std::to_string(type));
    m_Allies[type].RespawnTime = ByDifficultyOr(DefaultRespawnTime, RespawnTimes);
}

/// Counts down the respawn times of the allies once a second, and shows those of the dead ones. Only the master respawns them.
Routine SiegeMission::CoHandleAllyRespawn()
{
    while (!IsCleared()) {
        for (auto& ally : m_Allies)
            --ally.RespawnTime;    // doesn't matter for living allies: their death sets it anew
        const bool isInBuilding = m_CurrentFloor != nullptr;
        if (IsMaster() && isInBuilding)
            RespawnAllies();
        UpdateReinforcementsTimeText();
        co_await Seconds(1);
    }
}

/// Respawns the dead allies whose respawn time is over, on the current floor.
void SiegeMission::RespawnAllies()
{
    for (size_t i = 0; i < m_Allies.size(); ++i) {
        const bool isDead = !m_Allies[i].Soldier;
        const bool isTimeOver = m_Allies[i].RespawnTime <= 0;
        if (isDead && isTimeOver)
            SpawnAlly(static_cast<SiegeAllyType>(i), m_CurrentFloor->EntryPoint->Position());
    }
}

/// Lists the dead allies with the seconds until they respawn. Hides the list if it is empty.
void SiegeMission::UpdateReinforcementsTimeText()
{
    const auto& texts = LanguageManager::Data().game;
    std::string lines;
    for (size_t i = 0; i < m_Allies.size(); ++i) {
        const auto& ally = m_Allies[i];
        const std::string& name = texts.*(AllyRoles[i].Name);
        const std::string lineBreak = lines.empty() ? "" : "\n";
        if (!ally.Soldier && ally.RespawnTime > 0)
            lines += FormatText("{0}- {1}: {2}{3}", lineBreak, name, ally.RespawnTime, texts.secondsShort);
    }
    auto& heading = *m_ReinforcementsText;
    auto& list = *m_ReinforcementsTimeText;
    heading.Object().SetActive(!lines.empty());
    list.Object().SetActive(!lines.empty());
    list.SetText(lines);
}
}
