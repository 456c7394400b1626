#include "game/ai/air_drop.h"

#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/layers.h"
#include "engine/physics/physics.h"
#include "game/characters/base_character_controller.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
namespace {
constexpr float ParachuteGravityScale = 0.1f;    // 1 is the usual gravity
constexpr float GroundRayHeight = 0.1f;          // units; the ray that looks for the ground starts this high above the vehicle's lower edge
constexpr float GroundRayLength = 0.25f;         // units
}

void AirDrop::OnCreate()
{
    Receive("SyncAirDrop", &AirDrop::SyncAirDrop, From::Master);
    Receive("SyncGrounded", &AirDrop::SyncGrounded, From::Master);
}

void AirDrop::SetAirDrop()
{
    m_AirDropping = true;
    Get<BaseCharacterController>()->m_FlightLevel = FlightLevel::Parachute;
    Get<Body>()->SetGravityScale(ParachuteGravityScale);
    Send("SyncAirDrop", To::All);
}

void AirDrop::SyncAirDrop()
{
    AudioManager::PlaySoundOneShot(Sound("CargoPlaneFlyBySound"));
    m_ParachuteAnimator->CrossFade("Deploy", Animator::WithinOneFrame);
}

/// Ends the flight when the vehicle touches the ground, or at its landing height, because not every place has ground.
void AirDrop::OnPhysicsStep()
{
    if (!m_AirDropping || !IsMaster())
        return;
    constexpr Vec2 down{0, -1};
    const Vec2 position = Object().Position();
    const Vec2 rayStart = position + Vec2{0, GroundRayHeight};
    const bool isAtLandingHeight = position.y <= m_LandingHeight;
    if (isAtLandingHeight || Physics::Ray(rayStart, down, GroundRayLength, Layers::Mask("Ground")))
        Land();
}

void AirDrop::Land()
{
    EndFlight();
    Send("SyncGrounded", To::All);
    m_OnGrounded.Raise(*Get<BaseCharacterController>());
}

void AirDrop::EndFlight()
{
    m_AirDropping = false;
    m_LandingHeight = 0;
    Get<BaseCharacterController>()->m_FlightLevel = FlightLevel::None;
    Get<Body>()->SetGravityScale(1);
}

void AirDrop::SyncGrounded()
{
    const Vec2 position = Object().Position();
    PlayerCameraController::Instance().SmallExplosionShake(position);
    AudioManager::PlayDistanceSound(position, Sound("VehicleLandedSound"));
    m_ParachuteAnimator->CrossFade("Fold", Animator::WithinOneFrame);
}
}
