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
#include "game/weapons/weapon_base.h"

#include <algorithm>

namespace Korvane {
using namespace GameSettings;

namespace {
// The slots of the two allies: the player chooses the kind of the first one; the second one is a privilege of the perk.
constexpr size_t FirstAlly = 0, SecondAlly = 1;

constexpr float SideOffset = 2.5f;      // units between the player and an ally
constexpr float AttackDistance = 15;    // units
constexpr float PredelayTime = 0.1f;    // seconds for which an opponent must be in range before the first shot
constexpr float RespawnTime = 15;       // seconds
// Limit for the speed of an ally; 1 is 10 units a second. Allies move at the speed that their player's machine sends, and a manipulated
// machine could send any number. Real players stay far below the limit.
constexpr float MaxMoveSpeed = 2;
constexpr float BaseHealth = 100;
constexpr int HelmetLevel = 30;      // from this perk level on, the ally wears a helmet
constexpr int BackpackLevel = 50;    // from this perk level on, the ally wears a backpack

constexpr int AttachmentLevels[] = {10, 30, 40, 50};    // the perk levels at which the ally's weapon gets one more attachment
struct AllyKind {
    Equipment Type, Weapon;
    Equipment Attachments[std::size(AttachmentLevels)];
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
constexpr AllyKind DefaultKind{None, Weapon_M4A1, {}};
constexpr AllyKind PrivilegeKind{
    None, Weapon_AA12, {WeaponGadget_HologramSight, WeaponGadget_TightChoke, WeaponGadget_LaserSightIR, WeaponGadget_ShellCarrier}};

struct EscortData {
    const AllyKind& Kind;
    int Level;    // the perk level that decides about the attachments and the resistance to stumbling
    float Health;
    float PositionOffset;    // units to the right of the player
    Equipment Hat, Back;
};

/// Returns the unit as an escort, or null if it is something else. Callers get the unit from `Unit`, which finds it by an id from the
/// master. A wrong id may belong to any character.
HumanoidFollowingCharacterController* AsEscort(BaseCharacterController* unit)
{
    return unit ? unit->As<HumanoidFollowingCharacterController>() : nullptr;
}

/// Whether the allies must not shoot, because this would raise the alarm in a stealth mission.
bool MustHoldFire()
{
    const auto mode = GameModeBase::Instance();
    const auto mission = mode ? mode->As<StealthModeBase>() : nullptr;
    return mission && mission->m_StealthStatus == StealthStatus::Stealth;
}

/// Spawns an ally beside the player. The caller must still add the perk's bonuses to the weapon's damage, reload time and penetration.
HumanoidFollowingCharacterController& SpawnEscort(PlayerController& player, const EscortData& data, float moveSpeed)
{
    auto unit = Units::Follower(player.Object().Position(), data.Health, AttackDistance, data.PositionOffset);
    unit.UnitName = "AllyEscorting";
    unit.PredelayTimeToAttack = PredelayTime;
    unit.MoveSpeed = std::clamp(moveSpeed, 0.0f, MaxMoveSpeed);    // the player's machine could send any speed
    const PerkData officer{.perkType = PerkType::FieldOfficer, .level = data.Level};
    const float stumbleResistanceShare = PerkChange(officer, PerkStat::AllyStumbleResistance);
    unit.StumbleResistance = static_cast<int>(std::lround(stumbleResistanceShare * 100));
    unit.FollowTarget = player;
    unit.Weapon = data.Kind.Weapon;
    unit.SetGear(data.Hat, data.Back);
    // At each of the levels in `AttachmentLevels`, the weapon gets one more attachment.
    for (size_t i = 0; i < std::size(AttachmentLevels); ++i) {
        const Equipment attachment = data.Kind.Attachments[i];
        if (attachment != None && data.Level >= AttachmentLevels[i])
            unit.Attachments.push_back(attachment);
    }
    auto& ally = Units::SpawnFollower(unit);
    ally.m_CanSprint = true;
    ally.m_AdjustWeaponHandlingByDifficulty = false;
    ally.m_AllowAIAttackPenetration = true;    // one shot can hit several enemies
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
    // The player's machine sends these requests.
    ReceiveOnMaster("SpawnEscortingAlly", &EscortingAllies::SpawnEscortingAlly, From::Owner);
    ReceiveOnMaster("SpawnPrivilegeEscortingAlly", &EscortingAllies::SpawnPrivilegeEscortingAlly, From::Owner);    // the second ally
    ReceiveOnMaster("SwitchAllyPosition", &EscortingAllies::SwitchAllyPosition, From::Owner);
    ReceiveOnMaster("TeleportAllies", &EscortingAllies::TeleportAllies, From::Owner);
    Get<PlayerController>()->OnTeleport().Add(this, &EscortingAllies::HandleTeleport);
}

void EscortingAllies::OnFrame()
{
    if (IsMaster())
        UpdateAllies();
    if (Get<PlayerController>()->m_Kit.Has(PerkType::FieldOfficer) && InGameManager::HasBegun())
        RequestMissingAllies();
}

// These functions run on the player's machine.

/// Called in each frame. Requests each ally from the master once in each life of the player. After an ally's death, `CoRespawn` resets
/// `m_IsRequested`, so that the ally is requested again.
void EscortingAllies::RequestMissingAllies()
{
    const auto& player = *Get<PlayerController>();
    if (player.Health().Dead()) {
        m_IsRequested = {};    // the allies die with the player, and are requested again in the next life
        for (auto& respawn : m_CoRespawn)
            respawn.Stop();
        return;
    }
    constexpr const char* Requests[] = {"SpawnEscortingAlly", "SpawnPrivilegeEscortingAlly"};
    const size_t allyCount = player.m_Kit.HasPrivilege(PerkType::FieldOfficer) ? 2 : 1;
    for (size_t slot = 0; slot < allyCount; ++slot) {
        if (m_IsRequested[slot])
            continue;
        m_IsRequested[slot] = true;
        Send(Requests[slot], To::Master, player.m_MoveSpeed);
    }
}

void EscortingAllies::OnUnitDead(size_t slot)
{
    if (Get<PlayerController>()->Health().Alive())
        m_CoRespawn[slot] = Start(CoRespawn(slot));
}

Routine EscortingAllies::CoRespawn(size_t slot)
{
    co_await Seconds(RespawnTime * (1 + PlayerKit::OfLocalPlayer().LevelBonus(PerkStat::AllyRespawnTime)));
    m_IsRequested[slot] = false;
    InGameUIManager::Instance().Chat().DisplayQuickMessage(DisplayChat::NoSender, Multiplayer::Chat::QuickMessageType::AllyRespawn);
}

/// Sends each ally to the other side of the player.
void EscortingAllies::Use(const PlayerKit&)
{
    m_EscortingAllyPosition = -m_EscortingAllyPosition;
    Send("SwitchAllyPosition", To::Master, m_EscortingAllyPosition);
}

void EscortingAllies::HandleTeleport(Vec2 position) { Send("TeleportAllies", To::Master, position); }

// These functions run on the master.

/// Kills the allies if the player is dead. Lets living allies shoot only if this doesn't raise the alarm.
void EscortingAllies::UpdateAllies()
{
    if (Get<PlayerController>()->Health().Dead())
        KillAll();
    for (size_t slot = 0; slot < MaxUnits; ++slot) {
        if (auto* ally = AsEscort(Unit(slot)))
            ally->m_TrackTarget = !MustHoldFire();    // an ally who tracks no target doesn't shoot
    }
}

/// Spawns the first ally. Runs on the master when the player's machine requests it.
void EscortingAllies::SpawnEscortingAlly(float playerMoveSpeed)
{
    if (!TryPassSpawnLimit(FirstAlly))    // the player's machine sends requests too often
        return;
    if (Unit(FirstAlly))
        throw Error("The player already has this ally");
    const auto perk = PlayerPerk::Of(OwnerNumber());
    // The player chooses the kind of the ally as a piece of equipment.
    const auto* chosenKind = std::ranges::find(AllyKinds, perk.DedicatedEquipment, &AllyKind::Type);
    const EscortData data{.Kind = chosenKind == std::end(AllyKinds) ? DefaultKind : *chosenKind,
                          .Level = perk.level,
                          .Health = BaseHealth + PerkChange(perk, PerkStat::AllyHealth),
                          .PositionOffset = m_EscortingAllyPosition,
                          .Hat = perk.level >= HelmetLevel ? Hat_TacticalHelmet : None,
                          .Back = perk.level >= BackpackLevel ? Back_TacticalBackpack : None};
    auto& ally = SpawnEscort(*Get<PlayerController>(), data, playerMoveSpeed);

    auto& weapon = *ally.CurrentWeapon();
    weapon.m_Damage *= (1 + PerkChange(perk, PerkStat::AllyDamage)) * (1 + TierChange(perk.tier, PerkStat::Damage));
    weapon.m_ReloadTime *= (1 + PerkChange(perk, PerkStat::AllyReloadTime)) * (1 + TierChange(perk.tier, PerkStat::ReloadTime));
    weapon.m_PenetrationCount += static_cast<int>(PerkChange(perk, PerkStat::AllyPenetration));
    SetUnit(FirstAlly, ally);
}

/// Spawns the second ally. Having one is the privilege of players whose perk has reached its highest level and tier.
void EscortingAllies::SpawnPrivilegeEscortingAlly(float playerMoveSpeed)
{
    if (!TryPassSpawnLimit(SecondAlly))    // the player's machine sends requests too often
        return;
    if (Unit(SecondAlly))
        throw Error("The player already has this ally");
    const auto privilegeChange = [](PerkStat stat) { return PrivilegeChange(PerkType::FieldOfficer, stat); };
    const EscortData data{.Kind = PrivilegeKind,
                          .Level = MaxPerkLevel,    // only players with this level have the privilege
                          .Health = BaseHealth + privilegeChange(PerkStat::AllyHealth),
                          .PositionOffset = -m_EscortingAllyPosition,    // on the other side of the player than the first ally
                          .Hat = Hat_TacticalHelmet,
                          .Back = Back_HeavyFireTeamBackpack};
    auto& ally = SpawnEscort(*Get<PlayerController>(), data, playerMoveSpeed);

    auto& weapon = *ally.CurrentWeapon();
    weapon.m_Damage *= 1 + privilegeChange(PerkStat::AllyDamage);
    weapon.m_ReloadTime *= 1 + privilegeChange(PerkStat::AllyReloadTime);    // a negative change: the ally reloads faster
    weapon.m_PenetrationCount += static_cast<int>(privilegeChange(PerkStat::AllyPenetration));
    SetUnit(SecondAlly, ally);
}

/// Moves the allies to this position. Runs on the master, because it owns them.
void EscortingAllies::TeleportAllies(Vec2 position)
{
    for (size_t slot = 0; slot < MaxUnits; ++slot) {
        if (auto* ally = AsEscort(Unit(slot)))
            ally->Teleport(position);
    }
}

/// Sends the first ally to the right of the player if `positionOffset` is positive, otherwise to the left. The second ally walks on the
/// other side.
void EscortingAllies::SwitchAllyPosition(float positionOffset)
{
    m_EscortingAllyPosition = std::copysign(SideOffset, positionOffset);    // only the sign counts: the sender could choose any distance
    for (size_t slot = 0; slot < MaxUnits; ++slot) {
        if (auto* ally = AsEscort(Unit(slot)))
            ally->m_PositionOffset = slot == FirstAlly ? m_EscortingAllyPosition : -m_EscortingAllyPosition;
    }
}
}
