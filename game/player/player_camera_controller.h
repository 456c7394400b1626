#pragma once

#include "engine/drawing/camera.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// The battle's camera: it follows softly and shakes when something near shakes the player.
class PlayerCameraController : public SceneManager<PlayerCameraController> {
public:
    Ref<SceneObject> m_Target;
    Rect m_Limits{{-1e6f, -1e6f}, {1e6f, 1e6f}};    // of what may be seen
    float m_LookBeyond = 0;                         // units past the limits, to either side
    float m_SeenAhead = 0;                          // units that the player sees at least before him
    std::vector<float> m_Walls;                     // x of those that the picture ends at: behind them is another part of the level
    /// How much it trembles now. Shakes raise it for a while.
    float m_RandomShake = 0;

    /// For a target that has been teleported.
    void MoveInstantly();
    /// Comes nearer to the player, and stays.
    void CloseIn();
    /// Comes a little nearer to this place, and goes back.
    void GlanceAt(Vec2 place);

    struct CameraShakeParameter {
        float Amount = 1;              // at the height of it
        float StepAmount = 0.3f;       // on the way up and down ...
        float TimeStep = 0.025f;       // ... each time after so many seconds
        float MaxShakeTime = 0.25f;    // seconds at the height
    };
    /// In place of the shake before.
    void Shake(const CameraShakeParameter& parameter);
    // Less with the distance along the ground, and nothing from far away.
    void SmallExplosionShake(Vec2 position);
    void BigExplosionShake(Vec2 position);
    void GunShake(Vec2 position, float shakeDistance, float shakeAmount);
    /// In each frame in which something heavy moves there.
    void Tremble(Vec2 position, float amount);
    /// A rumble that stays, as on a train.
    void SetDefaultShake(float newShake) { m_RandomShake = m_DefaultRandomShake = newShake; }

private:
    void OnLateFrame() override;
    Vec2 PlaceForTarget() const;
    /// The nearest place from which nothing is seen that may not be.
    Vec2 WithinLimits(Vec2 wanted) const;
    Vec2 ComeNearer(Vec2 from) const;
    float DistanceTo(Vec2 position) const;
    Routine CoShake(CameraShakeParameter parameter);

    /// What it comes nearer to, and how.
    struct Approach {
        std::optional<Vec2> Place{};    // none: the player, wherever he is thrown
        float Zoom;                     // the part of the view's height that is lost
        float Way;                      // the part of the way to the place that it goes
        float Seconds;                  // until it is there
        float End;                      // seconds after which it goes back
        double Begin = 0;
    };
    void Begin(Approach approach);

    Vec2 m_Velocity;    // of the following
    float m_DefaultRandomShake = 0;
    float m_Tremble = 0;    // in this frame
    RoutineHandle m_CoShake;
    std::optional<Approach> m_Approach;
    float m_FullHeight = 0;    // of the view, while it is nearer
};
}
