#include "game/player/escorting_allies.h"

#include "game/ai/humanoid_following_character_controller.h"
#include "game/battle/display_chat.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/player_perk.h"
#include "game/kinds/items.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float SideOffset = 2.5f;    // units
constexpr float AttackDistance = 15, PredelayTime = 0.1f;
constexpr float RespawnTime = 15;     // seconds
constexpr float FastestPlayer = 2;    // several times what all bonuses make of him
constexpr float BaseHealth = 100;
constexpr int HelmetLevel = 30, BackpackLevel = 50;

constexpr int AttachmentLevels[] = {10, 30, 40, 50};
struct AllyKind {
    Equipment Type, Weapon;
    Equipment Attachments[std::size(AttachmentLevels)];    // each from its level on
};
using enum Equipment;
constexpr AllyKind AllyKinds[] = {
    {Ally_Rifleman, Weapon_M4A1, {WeaponGadget_Muzzlebrake, WeaponGadget_Magpull, WeaponGadget_VerticalGrip, WeaponGadget_LaserSightIR}},
    {Ally_Shotgunner, Weapon_M870, {WeaponGadget_Muzzlebrake, WeaponGadget_ShellCarrier, WeaponGadget_LaserSightIR}},
    {Ally_Marksman, Weapon_SL8, {WeaponGadget_Muzzlebrake, WeaponGadget_Magpull, WeaponGadget_BipodDMR, WeaponGadget_LaserSightIR}},
    {Ally_Sniper, Weapon_AWM, {WeaponGadget_Muzzlebrake, WeaponGadget_BipodSniperRifle, None, WeaponGadget_LaserSightIR}},
    {Ally_Grenadier, Weapon_MK13, {WeaponGadget_HologramSight}},
    {Ally_CombatGrenadier, Weapon_3GL, {WeaponGadget_HologramSight}},
    {Ally_LightAntiTank, Weapon_M72, {}},
    {Ally_AntiTank, Weapon_MK153, {}},
    {Ally_MachineGunner,
     Weapon_M249,
     {WeaponGadget_Muzzlebrake, WeaponGadget_BipodLMG, WeaponGadget_VerticalGrip, WeaponGadget_LaserSightIR}},
    {Ally_EliteGrenadier, Weapon_M32, {WeaponGadget_HologramSight}},
    {Ally_CombatShotgunner, Weapon_BenelliM4, {WeaponGadget_Muzzlebrake, WeaponGadget_ShellCarrier, WeaponGadget_LaserSightIR}},
    {Ally_AntiMaterielSniper, Weapon_M95, {WeaponGadget_Muzzlebrake, WeaponGadget_BipodSniperRifle, None, WeaponGadget_LaserSightIR}},
    {Ally_HeavyAntiTank, Weapon_MBTLAW, {}},
};
constexpr AllyKind AnyOther{None, Weapon_M4A1, {}};
constexpr AllyKind Privileged{
    None, Weapon_AA12, {WeaponGadget_HologramSight, WeaponGadget_TightChoke, WeaponGadget_LaserSightIR, WeaponGadget_ShellCarrier}};

struct EscortData {
    const AllyKind& Kind;
    int Level;    // of what he has mounted
    float Health, PositionOffset;
    Equipment Hat, Back;
};

/// None if a host has named somebody else as such.
HumanoidFollowingCharacterController* AsEscort(BaseCharacterController* unit)
{
    return unit ? unit->As<HumanoidFollowingCharacterController>() : nullptr;
}

/// Their shots would raise the alarm.
bool MustHoldFire()
{
    const auto mode = GameModeBase::Instance();
    const auto mission = mode ? mode->As<StealthModeBase>() : nullptr;
    return mission && mission->m_StealthStatus == StealthStatus::Stealth;
}

