#pragma once

#include "engine/drawing/camera.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// The battle's camera. It follows its target smoothly, shakes after explosions and shots, and can zoom in for a moment.
class PlayerCameraController : public SceneManager<PlayerCameraController> {
public:
    Ref<SceneObject> m_Target;
    Rect m_Limits{{-1e6f, -1e6f}, {1e6f, 1e6f}};    // the part of the level that may be visible
    float m_ViewMargin = 0;                         // units beyond the left and right limit that may be visible, too
    float m_MinViewAhead = 0;                       // the view shows at least this many units in front of the player
    std::vector<float> m_Walls;                     // x of walls between parts of the level; the view doesn't go beyond them
    /// The present amount of shaking. At the end of each shake, it returns to the amount that `SetDefaultShake` has set.
    float m_RandomShake = 0;

    /// Jumps to the target without a smooth movement, for example after the target was teleported.
    void MoveInstantly();
    /// Zooms in on the player and stays there.
    void ZoomInOnPlayer();
    /// Zooms in on this position a little, and returns after about two seconds.
    void ZoomInBriefly(Vec2 place);

    struct CameraShakeParameter {
        float Amount = 1;              // the peak of the shake; 1 moves the view by up to 0.2 units
        float StepAmount = 0.3f;       // the shaking grows and fades in steps of this amount
        float TimeStep = 0.025f;       // seconds between two of these steps
        float MaxShakeTime = 0.25f;    // seconds for which the shaking stays at `Amount`
    };
    /// Starts a shake. It replaces a running one.
    void Shake(const CameraShakeParameter& parameter);
    // These shakes are weaker the farther the player is from `position`, and there is none beyond a certain distance.
    void SmallExplosionShake(Vec2 position);
    void BigExplosionShake(Vec2 position);
    /// `amountPerUnit`: how much stronger the shake is for each unit that the player is nearer than `maxDistance`.
    void GunShake(Vec2 position, float maxDistance, float amountPerUnit);
    /// Shakes the camera in this frame only. Called in each frame in which something heavy moves at `position`.
    void ShakeThisFrame(Vec2 position, float amount);
    /// Sets the shaking that never ends, for example on a moving train.
    void SetDefaultShake(float newShake) { m_RandomShake = m_DefaultRandomShake = newShake; }

private:
    /// A temporary zoom.
    struct CloseUp {
        std::optional<Vec2> Position{};    // no value: the player, wherever the character is
        float ZoomShare;                   // how much of its height the view loses: 0.2 is a fifth
        float MoveShare;                   // how far the camera moves towards the position: 1 is the whole distance
        float ApproachSeconds;             // duration of the zoom
        float ReturnDelay;                 // seconds from the start until the camera zooms out again
        double StartedAt = 0;              // on the clock of `Time::Now`
    };

    void OnLateFrame() override;
    Vec2 GetWantedPosition() const;
    Vec2 ClampToLimits(Vec2 wanted) const;
    void StartCloseUp(CloseUp closeUp);
    Vec2 UpdateCloseUp(Vec2 usualPosition) const;
    float PlayerDistance(Vec2 position) const;
    Routine CoShake(CameraShakeParameter parameter);

    Vec2 m_Velocity;    // of the camera; `SmoothDamp` keeps it from frame to frame
    float m_DefaultRandomShake = 0;
    float m_ShakeOfThisFrame = 0;    // the strongest shaking that `ShakeThisFrame` was called with in this frame
    RoutineHandle m_CoShake;
    std::optional<CloseUp> m_CloseUp;
    float m_FullHeight = 0;    // height of the view before the first close-up
};
}
