#include "game/modes/arena/public_termination.h"

#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
/// Health of an "enemy player", which is a bot: one value for each difficulty, from `Easy` to `HellsHighway`.
constexpr float EnemyPlayerHP[] = {1500, 3000, 6250, 12500, 25000, 50000, 60000};
/// Health and weapon with which each player begins, as a terminator: one row for each difficulty.
constexpr struct {
    float HP;    // is multiplied by the number of players in the room
    Equipment Weapon;
} Terminators[] = {
    {2500, Equipment::Weapon_MG3},       {2500, Equipment::Weapon_MG3},      {5000, Equipment::Weapon_MG3},
    {10000, Equipment::Weapon_MG3},      {20000, Equipment::Weapon_Minigun}, {40000, Equipment::Weapon_Vulcan},
    {50000, Equipment::Weapon_Aden30mm},
};
constexpr Color TerminatorTint = Color::Hex(0x959595);
constexpr int OnlyPhase = 0;
}

PublicTermination::PublicTermination()
    : TurncoatMode(GameMode::PublicTermination, EnemyPlayerHP,
                   {Equipment::Weapon_HK416, Equipment::Weapon_UMP45, Equipment::Weapon_AA12, Equipment::Weapon_M32, Equipment::Weapon_M202,
                    Equipment::Weapon_XM3Flamethrower})
{
}

/// Each player begins as a terminator, and comes back as a special unit after the first death.
PlayerKit PublicTermination::DescribePlayer() const
{
    if (m_DiedAsTerminator)    // this mode has only one special unit
        return CreateSpecialUnitKit(m_SpecialUnits.front(), m_Phases[OnlyPhase]);
    const auto& terminator = ByDifficulty(Terminators);
    auto kit = CreateBasicKit({terminator.Weapon}, TerminatorTint);
    kit.Loadout.Equipment.secondaryWeapon = Equipment::Weapon_AA12;
    const int bots = PlayerCount();    // `SpawnEnemyPlayers` spawns one for each player
    kit.Health = terminator.HP * static_cast<float>(bots);
    return kit;
}

/// Returns the seconds from the death of a player to the respawn.
int PublicTermination::GetPlayerRespawnTime() const
{
    switch (GlobalData::Difficulty) {
    case Difficulty::HellsHighway: return 20;
    case Difficulty::UltraNightmare: return 15;
    default: return 10;
    }
}

void PublicTermination::OnGameStart()
{
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::KillAllPlayers);    // the "enemy players", which are bots
    auto& player = *PlayerController::Instance();
    GiveEndlessAmmo(*player.CurrentWeapon());
    player.OnSwapWeapon().Add(this, &PublicTermination::GiveEndlessAmmo);
    // Each player begins as a terminator. In a room, dead players come back as special units; a lone player doesn't respawn.
    if (MultiplayerManager::IsMultiplayer())
        WhenDead(player, *this, [this] { m_DiedAsTerminator = true; });
    if (IsMaster())
        WatchTerminators();
    ArenaMode::OnGameStart();    // starts `CoRunMatch` on the master
}

/// From now on, refills the reserve ammo of this weapon after each reload. Called for each weapon to which the player changes, also after a
/// respawn.
void PublicTermination::GiveEndlessAmmo(Weapon::WeaponBase& weapon)
{
    weapon.OnReloadFinish().Remove(this, &PublicTermination::RefillAmmo);    // in case the player has held this weapon before
    weapon.OnReloadFinish().Add(this, &PublicTermination::RefillAmmo);
}

void PublicTermination::RefillAmmo(Weapon::WeaponBase& weapon) { weapon.GiveAmmo(AmmoGiveType::Initialize); }

/// Spawns the "enemy players", which are bots, and then allies at the doors until the match ends.
Routine PublicTermination::CoRunMatch()
{
    SpawnEnemyPlayers();
    const auto& phase = m_Phases[OnlyPhase];
    const float respawnTime = Scaled::RespawnTime(phase.respawnTime);
    const auto& alliesAndPlayers = InGameUnitManager::Instance().SpawnedAllies();    // a reference, because the list changes
    const auto maySpawn = [&] { return std::ssize(alliesAndPlayers) < phase.maxSpawn; };
    while (!IsGameOver()) {
        co_await CoSpawnAtEachDoor(OnlyPhase, maySpawn);
        co_await Seconds(respawnTime);
    }
}

/// From now on the match is lost when no terminator is left. Only the master calls it.
void PublicTermination::WatchTerminators()
{
    if (!MultiplayerManager::IsMultiplayer()) {
        FailWhenAllPlayersDead();
        return;
    }
    for (const RoomPlayer& player : RoomClient::Main().Players())
        m_Terminators.insert(player.Number);
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController& player) { HandleTerminatorLost(player.OwnerNumber()); });
    // This event of the room is also raised for players who leave before their characters have appeared.
    RoomClient::Main().On.PlayerLeft.Add(this, [this](const RoomPlayer& leaver) { HandleTerminatorLost(leaver.Number); });
}

void PublicTermination::HandleTerminatorLost(int playerNumber)
{
    m_Terminators.erase(playerNumber);
    if (m_Terminators.empty() && !IsGameOver())
        Send("MissionFail", To::All, MissionFailureType::TerminatorsDead);
}
}
