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
#include "game/modes/framework/muster.h"
#include "game/modes/framework/objective.h"
#include "game/modes/framework/passenger.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr float MissionSeconds = 2;                                       // so long it is announced
constexpr float DeathSeconds = 5;                                         // from the death of a lone player to his result
constexpr float GhostingWarningTime = 300, GhostingGameOverTime = 360;    // seconds without a step
constexpr float WarningSeconds = 10;
constexpr float ClearNoticeSeconds = 4, ClearSeconds = 5, QuietMusic = 0.3f, Silence = 0.01f;
constexpr float FailNoticeSeconds = 8, FailSeconds = 2, FailTimeScale = 0.2f;
constexpr const char *ClearColor = "006EFF", *FailColor = "FF0000";
}

GameModeBase::GameModeBase(Korvane::GameMode mode) : m_Facts(FactsOf(mode)) {}
GameMode GameModeBase::GameMode() const { return m_Facts.Mode; }

// The way into the match.

void GameModeBase::OnCreate()
{
    s_Instance = *this;
    GlobalData::GameMode = GameMode();    // the menus may have been passed by
    m_StartedPlayerCount = Players();
    Receive("GameClear", &GameModeBase::GameClear, From::Master);
    Receive("MissionFail", &GameModeBase::MissionFail, From::Master);
    Receive("SyncReward", &GameModeBase::SyncReward, From::Master);
    Receive("CreateAmmoSupplyBoxInternal", &GameModeBase::CreateAmmoSupplyBoxInternal, From::Master);
    if (!GlobalData::ActivePerk) {
        Log::Warning("No Perk Selected.");
        SceneLoader::LoadScene("Start");
        return;
    }
    InitGameEvents();
    OnAwake();
}

void GameModeBase::OnStart()
{
    if (GlobalData::ActivePerk)
        Start(CoSetUp());
}

Routine GameModeBase::CoSetUp()
{
    if (m_PlayerSpawnPoints.empty())
        throw Error("No Player Spawn Point.");
    const bool isMultiplayer = MultiplayerManager::IsMultiplayer();
    const auto muster = Object().Add<Muster>();
    RoomClient::Main().SetDelivery(true);    // held while the battle was loading

    SpawnPlayer(GetPlayerSpawnPoint(isMultiplayer ? MultiplayerManager::PlayerID : 0));
    co_await InGameManager::CoAwaitBegin();
    if (isMultiplayer)
        co_await muster->CoAwaitFriends();
    for (const auto& player : Scenes::FindAll<PlayerController>())
        InGameManager::Instance().AddPlayer(player->OwnerNumber(), *player);
    InGameUIManager::Instance().CreatePlayerIndicators();
    InGameManager::Instance().OnPlayerSpawned().Add(this, [](PlayerController&) { InGameUIManager::Instance().CreatePlayerIndicators(); });
    PlayerController::Instance()->TakeWeapons();
    co_await CoOpen();
}

void GameModeBase::SpawnPlayer(Vec2 place)
{
    auto& player = NetworkObjects::Create("Player", place);
    PlayerCameraController::Instance().m_Target = player.Child("CameraFollowTarget");
}

/// What all matches begin with.
Routine GameModeBase::CoOpen()
{
    co_await CoPrepare();
    if (!m_Facts.Is(ModeTrait::Practice))
        PlayerController::Instance()->TakeSpareRounds();
    if (m_Facts.Mission)
        DisplayNotices::Instance().ShowNotifier(Color::Hex(0), *m_Facts.Mission, MissionSeconds, false);
    else
        DisplayNotices::Instance().HideNotifier();
    InGameUIManager::Instance().BlackscreenFadeOut();
    if (IsMaster() && !m_Facts.Is(ModeTrait::PlayersReturn))
        LoseWithLastPlayer();
    OnGameStart();
}