/// Makes him; his weapon is still as it was built.
HumanoidFollowingCharacterController& SpawnEscort(PlayerController& player, const EscortData& data, float moveSpeed)
{
    auto unit = Units::Follower(player.Object().Position(), data.Health, AttackDistance, data.PositionOffset);
    unit.UnitName = "AllyEscorting";
    unit.PredelayTimeToAttack = PredelayTime;
    unit.MoveSpeed = std::clamp(moveSpeed, 0.0f, FastestPlayer);
    const PerkData officer{.perkType = PerkType::FieldOfficer, .level = data.Level};
    unit.StumbleResistance = static_cast<int>(std::lround(PerkChange(officer, PerkStat::AllyBalance) * 100));
    unit.FollowTarget = player;
    unit.Weapon = data.Kind.Weapon;
    unit.Wear(data.Hat, data.Back);
    for (size_t i = 0; i < std::size(AttachmentLevels); ++i) {
        if (data.Kind.Attachments[i] != None && data.Level >= AttachmentLevels[i])
            unit.Attachments.push_back(data.Kind.Attachments[i]);
    }
    auto& ally = Units::SpawnFollower(unit);
    ally.m_CanSprint = true;
    ally.m_AdjustWeaponHandlingByDifficulty = false;
    ally.m_AllowAIAttackPenetration = true;
    return ally;
}
}

EscortingAllies::EscortingAllies()
    : SupportUnits(PerkType::FieldOfficer, {{{"SyncSpawnedEscortingAlly", "HandleEscortingAllyDeadToOwner"},
                                             {"SyncSpawnedPrivilegeEscortingAlly", "HandlePrivilegeEscortingAllyDeadToOwner"}}}),
      m_EscortingAllyPosition(SideOffset)
{
}

void EscortingAllies::OnCreate()
{
    SupportUnits::OnCreate();
    ReceiveOnMaster("SpawnEscortingAlly", &EscortingAllies::SpawnEscortingAlly, From::Owner);
    ReceiveOnMaster("SpawnPrivilegeEscortingAlly", &EscortingAllies::SpawnPrivilegeEscortingAlly, From::Owner);
    ReceiveOnMaster("SwitchAllyPosition", &EscortingAllies::SwitchAllyPosition, From::Owner);
    ReceiveOnMaster("TeleportAllies", &EscortingAllies::TeleportAllies, From::Owner);
    Get<PlayerController>()->OnTeleport().Add(this, &EscortingAllies::HandleTeleport);
}

void EscortingAllies::OnFrame()
{
    if (IsMaster())
        LeadAllies();
    if (Get<PlayerController>()->m_Kit.Has(PerkType::FieldOfficer) && InGameManager::HasBegun())
        AskForAllies();
}

// On his own machine.

/// They come as soon as he stands in the battle, each time.
void EscortingAllies::AskForAllies()
{
    const auto& player = *Get<PlayerController>();
    if (player.Health().Dead()) {
        m_IsAskedFor = {};
        for (auto& wait : m_CoRespawn)
            wait.Stop();
        return;
    }
    constexpr const char* Requests[] = {"SpawnEscortingAlly", "SpawnPrivilegeEscortingAlly"};
    for (size_t place = 0; place < (player.m_Kit.HasPrivilege(PerkType::FieldOfficer) ? MostUnits : 1); ++place) {
        if (!std::exchange(m_IsAskedFor[place], true))
            Send(Requests[place], To::Master, player.m_MoveSpeed);
    }
}

void EscortingAllies::OnUnitDead(size_t place)
{
    if (Get<PlayerController>()->Health().Alive())
        m_CoRespawn[place] = Start(CoRespawn(place));
}

Routine EscortingAllies::CoRespawn(size_t place)
{
    co_await Seconds(RespawnTime * (1 + PlayerKit::Own().Of(PerkStat::AllyWait)));
    m_IsAskedFor[place] = false;
    InGameUIManager::Instance().Chat().DisplayQuickMessage("", Multiplayer::Chat::QuickMessageType::AllyRespawn);
}

