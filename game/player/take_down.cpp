#include "game/player/take_down.h"

#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/audio_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/player/agility.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float NeckBreakDelay = 1;          // seconds from the start of the animation to the sound
constexpr float RemainingSeconds = 0.83f;    // from the sound to the end of the animation
}

void TakeDown::OnCreate() { m_Player = Object().GetInParents<PlayerController>(); }

int TakeDown::ViewID() const { return m_Player->ViewId(); }

void TakeDown::OnTriggerEnter(Collider& other)
{
    if (m_Player->IsMine() && other.Object().Layer() == Layers::Index("TakeDown"))
        m_Victim = other.BodyObject().Get<ITakeDownable>();
}

void TakeDown::OnTriggerExit(Collider& other)
{
    if (m_Victim && m_Victim == other.BodyObject().Get<ITakeDownable>())
        m_Victim = nullptr;
}

/// Shows the takedown button while it can be used. Checked in each frame, because an enemy in reach may notice the player, or calm down
/// again.
void TakeDown::OnFrame()
{
    if (m_Player->IsMine())
        InGameUIManager::Instance().m_TakeDownButton->Object().SetActive(CanPerform());
}

/// Whether an enemy is in reach who can be taken down now.
bool TakeDown::CanPerform() const
{
    const auto mode = GameModeBase::Instance();
    const bool isStealthMission = mode && mode->As<StealthModeBase>();
    return isStealthMission && !m_IsPerforming && m_Victim && m_Victim->CanTakeDown();
}

/// Takes down the enemy in reach. Must only be called if `CanPerform()` is true.
void TakeDown::Perform()
{
    m_IsPerforming = true;
    m_Player->Agility().StopLeap();    // so that the player stays beside the victim
    m_Player->HumanoidAnimationController().PlayFullbodyAnimation(HumanoidAnimation::TakeDown);
    m_Victim->TakeDown(ViewID(), m_Player->Flipped());
    m_CoFinish = Start(CoFinish());
    m_Victim = nullptr;
}

/// Plays the sound in the middle of the animation. At its end, the player can act again.
Routine TakeDown::CoFinish()
{
    co_await Seconds(NeckBreakDelay);
    AudioManager::PlayDistanceSound(m_Player->Object().Position(), Sound("BreakNeckSound"));
    co_await Seconds(RemainingSeconds);
    m_IsPerforming = false;
    if (m_Player->CurrentWeapon())    // the character draws its weapon again
        m_Player->HumanoidAnimationController().SetWeaponDrawAnimation(*m_Player->CurrentWeapon());
}

void TakeDown::Stop()
{
    m_CoFinish.Stop();
    m_IsPerforming = false;
    m_Victim = nullptr;
}
}
