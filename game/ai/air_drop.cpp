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
constexpr float ParachuteGravity = 0.1f;                   // of the usual
constexpr float KneeHeight = 0.1f, GroundReach = 0.25f;    // units: from where it feels for the ground, and how far down
constexpr float ParachuteBlend = 0.01f;                    // seconds
}

void AirDrop::OnCreate()
{
    Receive("SyncAirDrop", &AirDrop::SyncAirDrop, From::Master);
    Receive("SyncGrounded", &AirDrop::SyncGrounded, From::Master);
}

void AirDrop::SetAirDrop()
{
    m_AirDropping = true;
    Get<BaseCharacterController>()->m_Flight = Flight::Parachute;
    Get<Body>()->SetGravityScale(ParachuteGravity);
    Send("SyncAirDrop", To::All);
}

void AirDrop::SyncAirDrop()
{
    AudioManager::PlaySoundOneShot(Sound("CargoPlaneFlyBySound"));
    m_ParachuteAnimator->CrossFade("Deploy", ParachuteBlend);
}

void AirDrop::OnPhysicsStep()
{
    if (!m_AirDropping || !IsMaster())
        return;
    const Vec2 feet = Object().Position();
    if (feet.y <= m_LandingHeight || Physics::Ray(feet + Vec2{0, KneeHeight}, {0, -1}, GroundReach, Layers::Mask("Ground")))
        Land();
}

void AirDrop::Land()
{
    End();
    Send("SyncGrounded", To::All);
    m_OnGrounded.Raise(*Get<BaseCharacterController>());
}

void AirDrop::End()
{
    m_AirDropping = false;
    m_LandingHeight = 0;
    Get<BaseCharacterController>()->m_Flight = Flight::None;
    Get<Body>()->SetGravityScale(1);
}

void AirDrop::SyncGrounded()
{
    const Vec2 position = Object().Position();
    PlayerCameraController::Instance().SmallExplosionShake(position);
    AudioManager::PlayDistanceSound(position, Sound("VehicleLandedSound"));
    m_ParachuteAnimator->CrossFade("Fold", ParachuteBlend);
}
}
