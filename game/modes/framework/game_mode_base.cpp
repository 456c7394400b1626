#include "game/modes/framework/game_mode_base.h"

#include "engine/core/time.h"
#include "engine/room/network_objects.h"
#include "engine/scene/scenes.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/player_perk.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"
#include "game/frame/scene_loader.h"
#include "game/frame/toast.h"
#include "game/frame/utils.h"
#include "game/modes/framework/match_start_sync.h"
#include "game/modes/framework/objective.h"
#include "game/modes/framework/passenger.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr float MissionNoticeSeconds = 2;
constexpr Color MissionNoticeColor = Color::Hex(0x000000);
constexpr float DeathSeconds = 5;                                         // from the death of a lone player to the result
constexpr float GhostingWarningTime = 300, GhostingGameOverTime = 360;    // seconds without movement until the warning, and until game over
constexpr float GhostingNoticeSeconds = 10;

constexpr float ClearNoticeSeconds = 4;
constexpr float ClearSeconds = 5;            // from the victory to the result
constexpr float ClearMusicVolume = 0.3f;     // the music gets as quiet as this for the victory sound
constexpr float MinAudibleVolume = 0.01f;    // if the music is quieter, the player has turned it off

constexpr float FailNoticeSeconds = 8;
constexpr float FailSeconds = 2;    // from the defeat to the result, in slowed-down game time
constexpr float FailTimeScale = 0.2f;
constexpr const char *ClearColor = "006EFF", *FailColor = "FF0000";
}

GameModeBase::GameModeBase(Korvane::GameMode mode) : m_Facts(FactsOf(mode)) {}
GameMode GameModeBase::GameMode() const { return m_Facts.Mode; }

// The start of the match.

void GameModeBase::OnCreate()
{
    s_Instance = *this;
    GlobalData::GameMode = m_Facts.Mode;    // not set yet if the battle was started without the menus
    Receive("GameClear", &GameModeBase::GameClear, From::Master);
    Receive("MissionFail", &GameModeBase::MissionFail, From::Master);
    Receive("SyncReward", &GameModeBase::SyncReward, From::Master);
    Receive("CreateAmmoSupplyBoxInternal", &GameModeBase::CreateAmmoSupplyBoxInternal, From::Master);
    if (!GlobalData::ActivePerk) {
        Log::Warning("No Perk Selected.");
        SceneLoader::LoadScene("Start");    // back to the menus, where the player selects a perk
        return;
    }
    InitGameEvents();    // shows the decorations of Halloween or Christmas, if it is the time
    OnAwake();
}

void GameModeBase::OnStart()
{
    if (GlobalData::ActivePerk)
        Start(CoSetUp());
}

/// Spawns the local player, waits for the other players and then begins the match.
Routine GameModeBase::CoSetUp()
{
    if (m_PlayerSpawnPoints.empty())
        throw Error("No Player Spawn Point.");
    const bool isMultiplayer = MultiplayerManager::IsMultiplayer();
    const auto startSync = Object().Add<MatchStartSync>();
    RoomClient::Main().SetEventDelivery(true);    // delivers the messages that were held back so far, also to `startSync`

    const int playerID = isMultiplayer ? MultiplayerManager::PlayerID : 0;
    SpawnPlayer(GetPlayerSpawnPoint(playerID));
    co_await InGameManager::CoAwaitBegin();    // until this machine is ready; the other players may still be loading
    if (isMultiplayer)
        co_await startSync->CoAwaitPlayers();
    for (const auto& player : Scenes::FindAll<PlayerController>())
        InGameManager::Instance().AddPlayer(player->OwnerNumber(), *player);
    InGameUIManager::Instance().CreatePlayerIndicators();
    // Players who spawn later call `AddPlayer` themselves.
    InGameManager::Instance().OnPlayerSpawned().Add(this, [](PlayerController&) { InGameUIManager::Instance().CreatePlayerIndicators(); });
    PlayerController::Instance()->EquipLoadout();
    co_await CoBeginMatch();
}

