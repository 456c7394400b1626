#include "engine/drawing/particles.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"

#include <algorithm>

namespace {
/// Returns the factor by which the chosen `Detail` multiplies the number of particles. It is always 1 for soft particles, because smoke
/// must hide figures equally well for all players, and for rings, because an effect has only one at a time.
float DetailFactor(const ParticleStyle& style)
{
    using enum ParticleStyle::Form;
    return style.Shape == Soft || style.Shape == Ring ? 1 : Detail::Chosen().ParticleFactor;
}

void DrawChip(Canvas& canvas, Vec2 center, float radius, float angle, Color color)
{
    constexpr float HeightShare = 0.6f;    // of the chip's length
    const Vec2 halfLength = Vec2{std::cos(angle), std::sin(angle)} * radius;
    const Vec2 halfHeight{-halfLength.y * HeightShare, halfLength.x * HeightShare};    // at a right angle to the length
    canvas.Quad({center - halfLength - halfHeight, center + halfLength - halfHeight, center + halfLength + halfHeight,
                 center - halfLength + halfHeight},
                color);
}
}

void Particles::OnEnable()
{
    Visible::OnEnable();
    if (m_PlaysOnEnable)
        Play();
}

void Particles::OnDisable()
{
    Visible::OnDisable();
    m_Particles.clear();
    m_IsPlaying = false;
}

void Particles::Play()
{
    m_LastGroundPosition.reset();      // the ground may have changed since the last time
    m_IsPlaying = m_Style.Rate > 0;    // a style without a rate only has the burst below
    m_DueParticles = 0;
    m_PlayedSeconds = 0;
    const int burst = static_cast<int>(std::ceil(static_cast<float>(m_Style.Burst) * DetailFactor(m_Style)));
    for (int i = 0; i < burst; ++i)
        Emit();
}

/// Returns the height of the ground below a position. Keeps the last result, because most particles of a burst appear at the same position.
float Particles::GroundHeightBelow(Vec2 position)
{
    if (m_LastGroundPosition != position) {
        m_LastGroundPosition = position;
        m_LastGroundHeight = m_Style.GroundBelow(position);
    }
    return m_LastGroundHeight;
}

/// Adds one particle, with random values in the ranges of the style.
void Particles::Emit()
{
    // In the ranges of the style, `x` is the lowest value and `y` the highest one.
    const auto randomIn = [](Vec2 range) { return EffectRandom::Float(range.x, range.y); };
    const float direction = (m_Style.Direction + EffectRandom::Float(-0.5f, 0.5f) * m_Style.Spread) * ToRadians;
    const float startAngle = EffectRandom::Float(0, 2 * Pi);
    const float startDistance = m_Style.Radius * std::sqrt(EffectRandom::Float(0, 1));    // the root spreads particles evenly over the disc
    Vec2 start = Vec2{std::cos(startAngle), std::sin(startAngle)} * startDistance;
    if (m_Style.Width > 0)    // stretches the disc sideways
        start.x += EffectRandom::Float(-0.5f, 0.5f) * m_Style.Width;
    const float speed = randomIn(m_Style.Speed);
    const float life = randomIn(m_Style.Life);
    const float rotation = EffectRandom::Float(0, 2 * Pi);
    const auto& toWorld = Object().ToWorld();
    const Vec2 position = toWorld * start;
    const float groundHeight = m_Style.GroundBelow ? GroundHeightBelow(position) : 0;    // never used without `GroundBelow`
    m_Particles.push_back({.Position = position,
                           .Velocity = toWorld.Direction(Vec2{std::cos(direction), std::sin(direction)} * speed),
                           .Age = 0,
                           .Life = life,
                           .Rotation = rotation,
                           .GroundHeight = groundHeight});
}

void Particles::OnFrame()
{
    const float deltaTime = Time::Delta();
    m_PlayedSeconds += deltaTime;
    const bool endsByItself = m_Style.Duration > 0;    // otherwise, particles appear until `Stop` is called
    if (endsByItself && m_PlayedSeconds >= m_Style.Duration)
        m_IsPlaying = false;
    if (m_IsPlaying) {
        m_DueParticles += m_Style.Rate * DetailFactor(m_Style) * deltaTime;
        for (; m_DueParticles >= 1; --m_DueParticles)    // the fraction that remains counts in the next frame
            Emit();
    }
    const float keptShare = std::max(1 - m_Style.Drag * deltaTime, 0.0f);    // the share of its speed that a particle keeps in this frame
    for (auto& particle : m_Particles) {
        particle.Velocity = particle.Velocity * keptShare - Vec2{0, m_Style.Gravity * deltaTime};
        particle.Position += particle.Velocity * deltaTime;
        particle.Age += deltaTime;
    }
    std::erase_if(m_Particles, [this](const Particle& particle) {
        const bool isInGround = m_Style.GroundBelow && particle.Position.y < particle.GroundHeight;
        return isInGround || particle.Age >= particle.Life;
    });
}

void Particles::Draw(Canvas& canvas) const
{
    canvas.SetGlowing(m_Style.Glows);
    for (const auto& particle : m_Particles) {
        const Vec2 position = particle.Position;
        const float lifeShare = particle.Age / particle.Life;
        const Color color = Lerp(m_Style.StartColor, m_Style.EndColor, lifeShare);
        const float firstDiameter = m_Style.Size.x, lastDiameter = m_Style.Size.y;
        const float radius = Lerp(firstDiameter, lastDiameter, lifeShare) / 2;
        switch (m_Style.Shape) {
        case ParticleStyle::Form::Soft: canvas.Disc(position, radius, color, color.WithAlpha(0)); break;
        case ParticleStyle::Form::Dot: canvas.Disc(position, radius, color); break;
        case ParticleStyle::Form::Ring: {
            constexpr float WidthShare = 0.2f;    // width of a new ring as a share of its radius; it gets thinner until the ring disappears
            canvas.Ring(position, radius, radius * (1 - lifeShare) * WidthShare, color);
            break;
        }
        case ParticleStyle::Form::Streak: {
            constexpr float TrailSeconds = 0.05f;    // the streak covers the way that the particle has flown in this time
            canvas.Streak(position - particle.Velocity * TrailSeconds, position, radius * 2, color);
            break;
        }
        case ParticleStyle::Form::Chip: {
            constexpr float RotationSpeed = 9;    // radians per second
            DrawChip(canvas, position, radius, particle.Rotation + particle.Age * RotationSpeed, color);
            break;
        }
        }
    }
    canvas.SetGlowing(false);
}
