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

// Three who come along, and return some time after they have fallen.

namespace Korvane {
namespace {
struct Post {
    std::string GameTexts::* Name;
    Equipment Weapon;
    std::vector<Equipment> Gadgets;
    float PositionOffset, AttackDistance;    // units
    Vec2 Door;                               // beside the master's player, when they go in
};
const Post Posts[] = {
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

constexpr int RespawnTimes[] = {20, 30, 40, 50, 60, 70, 120};    // seconds, from `Easy` to `HellsHighway`
constexpr int UsualRespawnTime = 30;
constexpr float PolicemanReach = 15;    // units
}

void SiegeMission::SpawnPolicemen()
{
    for (const auto& post : m_AllyStationarySpawns) {
        auto unit = Units::Gunner(UnitTeam::Ally, post->Position(), Scaled::Toughness(m_Design.PolicemanToughness), PolicemanReach);
        unit.Weapon = Equipment::Weapon_Glock17;
        unit.Gadgets = GadgetChoice::None;
        unit.Wear(Equipment::Hat_PoliceCap, Equipment::None);
        Units::SpawnGunner(unit);
    }
}

void SiegeMission::SpawnSquad(Vec2 place)
{
    for (size_t i = 0; i < std::size(Posts); ++i)
        SpawnAlly(static_cast<SiegeAllyType>(i), place + Posts[i].Door);
}

void SiegeMission::SpawnAlly(SiegeAllyType type, Vec2 position)
{
    const auto index = static_cast<size_t>(type);
    const auto& post = Posts[index];
    auto unit = Units::Follower(position, Scaled::Toughness(m_Design.Allies[index].HP), Scaled::AttackDistance(post.AttackDistance),
                                post.PositionOffset);
    unit.Armor = Scaled::Toughness(m_Design.Allies[index].AP);
    unit.Weapon = post.Weapon;
    unit.Attachments = post.Gadgets;
    unit.Wear(Equipment::Hat_SWATHelmet, Equipment::Back_MilitaryBackpack);
    auto& ally = Units::SpawnFollower(unit);
    m_Allies[index].Soldier = ally;
    WhenDead(ally, *this, [this, index] {
        m_Allies[index].Soldier = nullptr;
        Send("SetAllyRespawnTime", To::All, static_cast<uint8_t>(index));
    });
}

/// To the master's player, who has just gone through a door.
void SiegeMission::MoveSquad()
{
    const Vec2 place = PlayerController::Instance()->Object().Position();
    for (size_t i = 0; i < m_Allies.size(); ++i) {
        if (m_Allies[i].Soldier)
            m_Allies[i].Soldier->Teleport(place + Posts[i].Door);
    }
}

void SiegeMission::SetAllyRespawnTime(uint8_t type)
{
    if (type >= m_Allies.size())
        throw Error("Invalid Siege Ally Type: " + std::to_string(type));
    m_Allies[type].RespawnTime = ByDifficultyOr(UsualRespawnTime, RespawnTimes);
}

/// Everybody counts for himself; only the master's count brings somebody back, as soon as there is a floor to come to.
Routine SiegeMission::CoHandleAllyRespawn()
{
    while (!Clear()) {
        for (auto& ally : m_Allies)
            --ally.RespawnTime;
        for (size_t i = 0; i < m_Allies.size(); ++i) {
            if (IsMaster() && m_CurrentFloor && !m_Allies[i].Soldier && m_Allies[i].RespawnTime < 1)
                SpawnAlly(static_cast<SiegeAllyType>(i), m_CurrentFloor->EntryPoint->Position());
        }
        UpdateReinforcementsTimeText();
        co_await Seconds(1);
    }
}

void SiegeMission::UpdateReinforcementsTimeText()
{
    const auto& texts = LanguageManager::Data().game;
    std::string lines;
    for (size_t i = 0; i < m_Allies.size(); ++i) {
        const auto& ally = m_Allies[i];
        if (!ally.Soldier && ally.RespawnTime > 0)
            lines += FormatText("{0}- {1}: {2}{3}", lines.empty() ? "" : "\n", texts.*Posts[i].Name, ally.RespawnTime, texts.secondsShort);
    }
    for (const auto& text : {m_ReinforcementsText, m_ReinforcementsTimeText})
        text->Object().SetActive(!lines.empty());
    m_ReinforcementsTimeText->SetText(lines);
}
}
