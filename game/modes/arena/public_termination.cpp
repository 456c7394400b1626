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

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
// From `Easy` to `HellsHighway`.
constexpr float EnemyPlayerHP[] = {1500, 3000, 6250, 12500, 25000, 50000, 60000};
constexpr struct {
    float HP;    // for each player in the room
    Equipment Weapon;
} Terminators[] = {
    {2500, Equipment::Weapon_MG3},       {2500, Equipment::Weapon_MG3},      {5000, Equipment::Weapon_MG3},
    {10000, Equipment::Weapon_MG3},      {20000, Equipment::Weapon_Minigun}, {40000, Equipment::Weapon_Vulcan},
    {50000, Equipment::Weapon_Aden30mm},
};
constexpr Color TerminatorTint = Color::Hex(0x959595);
}

PublicTermination::PublicTermination()
    : TurncoatMode(GameMode::PublicTermination, EnemyPlayerHP,
                   {Equipment::Weapon_HK416, Equipment::Weapon_UMP45, Equipment::Weapon_AA12, Equipment::Weapon_M32, Equipment::Weapon_M202,
                    Equipment::Weapon_XM3Flamethrower})
{
}

PlayerKit PublicTermination::DescribePlayer() const
{
    if (m_DiedAsTerminator)
        return EnlistSpecial(m_SpecialUnits.front(), m_Phases.front());
    const auto& terminator = ByDifficulty(Terminators);
    auto kit = Enlist({terminator.Weapon}, TerminatorTint);
    kit.Loadout.Equipment.secondaryWeapon = Equipment::Weapon_AA12;
    kit.Health = terminator.HP * static_cast<float>(Players());
    return kit;
}

int PublicTermination::GetPlayerRespawnTime() const
{
    const auto difficulty = GlobalData::Difficulty;
    return difficulty == Difficulty::HellsHighway ? 20 : difficulty == Difficulty::UltraNightmare ? 15 : 10;
}

void PublicTermination::OnGameStart()
{
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::KillAllPlayers, 0);
    auto& player = *PlayerController::Instance();
    KeepFull(*player.CurrentWeapon());
    player.OnSwapWeapon().Add(this, &PublicTermination::KeepFull);
    if (MultiplayerManager::IsMultiplayer())
        WhenDead(player, *this, [this] { m_DiedAsTerminator = true; });
    if (IsMaster())
        WatchTerminators();
    ArenaMode::OnGameStart();
}

/// A terminator never runs dry.
void PublicTermination::KeepFull(Weapon::WeaponBase& weapon)
{
    weapon.OnReloadFinish().Remove(this, &PublicTermination::RefillAmmo);
    weapon.OnReloadFinish().Add(this, &PublicTermination::RefillAmmo);
}

void PublicTermination::RefillAmmo(Weapon::WeaponBase& weapon) { weapon.GiveAmmo(-1, AmmoGiveType::Initialize); }

Routine PublicTermination::CoFight()
{
    SpawnEnemyPlayers();
    const auto& phase = m_Phases.front();
    const Seconds respawnTime(Scaled::RespawnTime(phase.respawnTime));
    while (!IsGameOver()) {
        co_await CoSpawnPass(0, [&] { return std::ssize(InGameUnitManager::Instance().SpawnedAllies()) < phase.maxSpawn; });
        co_await respawnTime;
    }
}

void PublicTermination::WatchTerminators()
{
    if (!MultiplayerManager::IsMultiplayer()) {
        LoseWithLastPlayer();
        return;
    }
    for (const RoomPlayer& player : RoomClient::Main().Players())
        m_Terminators.insert(player.Number);
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController& player) { HandleTerminatorGone(player.OwnerNumber()); });
    // Also of those who leave before they are seen.
    RoomClient::Main().On.PlayerLeft.Add(this, [this](const RoomPlayer& leaver) { HandleTerminatorGone(leaver.Number); });
}

void PublicTermination::HandleTerminatorGone(int player)
{
    m_Terminators.erase(player);
    if (m_Terminators.empty() && !IsGameOver())
        Send("MissionFail", To::All, MissionFailureType::TerminatorsDead);
}
}
