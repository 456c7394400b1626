#include "engine/drawing/particles.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"

#include <algorithm>

namespace {
/// How many of the small ones the player wants to see. Smoke may hide somebody, and a ring is alone: they stay.
float Share(const ParticleStyle& style)
{
    using enum ParticleStyle::Form;
    return style.Shape == Soft || style.Shape == Ring ? 1 : Detail::Chosen().Pieces;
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
    m_Pieces.clear();
    m_IsPlaying = false;
}

void Particles::Play()
{
    m_LookedFrom = {};
    m_IsPlaying = m_Style.Rate > 0;
    m_Due = m_PlayedFor = 0;
    const int burst = static_cast<int>(std::ceil(static_cast<float>(m_Style.Burst) * Share(m_Style)));
    for (int i = 0; i < burst; ++i)
        Emit();
}

float Particles::FindGround(Vec2 place)
{
    if (m_LookedFrom != place) {
        m_LookedFrom = place;
        m_GroundThere = m_Style.GroundBelow(place);
    }
    return m_GroundThere;
}

void Particles::Emit()
{
    const auto within = [](Vec2 range) { return EffectRandom::Float(range.x, range.y); };
    const float angle = (m_Style.Direction + EffectRandom::Float(-0.5f, 0.5f) * m_Style.Spread) * ToRadians;
    const float around = EffectRandom::Float(0, 2 * Pi);
    Vec2 start = Vec2{std::cos(around), std::sin(around)} * (m_Style.Radius * std::sqrt(EffectRandom::Float(0, 1)));
    if (m_Style.Width > 0)
        start.x += EffectRandom::Float(-0.5f, 0.5f) * m_Style.Width;
    const auto& toWorld = Object().ToWorld();
    const Vec2 place = toWorld * start;
    m_Pieces.push_back({place, toWorld.Direction(Vec2{std::cos(angle), std::sin(angle)} * within(m_Style.Speed)), 0, within(m_Style.Life),
                        EffectRandom::Float(0, 2 * Pi), m_Style.GroundBelow ? FindGround(place) : 0});
}

void Particles::OnFrame()
{
    const float time = Time::Delta();
    m_PlayedFor += time;
    if (m_Style.Duration > 0 && m_PlayedFor >= m_Style.Duration)
        m_IsPlaying = false;
    if (m_IsPlaying) {
        for (m_Due += m_Style.Rate * Share(m_Style) * time; m_Due >= 1; --m_Due)
            Emit();
    }
    const float kept = std::max(1 - m_Style.Drag * time, 0.0f);
    for (auto& piece : m_Pieces) {
        piece.Velocity = piece.Velocity * kept - Vec2{0, m_Style.Gravity * time};
        piece.Place += piece.Velocity * time;
        piece.Age += time;
    }
    std::erase_if(m_Pieces,
                  [this](const Piece& piece) { return piece.Age >= piece.Life || (m_Style.GroundBelow && piece.Place.y < piece.Ground); });
}

void Particles::Draw(Canvas& canvas) const
{
    canvas.SetGlowing(m_Style.Glows);
    for (const auto& piece : m_Pieces) {
        const float t = piece.Age / piece.Life;
        const Color color = Lerp(m_Style.Birth, m_Style.End, t);
        const float size = Lerp(m_Style.Size.x, m_Style.Size.y, t) / 2;
        switch (m_Style.Shape) {
        case ParticleStyle::Form::Soft: canvas.Disc(piece.Place, size, color, color.WithAlpha(0)); break;
        case ParticleStyle::Form::Dot: canvas.Disc(piece.Place, size, color); break;
        case ParticleStyle::Form::Ring: canvas.Ring(piece.Place, size, size * (1 - t) * 0.2f, color); break;
        case ParticleStyle::Form::Streak: canvas.Streak(piece.Place - piece.Velocity * 0.05f, piece.Place, size * 2, color); break;
        case ParticleStyle::Form::Chip: {
            const float turn = piece.Turn + piece.Age * 9;
            const Vec2 x = Vec2{std::cos(turn), std::sin(turn)} * size, y{-x.y * 0.6f, x.x * 0.6f};
            canvas.Quad({piece.Place - x - y, piece.Place + x - y, piece.Place + x + y, piece.Place - x + y}, color);
            break;
        }
        }
    }
    canvas.SetGlowing(false);
}
