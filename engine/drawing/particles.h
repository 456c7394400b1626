#pragma once

#include "engine/drawing/visible.h"

#include <optional>
#include <vector>

/// How the particles of an effect look and fly. Where a `Vec2` is a range, each particle gets a random value between x and y.
struct ParticleStyle {
    enum class Form : uint8_t { Soft, Dot, Streak, Chip, Ring };

    Form Shape = Form::Soft;
    int Burst = 10;           // number of particles that appear when the effect starts
    float Rate = 0;           // number of particles per second that appear while the effect plays; 0: only the burst appears
    float Duration = 0;       // seconds in which particles appear; 0: until the effect is stopped
    Vec2 Life{0.3f, 0.6f};    // range of a particle's lifetime, in seconds
    Vec2 Speed{1, 3};         // range, in units per second
    float Direction = 90;     // degrees; 0: to the right, 90: up
    float Spread = 360;       // degrees; particles fly up to half of it to each side of `Direction`
    float Radius = 0;         // units; particles appear anywhere in a disc of this radius around the object
    float Width = 0;          // units by which that disc is wider than high
    float Gravity = 0;        // units per second squared, downwards
    float Drag = 0;           // how quickly particles slow down: speed lost per second, divided by the speed; 0: not at all
    Vec2 Size{0.2f, 0.4f};    // diameter in units when a particle appears (x), and when it disappears (y)
    Color StartColor, EndColor{1, 1, 1, 0};
    bool Glows = false;    // see `Canvas::SetGlowing`
    /// Returns the height of the ground below a position, where particles disappear. Null: they fall through the ground.
    float (*GroundBelow)(Vec2 place) = nullptr;
};

/// An effect of many small particles. When the object moves, particles that are already there don't move with it. When the
/// object is deactivated, all its particles disappear.
class Particles : public Visible {
public:
    explicit Particles(const ParticleStyle& style, DrawOrder order = DrawOrder::Effects) : Visible(order), m_Style(style) {}

    ParticleStyle m_Style;
    bool m_PlaysOnEnable = true;

    void Play();
    /// No new particles appear from now on. Those that are already there fly on.
    void Stop() { m_IsPlaying = false; }
    bool IsAlive() const { return m_IsPlaying || !m_Particles.empty(); }

private:
    struct Particle {
        Vec2 Position, Velocity;
        float Age, Life;       // seconds
        float Rotation;        // radians
        float GroundHeight;    // height of the ground below the position where the particle appeared
    };

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void Draw(Canvas& canvas) const override;
    void Emit();
    float GroundHeightBelow(Vec2 position);

    std::vector<Particle> m_Particles;
    std::optional<Vec2> m_LastGroundPosition;    // position for which `m_LastGroundHeight` was found
    float m_LastGroundHeight = 0;
    float m_DueParticles = 0;    // number of particles that have to appear now; a fraction is kept for the next frame
    float m_PlayedSeconds = 0;
    bool m_IsPlaying = false;
};