void GameModeBase::SpawnPlayer(Vec2 position)
{
    auto& player = NetworkObjects::Create("Player", position);
    PlayerCameraController::Instance().m_Target = player.Child("CameraFollowTarget");
}

/// Begins the match. Called when all players have their characters and weapons.
Routine GameModeBase::CoBeginMatch()
{
    co_await CoPrepare();    // what the mode does behind the black screen
    if (!m_Facts.Is(ModeTrait::Practice))
        PlayerController::Instance()->AddBonusAmmo();
    if (m_Facts.Mission)
        DisplayNotices::Instance().ShowNotifier(MissionNoticeColor, *m_Facts.Mission, MissionNoticeSeconds, DisplayNotices::InGameTime);
    InGameUIManager::Instance().BlackscreenFadeOut();
    if (IsMaster() && !m_Facts.Is(ModeTrait::ContinuesWithoutPlayers))
        FailWhenAllPlayersDead();
    OnGameStart();
}

Vec2 GameModeBase::GetPlayerSpawnPoint(int playerID) const
{
    return m_PlayerSpawnPoints.at(static_cast<size_t>(playerID) % m_PlayerSpawnPoints.size())->Position();
}

/// Returns the living player beside whom the local player appears, or null if there is none. The master's player is the first choice.
Ref<PlayerController> GameModeBase::FindPlayerToJoin() const
{
    auto candidates = InGameManager::Instance().GetAlivePlayers();
    // Players who ride in an aircraft or vehicle stand in a hidden cabin, where nobody else may appear. And another player's machine could
    // report a hiding place outside the level.
    std::erase_if(candidates, [this](const auto& player) { return !InGameManager::IsInLevel(GetPositionOrHidingPlace(*player)); });

    const auto masterPlayer = InGameManager::Instance().GetMasterPlayerController();
    const auto rankOf = [&](const auto& player) {
        if (player == PlayerController::Instance())
            return 2;    // the last choice: a player who is alive and alone stays in place
        return player == masterPlayer ? 0 : 1;
    };
    const auto best = std::ranges::min_element(candidates, {}, rankOf);
    return best == candidates.end() ? nullptr : *best;
}

/// Returns where the local player respawns: beside another living player or, if there is none, at the spawn point for `playerID`.
Vec2 GameModeBase::GetPlayerRespawnPoint(int playerID) const
{
    if (const auto player = FindPlayerToJoin())
        return GetPositionOrHidingPlace(*player);
    const Vec2 spawnPoint = GetPlayerSpawnPoint(playerID);
    if (!Passenger::IsInCabin(spawnPoint))
        return spawnPoint;
    // The mission has begun with a ride in this cabin, so the player respawns at the place of death instead. For a player who was hiding,
    // that is the hiding place.
    return GetPositionOrHidingPlace(*PlayerController::Instance());
}

Vec2 GameModeBase::GetPositionOrHidingPlace(const PlayerController& player) const { return player.Object().Position(); }

int GameModeBase::PlayerCount() { return std::max(RoomClient::Main().PlayerCount(), 1); }

/// Returns the seconds from the local player's death to the respawn.
int GameModeBase::GetPlayerRespawnTime() const
{
    int seconds = 30;
    if (GlobalData::Difficulty == Difficulty::UltraNightmare)
        seconds = 60;
    else if (GlobalData::Difficulty == Difficulty::HellsHighway)
        seconds = 90;

    // Gear and perks shorten the time, because their shares are negative.
    const auto addShare = [&seconds](float share) { seconds += static_cast<int>(static_cast<float>(seconds) * share); };
    for (const float share : PlayerKit::OfLocalPlayer().GearBonuses(GearStat::RespawnTime))
        addShare(share);
    for (const auto& perk : PlayerPerk::OfTeam())
        addShare(PerkChange(perk, PerkStat::TeamRespawnTime));
    return seconds;
}

// The end of the match for players who don't move.

void GameModeBase::OnFrame()
{
    DetectGhosting();
    OnUpdate();
}

