#include "game/modes/siege/siege_mission.h"

#include "engine/core/text_format.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/battle/display_notices.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/objective.h"
#include "game/modes/framework/passenger.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr int FloorsToClear[] = {3, 4, 5, 6, 7, 8, 8};    // one value for each difficulty, from `Easy` to `HellsHighway`
constexpr float MaxWeaponRange = 15;                      // units; for the players' weapons
constexpr float ApproachSeconds = 5.25f;                  // how long the van drives until the players get out
}

void SiegeMission::OnAwake()
{
    Receive("SyncFloorStatus", &SiegeMission::SyncFloorStatus, From::Master);
    Receive("SyncTransition", &SiegeMission::SyncTransition, From::Master);
    Receive("SyncEnterBuilding", &SiegeMission::SyncEnterBuilding, From::Master);
    Receive("SyncStairUp", &SiegeMission::SyncStairUp, From::Master);
    Receive("SyncEnterRooftop", &SiegeMission::SyncEnterRooftop, From::Master);
    Receive("SyncTakeLoot", &SiegeMission::SyncTakeLoot, From::Master);
    Receive("SetAllyRespawnTime", &SiegeMission::SetAllyRespawnTime, From::Master);
}

PlayerKit SiegeMission::DescribePlayer() const
{
    auto kit = GameModeBase::DescribePlayer();
    kit.MaxWeaponRange = MaxWeaponRange;
    return kit;
}

void SiegeMission::OnGameStart()
{
    CheckBuilding();
    m_CityAmbientSound->SetActive(false);
    Start(CoStartGame());
}

/// Throws if the scene has too few floors, rooms or enemies for the mission.
void SiegeMission::CheckBuilding() const
{
    if (m_Floors.empty())
        throw Error("The building has no floors");
    for (const auto& floor : m_Floors) {
        if (floor.RoomTransitions.size() > m_Rooms.size())
            throw Error(FormatText("A floor has {0} doors, but there are only {1} rooms", floor.RoomTransitions.size(), m_Rooms.size()));
        if (floor.EnemySpawnPoints.empty())
            throw Error("A floor has no enemies, so it would never count as cleared");
    }
}

/// Brings the players to the building in a van, and then counts down the respawn times of their allies until the end.
Routine SiegeMission::CoStartGame()
{
    auto& camera = PlayerCameraController::Instance();
    auto& van = m_ApproachingVanAnimator->Object();
    auto& hiddenPlace = *m_PlayerSpawnPoints.front();    // far below the ground; nobody respawns there
    auto& cameraTarget = van.Child("Camera");
    Passenger::GetIn(hiddenPlace, cameraTarget);    // the player waits there, and only the camera follows the van
    Camera::Main()->m_Background = m_Design.OutsideBackgroundColor;
    DisplayNotices::Instance().SetObjectiveTextLocal(m_Design.Objective);
    if (IsMaster()) {
        SpawnPolicemen();
        SpawnStreetEnemies();
    }
    UpdateAllTexts();
    CollectDoors();

    m_ApproachingVanAnimator->Play("Approach");
    co_await NextFrame();    // after it, the van is at the start of its animation
    camera.MoveInstantly();
    co_await Seconds(ApproachSeconds);
    AudioManager::PlaySoundOneShot(Sound("CarDoorOpenAndCloseSound"));
    const Vec2 exit = van.Child("PlayerPosition").Position();
    Passenger::GetOut(exit);
    if (IsMaster()) {
        SpawnSquad(exit);
        SetNextFloor(*m_EntryTransition);    // chooses the floor behind the entrance
    }
    co_await CoHandleAllyRespawn();
}

int SiegeMission::GetFloorLevelToClear() const { return ByDifficulty(FloorsToClear); }

/// Tells `Autopilot` where to go. On the master, it is the entrance, then the nearest enemy, and the stairs once the floor is cleared; null
/// if the remaining enemies are in rooms that the master's player hasn't opened yet.
std::optional<Vec2> SiegeMission::GetObjective(Vec2 from) const
{
    if (!IsMaster())
        return GameModeBase::GetObjective(from);    // the nearest enemy; this machine doesn't know the current floor
    if (!m_CurrentFloor)
        return m_EntryTransition->Object().Position();
    if (m_FloorCleared)
        return m_CurrentFloor->NextTransition->Object().Position();
    return FindNearestPosition(from, m_Enemies);
}

void SiegeMission::UpdateAllTexts()
{
    UpdateWorldTexts();
    UpdateTitleTexts();
    UpdateRemainFloorText();
    UpdateCollectedText();
    UpdateReinforcementsTimeText();
}

void SiegeMission::UpdateWorldTexts()
{
    const auto& texts = LanguageManager::Data().game;
    m_AssaultText->SetText(texts.Assault);
    m_GetInText->SetText(texts.GetIn);
    for (const auto& floor : m_Floors)
        floor.StairsSign->GetInChildren<WorldLabel>()->SetText(LanguageManager::Data().Interaction.GoUp);
}

void SiegeMission::UpdateTitleTexts()
{
    const auto& texts = LanguageManager::Data().game;
    m_ObjectivesText->SetText(FormatText("{0}:", texts.Objectives));
    const std::string& collectedTitle = texts.*m_Design.CollectedTitle;
    m_ConfiscatedText->SetText(FormatText("{0}:", collectedTitle));
    m_ReinforcementsText->SetText(FormatText("{0}:", texts.reinforcement));
}

void SiegeMission::UpdateRemainFloorText()
{
    const auto& texts = LanguageManager::Data().game;
    constexpr int Roof = 1;    // counts as a floor here
    const int floorsLeft = GetFloorLevelToClear() + Roof - m_CurrentFloorLevel;
    m_RemainFloorText->SetText(FormatText("- {0} ({1})", texts.ClearBuilding, FormatText(texts.RemainingFloors, floorsLeft)));
}

void SiegeMission::UpdateCollectedText() { m_CollectedText->SetText(CollectedText()); }
}