Vec2 GameModeBase::GetPlayerSpawnPoint(int playerID) const
{
    return m_PlayerSpawnPoints.at(static_cast<size_t>(playerID) % m_PlayerSpawnPoints.size())->Position();
}

Vec2 GameModeBase::GetPlayerRespawnPoint(int playerID) const
{
    const auto& match = InGameManager::Instance();
    const auto self = PlayerController::Instance();
    auto alive = match.GetAlivePlayers();
    std::erase_if(alive, [this](const auto& player) { return Passenger::IsCabin(GetPlaceOf(*player)); });    // he is on his way himself
    // The host first; himself last, who stands already if he comes late.
    std::ranges::stable_sort(alive, {}, [&, master = match.GetMasterPlayerController()](const auto& player) {
        return player == self ? 2 : player == master ? 0 : 1;
    });
    if (!alive.empty())
        return GetPlaceOf(*alive.front());
    const Vec2 start = GetPlayerSpawnPoint(playerID);
    return Passenger::IsCabin(start) ? GetPlaceOf(*self) : start;    // nobody is driven there twice
}

Vec2 GameModeBase::GetPlaceOf(const PlayerController& player) const { return player.Object().Position(); }

int GameModeBase::Players() { return std::max(RoomClient::Main().PlayerCount(), 1); }

int GameModeBase::GetPlayerRespawnTime() const
{
    const auto difficulty = GlobalData::Difficulty;
    int time = difficulty == Difficulty::UltraNightmare ? 60 : difficulty == Difficulty::HellsHighway ? 90 : 30;
    for (const float share : PlayerKit::Own().Gear(GearStat::RespawnTime))
        time += static_cast<int>(static_cast<float>(time) * share);
    for (const auto& perk : PlayerPerk::OfTeam())
        time += static_cast<int>(std::ceil(static_cast<float>(time) * PerkChange(perk, PerkStat::TeamRespawnTime)));
    return time;
}

// Each frame.

void GameModeBase::OnFrame()
{
    DetectGhosting();
    OnUpdate();
}

/// Nobody earns by standing about.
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
        Toast::Show(LanguageManager::Data().game.GhostingWarning, WarningSeconds);
    }
}

void GameModeBase::ApplyGhostingPenalty()
{
    if (!MultiplayerManager::IsMultiplayer()) {
        MissionFail(MissionFailureType::StoodStill);
        return;
    }
    m_GameOver = true;
    m_Failure = MissionFailureType::StoodStill;
    Toast::Show(LanguageManager::Data().game.StoodStill, WarningSeconds);
    RoomClient::Main().LeaveRoom();
    InGameManager::Instance().GameOver();
}

// The end: whichever comes first.

void GameModeBase::GameClear()
{
    if (m_GameOver)
        return;
    if (IsMaster())
        Send("GameClear", To::Others);
    m_Clear = true;
    InGameManager::Instance().RememberComrades();
    EndFight();
    Start(CoGameClear());
}

void GameModeBase::EndFight()
{
    m_GameOver = true;
    Start(CoStopCounting());
    InGameUIManager::Instance().HideRespawnIndicator();    // nobody comes back now
}

Routine GameModeBase::CoStopCounting()
{
    co_await NextFrame();    // the blow that ended the match still counts
    InGameManager::Instance().StopCounting();
}

Routine GameModeBase::CoGameClear()
{
    DisplayNotices::Instance().ShowNotifier(ColorUtil::HexToColor(ClearColor), LanguageManager::Data().game.missionCompleted,
                                            ClearNoticeSeconds, false);
    const float music = AudioManager::GetMusicVolume();
    if (music > Silence) {
        AudioManager::SetMusicVolume(std::min(music, QuietMusic));
        InGameManager::Instance().OnGameOver().Add(this, &AudioManager::ResetFadedMusicVolume);    // whoever ends it
        AudioManager::PlaySound(Sound("MissionCompletedSound"));
    }
    co_await NextFrame();    // now all have heard of the last death
    StageVictory();
    co_await Seconds(ClearSeconds);
    InGameManager::Instance().GameOver();
}