/// Ends the match for a local player who hasn't moved for minutes, after a warning. So nobody gets rewards for doing nothing.
void GameModeBase::DetectGhosting()
{
    const auto player = PlayerController::Instance();
    if (!player || m_GameOver)
        return;
    if (player->Object().Position() != m_LastPlayerPosition) {
        m_LastPlayerPosition = player->Object().Position();
        m_NoMovementTime = 0;
        m_GhostWarned = false;
        return;
    }
    m_NoMovementTime += Time::Delta();
    if (m_NoMovementTime >= GhostingGameOverTime) {
        ApplyGhostingPenalty();
    } else if (m_NoMovementTime >= GhostingWarningTime && !m_GhostWarned) {
        m_GhostWarned = true;
        Toast::Show(LanguageManager::Data().game.GhostingWarning, GhostingNoticeSeconds);
    }
}

/// Ends the match as lost for the local player, who has stood still for too long.
void GameModeBase::ApplyGhostingPenalty()
{
    if (!MultiplayerManager::IsMultiplayer()) {
        MissionFail(MissionFailureType::StoodStill);
        return;
    }
    // The other players go on without this one.
    m_GameOver = true;
    m_Failure = MissionFailureType::StoodStill;
    Toast::Show(LanguageManager::Data().game.StoodStill, GhostingNoticeSeconds);
    RoomClient::Main().LeaveRoom();
    InGameManager::Instance().GameOver();    // now, without waiting until the server confirms that the player has left
}

// The end of the match. Only the first call of `GameClear` or `MissionFail` has an effect.

/// Ends the match as won for the player of this machine. The master sends the call to the other machines, too.
void GameModeBase::GameClear()
{
    if (m_GameOver)
        return;
    if (IsMaster())
        Send("GameClear", To::Others);
    m_Clear = true;
    InGameManager::Instance().RecordTeamAtVictory();    // these players count for the reward, even if they leave before it is paid
    EndFight();                                         // sets `m_GameOver`
    Start(CoGameClear());
}

void GameModeBase::EndFight()
{
    m_GameOver = true;
    Start(CoStopCountingKills());
    InGameUIManager::Instance().HideRespawnIndicator();    // nobody respawns any more
}

Routine GameModeBase::CoStopCountingKills()
{
    co_await NextFrame();    // other listeners still have to count the kill that has ended the match
    InGameManager::Instance().StopCountingKills();
}

Routine GameModeBase::CoGameClear()
{
    DisplayNotices::Instance().ShowNotifier(ColorUtil::HexToColor(ClearColor), LanguageManager::Data().game.missionCompleted,
                                            ClearNoticeSeconds, DisplayNotices::InGameTime);
    // Turns the music down for the sound of the victory. A player who has turned the music off doesn't hear this sound either.
    const float volume = AudioManager::GetMusicVolume();
    if (volume > MinAudibleVolume) {
        AudioManager::SetMusicVolume(std::min(volume, ClearMusicVolume));
        InGameManager::Instance().OnGameOver().Add(this, &AudioManager::ResetFadedMusicVolume);    // back to the player's setting
        AudioManager::PlaySound(Sound("MissionCompletedSound"));
    }
    co_await NextFrame();    // more enemies may die in this frame, and the effects depend on who is left
    PlayVictoryEffects();
    co_await Seconds(ClearSeconds);
    InGameManager::Instance().GameOver();    // pays the rewards and leaves the battle, on this machine
}

/// Ends the match as lost. The master sends this call to all machines.
void GameModeBase::MissionFail(MissionFailureType type)
{
    if (m_GameOver)
        return;
    EndFight();    // sets `m_GameOver`
    ShowFailure(type);
    AudioManager::PlayMusic(Sound("MissionFailedMusic"));
    InGameManager::Instance().SetWorldTimeScale(FailTimeScale);    // the loading screen resets it
    ShowGameOver(FailSeconds);                                     // ends the battle after this delay
}

