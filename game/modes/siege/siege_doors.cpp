#include "engine/drawing/camera.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_decal_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/siege/siege_mission.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/player/sentry_gun_ability.h"

// The doors. When the master's player uses one, all players are teleported to the section behind it.

namespace Korvane {
namespace {
constexpr float NotClearedNoticeSeconds = 5, RooftopNoticeSeconds = 2;
constexpr Color NoticeBackground = Color::Hex(0x000000);

/// Shows the door of a visited room as open, and of other rooms as closed. Does nothing for the entrance and the stairs: they have no child
/// "Open".
void ShowWhetherVisited(const Interaction::MapTransition& door, bool isVisited)
{
    if (const auto openDoor = door.Object().Find("Open"))
        openDoor->SetActive(isVisited);
}

/// Returns the sentry gun to the local player, who couldn't reach it any more after leaving the section.
void TakeBackSentryGun()
{
    const auto ability = PlayerController::Instance()->Get<SentryGunAbility>();
    if (ability && ability->SentryDeployed())
        ability->TakeSentryGun();
}

/// Tells the player to clear the floor first.
void RefuseWayUp()
{
    AudioManager::PlayErrorSound();
    DisplayNotices::Instance().ShowAnnouncement(LanguageManager::Data().game.SecureRooms, NotClearedNoticeSeconds);
}
}

/// Lists all doors, in the same order on every machine, because messages contain their indices. Lets only the master's player use them.
void SiegeMission::CollectDoors()
{
    m_Transitions = {m_EntryTransition};
    for (const auto& floor : m_Floors) {
        m_Transitions.push_back(floor.NextTransition);
        m_Transitions.insert(m_Transitions.end(), floor.RoomTransitions.begin(), floor.RoomTransitions.end());
    }
    for (const auto& room : m_Rooms)
        m_Transitions.push_back(room.FloorTransition);
    for (int index = 0; index < std::ssize(m_Transitions); ++index) {
        auto& door = *m_Transitions[static_cast<size_t>(index)];
        if (IsMaster())
            door.OnInteracted().Add(this, [this, index](Interaction::Interactable&) { UseDoor(index); });
        else
            door.SetEnabled(false);
    }
}

/// Called on the master when its player uses a door. Takes all players through it. The way up is closed until the floor is cleared.
void SiegeMission::UseDoor(int index)
{
    const auto& door = *m_Transitions[static_cast<size_t>(index)];
    const bool leadsUp = door.m_TransitionType == TransitionType::StairUp || door.m_TransitionType == TransitionType::Rooftop;
    if (leadsUp && !m_FloorCleared) {
        RefuseWayUp();
        return;
    }
    const bool leadsNowhere = !door.m_Destination;
    if (leadsNowhere)
        return;
    Send("SyncTransition", To::All, index, door.m_Destination->Position());
    PrepareSectionBehind(door);
}

/// Spawns the enemies and the loot behind a door when the players go there for the first time. Stairs always lead to a new floor or to the
/// roof, because the players can't go down again.
void SiegeMission::PrepareSectionBehind(const Interaction::MapTransition& door)
{
    switch (door.m_TransitionType) {
    case TransitionType::Entrance: EnterBuilding(); break;
    case TransitionType::StairUp:
        Send("SyncStairUp", To::All);    // runs here at once and counts the floor, which `GenerateFloor` relies on
        GenerateFloor(*m_NextFloor);
        break;
    case TransitionType::Rooftop:
        Send("SyncEnterRooftop", To::All);
        GenerateFloor(m_Rooftop);
        SpawnBossUnit();
        break;
    case TransitionType::InDoor: {
        auto& section = *door.m_MapBase;    // a room, or the floor when the players come back from there
        const bool isFirstVisit = !section.Initialized;
        if (isFirstVisit)
            PopulateSection(section);
        break;
    }
    default: break;
    }
}

/// Called when the players go through the entrance: for the first time, or after the master's player has respawned in the street.
void SiegeMission::EnterBuilding()
{
    const bool leadsToRoof = m_CurrentFloor == &m_Rooftop;    // after a respawn, the entrance leads to where the players were last
    if (!leadsToRoof)
        Send("SyncEnterBuilding", To::All);    // shows the indoor background, and lets blood stay on the walls
    const bool isFirstTime = !m_CurrentFloor;
    if (isFirstTime)
        GenerateFloor(*m_NextFloor);
}

/// Takes the local player through a door. `position` is behind it.
void SiegeMission::SyncTransition(int index, Vec2 position)
{
    AudioManager::PlaySoundOneShot(Sound("DoorOpenSound"));
    PlayerController::Instance()->Teleport(position);
    PlayerCameraController::Instance().MoveInstantly();
    const bool isKnownDoor = index >= 0 && index < std::ssize(m_Transitions);    // while this machine is loading, it knows none
    if (isKnownDoor) {
        const auto& door = *m_Transitions[static_cast<size_t>(index)];
        constexpr bool IsVisited = true;
        ShowWhetherVisited(door, IsVisited);
        if (door.m_TransitionType == TransitionType::Entrance)
            TakeBackSentryGun();    // it would stay in the street
    }
    if (IsMaster())
        TeleportSquadToPlayer();
}

void SiegeMission::SyncEnterBuilding()
{
    Camera::Main()->m_Background = m_Design.InsideBackgroundColor;
    m_ShouldDecalStay = true;    // blood leaves marks on walls
}

void SiegeMission::SyncStairUp()
{
    BeginNextFloor();
    InGameDecalManager::Instance().RemoveAllDecal();
    UpdateDecorations();
}

/// Called on all machines when the players reach the roof, which has its own camera limits, background and sound.
void SiegeMission::SyncEnterRooftop()
{
    BeginNextFloor();
    auto& camera = PlayerCameraController::Instance();
    camera.m_Limits.Min.x = m_RooftopLeft;
    camera.m_Limits.Max.x = m_RooftopRight;
    camera.m_ViewMargin = 0;    // the view ends exactly at these limits
    camera.MoveInstantly();
    Camera::Main()->m_Background = m_Design.OutsideBackgroundColor;
    m_ShouldDecalStay = false;    // on the roof, blood leaves no marks
    m_CityAmbientSound->SetActive(true);
    const auto& texts = LanguageManager::Data().game;
    const std::string& notice = texts.*(m_Design.RooftopText);    // each mission has its own text
    DisplayNotices::Instance().ShowNotifier(NoticeBackground, notice, RooftopNoticeSeconds, DisplayNotices::InGameTime);
}

/// Counts the new floor (or the roof), and resets what belonged to the previous one.
void SiegeMission::BeginNextFloor()
{
    TakeBackSentryGun();
    ++m_CurrentFloorLevel;
    UpdateRemainFloorText();
    // Visited doors are shown open. All are closed again, because the next floor may be one that was used before, and gets other rooms.
    constexpr bool IsVisited = false;
    for (const auto& door : m_Transitions)
        ShowWhetherVisited(*door, IsVisited);
}

/// Switches between two sets of decorations on each new floor, so that rooms that are used again look different.
void SiegeMission::UpdateDecorations() const
{
    const bool isFloorEven = m_CurrentFloorLevel % 2 == 0;
    for (const auto& root : World::Get().Roots()) {
        const auto decorationsOfEvenFloors = root->Find("look_1");
        const auto decorationsOfOddFloors = root->Find("look_2");
        if (!decorationsOfEvenFloors || !decorationsOfOddFloors)
            continue;
        decorationsOfEvenFloors->SetActive(isFloorEven);
        decorationsOfOddFloors->SetActive(!isFloorEven);
    }
}
}
