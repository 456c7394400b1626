#include "engine/drawing/camera.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_decal_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/siege/siege_mission.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/player/sentry_gun_ability.h"

// The master's player opens the doors, and everybody goes through with him.

namespace Korvane {
namespace {
constexpr float BarredNoticeSeconds = 5, RooftopNoticeSeconds = 2;

/// A room's door, for everybody to see.
void ShowOpen(const Interaction::MapTransition& door, bool isOpen)
{
    if (const auto open = door.Object().Find("Open"))
        open->SetActive(isOpen);
}

/// It never stays behind on a floor.
void TakeBackSentryGun()
{
    if (const auto ability = PlayerController::Instance()->Get<SentryGunAbility>(); ability && ability->SentryDeployed())
        ability->TakeSentryGun();
}
}

/// In the same order on every machine.
void SiegeMission::CollectTransitions()
{
    m_Transitions = {m_EntryTransition};
    for (const auto& floor : m_Floors) {
        m_Transitions.push_back(floor.NextTransition);
        m_Transitions.insert(m_Transitions.end(), floor.RoomTransitions.begin(), floor.RoomTransitions.end());
    }
    for (const auto& room : m_Rooms)
        m_Transitions.push_back(room.FloorTransition);
    for (int i = 0; i < std::ssize(m_Transitions); ++i) {
        auto& door = *m_Transitions[static_cast<size_t>(i)];
        if (IsMaster())
            door.OnInteracted().Add(this, [this, i](Interaction::Interactable&) { UseTransition(i); });
        else
            door.SetEnabled(false);
    }
}

void SiegeMission::UseTransition(int number)
{
    const auto& door = *m_Transitions[static_cast<size_t>(number)];
    const bool leadsUp = door.m_TransitionType == TransitionType::StairUp || door.m_TransitionType == TransitionType::Rooftop;
    if (leadsUp && !m_FloorCleared) {
        AudioManager::PlayErrorSound();
        DisplayNotices::Instance().ShowETAText(LanguageManager::Data().game.SecureRooms, BarredNoticeSeconds);
        return;
    }
    if (!door.m_Destination)
        return;
    Send("SyncTransition", To::All, number, door.m_Destination->Position());
    switch (door.m_TransitionType) {
    case TransitionType::Entrance:
        if (m_CurrentFloor != &m_Rooftop)    // each time: a late friend in the street hasn't seen it from inside yet
            Send("SyncEnterBuilding", To::All);
        if (!m_CurrentFloor)    // else he came back beside him
            GenerateFloor(*m_NextFloor);
        break;
    case TransitionType::StairUp:
        Send("SyncStairUp", To::All);
        GenerateFloor(*m_NextFloor);
        break;
    case TransitionType::Rooftop:
        Send("SyncEnterRooftop", To::All);
        GenerateFloor(m_Rooftop);
        SpawnBossUnit();
        break;
    case TransitionType::InDoor:
        if (!door.m_MapBase->Initialized)
            FillPart(*door.m_MapBase);
        break;
    default: break;
    }
}

void SiegeMission::SyncTransition(int number, Vec2 position)
{
    AudioManager::PlaySoundOneShot(Sound("DoorOpenSound"));
    PlayerController::Instance()->Teleport(position);
    PlayerCameraController::Instance().MoveInstantly();
    if (number >= 0 && number < std::ssize(m_Transitions)) {
        const auto& door = *m_Transitions[static_cast<size_t>(number)];
        ShowOpen(door, true);
        if (door.m_TransitionType == TransitionType::Entrance)    // each time: from the street it leads to any floor
            TakeBackSentryGun();
    }
    if (IsMaster())
        MoveSquad();
}

void SiegeMission::SyncEnterBuilding()
{
    Camera::Main()->m_Background = m_Design.InsideBackgroundColor;
    m_ShouldDecalStay = true;
}

void SiegeMission::SyncStairUp()
{
    ClimbFloor();
    InGameDecalManager::Instance().RemoveAllDecal();
    ChangeLooks();
}

void SiegeMission::SyncEnterRooftop()
{
    ClimbFloor();
    auto& camera = PlayerCameraController::Instance();
    camera.m_Limits.Min.x = m_RooftopLeft;
    camera.m_Limits.Max.x = m_RooftopRight;
    camera.m_LookBeyond = 0;
    camera.MoveInstantly();
    Camera::Main()->m_Background = m_Design.OutsideBackgroundColor;
    m_ShouldDecalStay = false;
    m_CityAmbientSound->SetActive(true);
    DisplayNotices::Instance().ShowNotifier(Color::Hex(0), LanguageManager::Data().game.*m_Design.RooftopText, RooftopNoticeSeconds, false);
}

void SiegeMission::ClimbFloor()
{
    TakeBackSentryGun();
    ++m_CurrentFloorLevel;
    UpdateRemainFloorText();
    for (const auto& door : m_Transitions)
        ShowOpen(*door, false);
}

/// A floor or room that comes again looks different on the next level.
void SiegeMission::ChangeLooks() const
{
    for (const auto& root : World::Get().Roots()) {
        const auto first = root->Find("look_1"), second = root->Find("look_2");
        if (!first || !second)
            continue;
        first->SetActive(m_CurrentFloorLevel % 2 == 0);
        second->SetActive(m_CurrentFloorLevel % 2 == 1);
    }
}
}