void GameModeBase::ShowFailure(MissionFailureType type)
{
    m_Failure = type;
    DisplayNotices::Instance().ShowNotifier(ColorUtil::HexToColor(FailColor), GetMissionFailureText(type), FailNoticeSeconds,
                                            DisplayNotices::InRealTime);
}

void GameModeBase::ShowGameOver(float seconds)
{
    CallLater(seconds, [] { InGameManager::Instance().GameOver(); });
}

/// From now on, the match is lost when no player is alive.
void GameModeBase::FailWhenAllPlayersDead()
{
    if (!MultiplayerManager::IsMultiplayer()) {
        WhenDead(*PlayerController::Instance(), *this, [this] { HandleLonePlayerDead(); });
        return;
    }
    auto& match = InGameManager::Instance();
    for (auto* event : {&match.OnPlayerDead(), &match.OnPlayerLeft()})
        event->Add(this, [this](PlayerController&) { FailIfAllPlayersDead(); });
}

/// Ends the match of a lone player as lost.
void GameModeBase::HandleLonePlayerDead()
{
    if (m_GameOver)
        return;
    m_GameOver = true;    // `EndFight` would also stop the counting of kills, which goes on until the result is shown
    PlayDefeatEffects();
    m_Failure = GetFailureOnDeath();
    ShowGameOver(DeathSeconds);    // ends the battle after this delay
}

/// Players who haven't got a character yet, because they are still loading the battle, count as dead.
void GameModeBase::FailIfAllPlayersDead()
{
    if (InGameManager::Instance().GetAlivePlayers().empty() && !m_GameOver)
        Send("MissionFail", To::All, MissionFailureType::AllPlayersDead);
}

/// From now on, a player without a room respawns some time after the death.
void GameModeBase::EnableLonePlayerRespawn()
{
    if (MultiplayerManager::IsMultiplayer())
        return;    // in a room, players respawn in all modes
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController& player) {
        if (m_GameOver)
            return;
        const auto seconds = static_cast<float>(GetPlayerRespawnTime());
        InGameUIManager::Instance().ShowRespawnIndicator(seconds);
        CallLater(seconds, [this, &player] {
            constexpr int LonePlayerID = 0;
            if (!m_GameOver)
                player.Respawn(GetPlayerRespawnPoint(LonePlayerID));
        });
    });
}

std::optional<Vec2> GameModeBase::GetObjective(Vec2 from) const
{
    return FindNearestPosition(from, InGameUnitManager::FindLiving(UnitTeam::Enemy));
}

std::string GameModeBase::GetMissionFailureText(MissionFailureType type)
{
    const auto& texts = LanguageManager::Data().game;
    const auto failedBecause = [&](const std::string& reason) { return reason + "\n" + texts.missionFailed; };
    switch (type) {
    case MissionFailureType::AllPlayersDead: return failedBecause(texts.AllPlayersDead);
    case MissionFailureType::HQDestroyed: return failedBecause(texts.HQDestroyed);
    case MissionFailureType::EnemiesEscaped: return failedBecause(texts.EnemiesEscaped);
    case MissionFailureType::VIPDead: return failedBecause(texts.VIPDead);
    case MissionFailureType::PilotDead: return texts.pilotDeadMissionFailed;
    case MissionFailureType::MasterGaveUp: return failedBecause(texts.HostGaveUp);
    case MissionFailureType::PlayerDead: return failedBecause(texts.PlayerDead);
    case MissionFailureType::DeadAfterAlarm: return failedBecause(texts.DeadAfterAlarm);
    case MissionFailureType::ArmyDead: return failedBecause(texts.ArmyDead);
    case MissionFailureType::TerminatorsDead: return failedBecause(texts.TerminatorsDead);
    case MissionFailureType::OutOfTickets: return failedBecause(texts.OutOfTickets);
    case MissionFailureType::StoodStill: return failedBecause(texts.StoodStill);
    case MissionFailureType::MissionFailed: return texts.missionFailed;
    }
    Log::Error("Invalid Mission Failure Type: " + EnumName(type));
    return texts.missionFailed;
}
}