void GameModeBase::MissionFail(MissionFailureType type)
{
    if (m_GameOver)
        return;
    EndFight();
    TellFailure(type);
    AudioManager::PlayMusic(Sound("MissionFailedMusic"));
    Time::SetScale(FailTimeScale);    // the loading screen sets it back
    ShowGameOver(FailSeconds);
}

void GameModeBase::TellFailure(MissionFailureType type)
{
    m_Failure = type;
    DisplayNotices::Instance().ShowNotifier(ColorUtil::HexToColor(FailColor), GetMissionFailureText(type), FailNoticeSeconds, true);
}

void GameModeBase::ShowGameOver(float seconds)
{
    CallLater(seconds, [] { InGameManager::Instance().GameOver(); });
}

void GameModeBase::LoseWithLastPlayer()
{
    if (!MultiplayerManager::IsMultiplayer()) {
        WhenDead(*PlayerController::Instance(), *this, [this] {
            if (std::exchange(m_GameOver, true))
                return;
            StageDeath();
            m_Failure = WhyDead();
            ShowGameOver(DeathSeconds);
        });
        return;
    }
    auto& match = InGameManager::Instance();
    for (auto* event : {&match.OnPlayerDead(), &match.OnPlayerLeft()})
        event->Add(this, [this](PlayerController&) { CheckPlayersAlive(); });
}

/// Only figures count: a player may be in the room without one.
void GameModeBase::CheckPlayersAlive()
{
    if (InGameManager::Instance().GetAlivePlayers().empty() && !m_GameOver)
        Send("MissionFail", To::All, MissionFailureType::AllPlayersDead);
}

void GameModeBase::LetLonePlayerReturn()
{
    if (MultiplayerManager::IsMultiplayer())
        return;
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController& player) {
        if (m_GameOver)
            return;
        const auto seconds = static_cast<float>(GetPlayerRespawnTime());
        InGameUIManager::Instance().ShowRespawnIndicator(seconds);
        CallLater(seconds, [this, &player] {
            if (!m_GameOver)
                player.Respawn(GetPlayerRespawnPoint(0));
        });
    });
}

std::optional<Vec2> GameModeBase::GetObjective(Vec2 from) const
{
    return NearestPlace(from, InGameUnitManager::FindLiving(UnitTeam::Enemy));
}

std::string GameModeBase::GetMissionFailureText(MissionFailureType type)
{
    const auto& texts = LanguageManager::Data().game;
    const auto because = [&](const std::string& reason) { return reason + "\n" + texts.missionFailed; };
    switch (type) {
    case MissionFailureType::AllPlayersDead: return because(texts.AllPlayersDead);
    case MissionFailureType::HQDestroyed: return because(texts.HQDestroyed);
    case MissionFailureType::EnemiesEscaped: return because(texts.EnemiesEscaped);
    case MissionFailureType::VIPDead: return because(texts.VIPDead);
    case MissionFailureType::PilotDead: return texts.pilotDeadMissionFailed;
    case MissionFailureType::MasterGaveUp: return because(texts.HostGaveUp);
    case MissionFailureType::PlayerDead: return because(texts.PlayerDead);
    case MissionFailureType::DeadAfterAlarm: return because(texts.DeadAfterAlarm);
    case MissionFailureType::ArmyDead: return because(texts.ArmyDead);
    case MissionFailureType::TerminatorsDead: return because(texts.TerminatorsDead);
    case MissionFailureType::OutOfTickets: return because(texts.OutOfTickets);
    case MissionFailureType::StoodStill: return because(texts.StoodStill);
    case MissionFailureType::MissionFailed: return texts.missionFailed;
    }
    Log::Error("Invalid Mission Failure Type: " + EnumName(type));
    return texts.missionFailed;
}
}
