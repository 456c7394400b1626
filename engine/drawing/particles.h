#pragma once

#include "engine/drawing/visible.h"

#include <optional>
#include <vector>

/// How the particles of an effect look and fly. Ranges are drawn evenly; sizes and colours run from birth to end.
struct ParticleStyle {
    enum class Form : uint8_t { Soft, Dot, Streak, Chip, Ring };

    Form Shape = Form::Soft;
    int Burst = 10;           // at once, when it plays
    float Rate = 0;           // more a second, while it plays
    float Duration = 0;       // seconds that it plays; 0: until it is stopped
    Vec2 Life{0.3f, 0.6f};    // seconds, from and to
    Vec2 Speed{1, 3};         // units a second
    float Direction = 90;     // degrees; 0 is to the right
    float Spread = 360;       // degrees around it
    float Radius = 0;         // of the place where they are born
    float Width = 0;          // of that place, beyond its radius
    float Gravity = 0;        // units a second squared, downwards
    float Drag = 0;           // part of the speed lost a second
    Vec2 Size{0.2f, 0.4f};    // at birth and at the end
    Color Birth, End{1, 1, 1, 0};
    bool Glows = false;
    float (*GroundBelow)(Vec2 place) = nullptr;    // pieces end at that height; none: they fall on
};

/// An effect of many small pieces. They stay where they flew when the object moves on, and end with it.
class Particles : public Visible {
public:
    explicit Particles(const ParticleStyle& style, DrawOrder order = DrawOrder::Effects) : Visible(order), m_Style(style) {}

    ParticleStyle m_Style;
    bool m_PlaysOnEnable = true;

    void Play();
    /// No new ones; those in the air fly on.
    void Stop() { m_IsPlaying = false; }
    bool IsAlive() const { return m_IsPlaying || !m_Pieces.empty(); }

private:
    struct Piece {
        Vec2 Place, Velocity;
        float Age, Life;
        float Turn;      // radians
        float Ground;    // its height below the piece's birth
    };

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void Draw(Canvas& canvas) const override;
    void Emit();
    float FindGround(Vec2 place);

    std::vector<Piece> m_Pieces;
    std::optional<Vec2> m_LookedFrom;    // most pieces of a burst begin at one place
    float m_GroundThere = 0;
    float m_Due = 0;          // part of a piece
    float m_PlayedFor = 0;    // seconds
    bool m_IsPlaying = false;
};
