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

// The AI soldiers who help the players, the helicopter that brings reinforcements and supplies, and the air support.

namespace Korvane {
namespace {
struct MemberDesign {
    Equipment Weapon, WeaponGadget, Hat;
    float PositionOffset;    // where the soldier walks: units to the right of the master's player; negative: to the left
    float AttackDistance;    // units
};
/// One design for each `RescueMission::Member`.
constexpr MemberDesign MemberDesigns[] = {
    {Equipment::Weapon_MK18, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, 3, 10},
    {Equipment::Weapon_MK18, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, -1, 12},
    {Equipment::Weapon_M249, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, 5, 9},
    {Equipment::Weapon_M24, Equipment::WeaponGadget_TelescopicScope, Equipment::Hat_HeadsetCap, -4, 16},
    {Equipment::Weapon_M249, Equipment::WeaponGadget_DotSight, Equipment::Hat_MilitaryHelmet, -5, 12},
    {Equipment::Weapon_Beretta92, Equipment::None, Equipment::Hat_HelicopterPilotHelmet, -3, 10},
};

constexpr Vec2 LandingOffset{-2, 0}, AirSupportOffset{-20, 9};    // from the master's player
constexpr float HelicopterLandingSeconds = 2.1f, NoticeSeconds = 5;
// Ammo boxes that each player gets from a helicopter.
constexpr int UsualAmmoBoxes = 9, FinalAssaultAmmoBoxes = 4;
constexpr int ExtraBoxesOnHighestDifficulty = 1;
constexpr int MaxAmmoBoxes = UsualAmmoBoxes + ExtraBoxesOnHighestDifficulty;

constexpr float MaxSupplyOffset = 1;    // units between a box and the helicopter
}

/// Returns the basic value for the health and the armor of a member.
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

/// Spawns an AI soldier who follows the master's player. The pilot stays where he is until the final assault.
void RescueMission::SpawnMember(Member member, Vec2 position)
{
    const auto& design = MemberDesigns[member];
    const bool isPilot = member == Pilot;
    auto unit = Units::Follower(position, Scaled::TeamToughness(GetToughness(member)), Scaled::AttackDistance(design.AttackDistance),
                                design.PositionOffset);
    unit.Weapon = design.Weapon;
    if (design.WeaponGadget != Equipment::None)
        unit.Attachments = {design.WeaponGadget};
    unit.SetGear(design.Hat, isPilot ? Equipment::None : Equipment::Back_MilitaryBackpack);
    if (isPilot) {
        unit.UnitName = "AllyVIPFollowing";    // the name of a pool
        unit.Armor = 0;                        // the other members have as much armor as health
        if (!m_FinalAssault)
            unit.FollowTarget = nullptr;
    }
    auto& ally = Units::SpawnFollower(unit);
    m_Squad[member] = ally;
    WhenDead(ally, *this, [this, member] {
        m_Squad[member] = nullptr;
        if (member == Pilot && !m_Escaped)
            Send("MissionFail", To::All, MissionFailureType::PilotDead);
    });
}

void RescueMission::SpawnCloseAirSupport()
{
    NetworkObjects::Create("A10", PlayerController::Instance()->Object().Position() + AirSupportOffset);
}

int RescueMission::SecondsForThisDifficulty(const int (&seconds)[7])
{
    constexpr const char* errorPrefix = "Invalid Difficulty:";    // the text of this error must not change: no blank at the end
    return ByDifficulty(seconds, errorPrefix);
}

/// Sends reinforcements for the squad after each countdown. The countdown that runs when the extraction aircraft lands is the last one.
Routine RescueMission::CoStartReinforcementTimer()
{
    const auto& texts = LanguageManager::Data().game;
    m_ReinforcementTime = SecondsForThisDifficulty(m_Design.ReinforcementTimes);
    while (!m_EscapeAvailable) {
        // The beginning of the final assault sets `m_CurrentReinforcementTimer` to a new value during the countdown.
        for (m_CurrentReinforcementTimer = m_ReinforcementTime; m_CurrentReinforcementTimer > 0; --m_CurrentReinforcementTimer) {
            const int secondsLeft = m_CurrentReinforcementTimer;
            m_ReinforcementTimerText->SetText(FormatText("{0}: {1}{2}", texts.reinforcement, secondsLeft, texts.secondsShort));
            co_await Seconds(1);
        }
        DisplayNotices::Instance().ShowAnnouncement(texts.incomingReinforcement, NoticeSeconds);
        if (IsMaster()) {
            SpawnCloseAirSupport();
            Send("SpawnReinforcementHelo", To::All, PlayerController::Instance()->Object().Position() + LandingOffset);
        }
    }
    m_ReinforcementTimerText->SetText("");
}

void RescueMission::SpawnReinforcementHelo(Vec2 position) { Start(CoSpawnReinforcementHelo(position)); }

/// Shows a helicopter that lands at `position`. The master then spawns the reinforcements and the supplies there.
Routine RescueMission::CoSpawnReinforcementHelo(Vec2 position)
{
    co_await Aircraft::CoLand(m_ReinforcementHelo, position, HelicopterLandingSeconds);
    if (IsMaster()) {
        SpawnReinforcementUnits(position);
        const int ammoBoxes = m_FinalAssault ? FinalAssaultAmmoBoxes : UsualAmmoBoxes;
        const bool isHighestDifficulty = GlobalData::Difficulty == Difficulty::HellsHighway;
        const int extraBoxes = isHighestDifficulty ? ExtraBoxesOnHighestDifficulty : 0;
        Send("CreateSupplies", To::All, position, ammoBoxes + extraBoxes);    // each machine creates them for its own player
    }
    co_await Aircraft::CoLeave(m_ReinforcementHelo);
}

/// Replaces the dead members of the squad. The rear machine gunner only comes in the final assault.
void RescueMission::SpawnReinforcementUnits(Vec2 position)
{
    for (const auto member : {FrontRifleman, RearRifleman, FrontMachineGunner, Sniper, RearMachineGunner}) {
        const bool isAvailable = member != RearMachineGunner || m_FinalAssault;
        if (isAvailable && !m_Squad[member])
            SpawnMember(member, position);
    }
}

/// Drops boxes with ammo, armor and a medkit for the local player.
void RescueMission::CreateSupplies(Vec2 position, int ammoBoxCount)
{
    const int boxCount = std::min(ammoBoxCount, MaxAmmoBoxes);    // the number comes from another machine and may be too high
    constexpr int DropChance = 100;                               // percent
    const auto dropBoxWith = [position](const char* item) {
        auto& box = CreateSupplyBox(position, MaxSupplyOffset);
        box.m_ItemDropInfoList = {{item, DropChance}};
    };
    for (int i = 0; i < boxCount; ++i)
        dropBoxWith("AmmoBox");
    dropBoxWith("FullArmor");
    dropBoxWith("FullMedikit");
}
}