/// They change sides.
void EscortingAllies::Use(const PlayerKit&)
{
    m_EscortingAllyPosition = -m_EscortingAllyPosition;
    Send("SwitchAllyPosition", To::Master, m_EscortingAllyPosition);
}

void EscortingAllies::HandleTeleport(Vec2 position) { Send("TeleportAllies", To::Master, position); }

// On the master.

/// They fall with their player, and shoot only where that raises no alarm.
void EscortingAllies::LeadAllies()
{
    if (Get<PlayerController>()->Health().Dead())
        KillAll();
    for (size_t place = 0; place < MostUnits; ++place) {
        if (auto* ally = AsEscort(Unit(place)))
            ally->m_TrackTarget = !MustHoldFire();
    }
}

void EscortingAllies::SpawnEscortingAlly(float playerMoveSpeed)
{
    if (!TryStartSpawn(0))
        return;
    if (Unit(0))
        throw Error("One ally too many");
    const auto perk = PlayerPerk::Of(OwnerNumber());
    const auto* chosen = std::ranges::find(AllyKinds, perk.DedicatedEquipment, &AllyKind::Type);
    const float health = BaseHealth + PerkChange(perk, PerkStat::AllyHealth);
    const EscortData data{chosen == std::end(AllyKinds) ? AnyOther : *chosen,
                          perk.level,
                          health,
                          m_EscortingAllyPosition,
                          perk.level >= HelmetLevel ? Hat_TacticalHelmet : None,
                          perk.level >= BackpackLevel ? Back_TacticalBackpack : None};
    auto& ally = SpawnEscort(*Get<PlayerController>(), data, playerMoveSpeed);

    auto& weapon = *ally.CurrentWeapon();
    weapon.m_Damage *= (1 + PerkChange(perk, PerkStat::AllyDamage)) * (1 + TierChange(perk.tier, PerkStat::Damage));
    weapon.m_ReloadTime *= (1 + PerkChange(perk, PerkStat::AllyReloadTime)) * (1 + TierChange(perk.tier, PerkStat::ReloadTime));
    weapon.m_PenetrationCount += static_cast<int>(PerkChange(perk, PerkStat::AllyPenetration));
    SetUnit(0, ally);
}

void EscortingAllies::SpawnPrivilegeEscortingAlly(float playerMoveSpeed)
{
    if (!TryStartSpawn(1))
        return;
    if (Unit(1))
        throw Error("One ally too many");
    const auto privilege = [](PerkStat stat) { return PrivilegeChange(PerkType::FieldOfficer, stat); };
    const float health = BaseHealth + privilege(PerkStat::AllyHealth);
    const EscortData data{Privileged, MaxPerkLevel, health, -m_EscortingAllyPosition, Hat_TacticalHelmet, Back_HeavyFireTeamBackpack};
    auto& ally = SpawnEscort(*Get<PlayerController>(), data, playerMoveSpeed);

    auto& weapon = *ally.CurrentWeapon();
    weapon.m_Damage *= 1 + privilege(PerkStat::AllyDamage);
    weapon.m_ReloadTime *= 1 + privilege(PerkStat::AllyReloadTime);
    weapon.m_PenetrationCount += static_cast<int>(privilege(PerkStat::AllyPenetration));
    SetUnit(1, ally);
}

/// Only the master's word moves them for everybody.
void EscortingAllies::TeleportAllies(Vec2 position)
{
    for (size_t place = 0; place < MostUnits; ++place) {
        if (auto* ally = AsEscort(Unit(place)))
            ally->Teleport(position);
    }
}

/// Who comes back later takes his side, too.
void EscortingAllies::SwitchAllyPosition(float positionOffset)
{
    m_EscortingAllyPosition = std::copysign(SideOffset, positionOffset);
    for (size_t place = 0; place < MostUnits; ++place) {
        if (auto* ally = AsEscort(Unit(place)))
            ally->m_PositionOffset = place == 0 ? m_EscortingAllyPosition : -m_EscortingAllyPosition;
    }
}
}
