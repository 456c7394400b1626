#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "engine/room/network_objects.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/items/item_box.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/rescue/rescue_mission.h"
#include "game/player/player_controller.h"
#include "game/scenery/aircraft.h"

// The friends of the players, and the helicopter that replaces them.

namespace Korvane {
namespace {
struct Post {
    Equipment Weapon, Gadget, Hat;
    float PositionOffset, AttackDistance;    // units
};
constexpr Post Posts[] = {
    {Equipment::Weapon_MK18, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, 3, 10},
    {Equipment::Weapon_MK18, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, -1, 12},
    {Equipment::Weapon_M249, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, 5, 9},
    {Equipment::Weapon_M24, Equipment::WeaponGadget_TelescopicScope, Equipment::Hat_HeadsetCap, -4, 16},
    {Equipment::Weapon_M249, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, -5, 12},
    {Equipment::Weapon_Beretta92, Equipment::None, Equipment::Hat_HelicopterPilotHelmet, -3, 10},
};

constexpr Vec2 LandingOffset{-2, 0}, PlaneFrom{-20, 9};    // from the master's player
constexpr float HelicopterLandingSeconds = 2.1f, NoticeSeconds = 5;
constexpr int AmmoBoxes = 9, FinalAssaultAmmoBoxes = 4, HellsHighwayBoxes = 1;
constexpr float SupplySpread = 1;    // units
}

float RescueMission::GetToughness(Member member) const
{
    switch (member) {
    case FrontMachineGunner:
    case RearMachineGunner: return m_Design.MachineGunnerToughness;
    case Sniper: return m_Design.SniperToughness;
    case Pilot: return m_Design.PilotHealth;
    default: return m_Design.RiflemanToughness;
    }
}

/// The pilot waits until he is found.
void RescueMission::SpawnMember(Member member, Vec2 position)
{
    const auto& post = Posts[member];
    const bool isPilot = member == Pilot;
    auto unit = Units::Follower(position, Scaled::Toughness(GetToughness(member)), Scaled::AttackDistance(post.AttackDistance),
                                post.PositionOffset);
    unit.Weapon = post.Weapon;
    if (post.Gadget != Equipment::None)
        unit.Attachments = {post.Gadget};
    unit.Wear(post.Hat, isPilot ? Equipment::None : Equipment::Back_MilitaryBackpack);
    if (isPilot) {
        unit.UnitName = "AllyVIPFollowing";
        unit.Armor = 0;
        if (!m_FinalAssault)
            unit.FollowTarget = nullptr;
    }
    auto& ally = Units::SpawnFollower(unit);
    m_Squad[member] = ally;
    WhenDead(ally, *this, [this, member] {
        m_Squad[member] = nullptr;
        if (member == Pilot && !m_Escaped)    // he may still burn when he gets aboard
            Send("MissionFail", To::All, MissionFailureType::PilotDead);
    });
}

void RescueMission::SpawnCloseAirSupport() { NetworkObjects::Create("A10", PlayerController::Instance()->Object().Position() + PlaneFrom); }

/// Everybody counts for himself; only the master's count brings somebody.
Routine RescueMission::CoStartReinforcementTimer()
{
    m_ReinforcementTime = m_CurrentReinforcementTimer = ByDifficulty(m_Design.ReinforcementTimes, "Invalid Difficulty:");
    while (!m_EscapeAvailable) {
        for (; m_CurrentReinforcementTimer > 0; --m_CurrentReinforcementTimer) {
            const auto& texts = LanguageManager::Data().game;
            m_ReinforcementTimerText->SetText(
                FormatText("{0}: {1}{2}", texts.reinforcement, m_CurrentReinforcementTimer, texts.secondsShort));
            co_await Seconds(1);
        }
        m_CurrentReinforcementTimer = m_ReinforcementTime;
        DisplayNotices::Instance().ShowETAText(LanguageManager::Data().game.incomingReinforcement, NoticeSeconds);
        if (IsMaster()) {
            SpawnCloseAirSupport();
            Send("SpawnReinforcementHelo", To::All, PlayerController::Instance()->Object().Position() + LandingOffset);
        }
    }
    m_ReinforcementTimerText->SetText("");
}

void RescueMission::SpawnReinforcementHelo(Vec2 position) { Start(CoSpawnReinforcementHelo(position)); }

Routine RescueMission::CoSpawnReinforcementHelo(Vec2 position)
{
    co_await Aircraft::CoLand(m_ReinforcementHelo, position, HelicopterLandingSeconds);
    if (IsMaster()) {
        SpawnReinforcementUnits(position);
        const int extra = GlobalData::Difficulty == Difficulty::HellsHighway ? HellsHighwayBoxes : 0;
        Send("CreateSupplies", To::All, position, (m_FinalAssault ? FinalAssaultAmmoBoxes : AmmoBoxes) + extra);
    }
    co_await Aircraft::CoLeave(m_ReinforcementHelo);
}

void RescueMission::SpawnReinforcementUnits(Vec2 position)
{
    for (const auto member : {FrontRifleman, RearRifleman, FrontMachineGunner, Sniper, RearMachineGunner}) {
        if (!m_Squad[member] && (member != RearMachineGunner || m_FinalAssault))
            SpawnMember(member, position);
    }
}

/// Each player finds a full set.
void RescueMission::CreateSupplies(Vec2 position, int ammoBoxCount)
{
    for (int i = 0; i < std::min(ammoBoxCount, AmmoBoxes + HellsHighwayBoxes); ++i)    // whatever a host says
        CreateSupplyBox(position, SupplySpread).m_ItemDropInfoList = {{"AmmoBox", 100}};
    for (const char* item : {"FullArmor", "FullMedikit"})
        CreateSupplyBox(position, SupplySpread).m_ItemDropInfoList = {{item, 100}};
}
}
