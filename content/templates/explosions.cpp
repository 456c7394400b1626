// Templates of explosions. Each one has several layers of particles: smoke at the back, then dust, fire and sparks, and a flash in front.

#include "content/templates/smoke.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/battle/pooled_explosion_particle.h"

namespace Korvane {
namespace {
using Form = ParticleStyle::Form;

// Particles change from the first color to the second one while they exist. In the styles below, `Size` is the size at the start and at the
// end, while `Life` and `Speed` are ranges.
constexpr Color FireColor = Color::Hex(0xffc15a), FadedFire = Color::Hex(0xff4a12, 0);
constexpr Color SmokeColor = Color::Hex(0x4a4440, 0.6f), FadedSmoke = Color::Hex(0x2c2a2a, 0);
constexpr Color DustColor = Color::Hex(0xb9a483, 0.5f), FadedDust = Color::Hex(0xb9a483, 0);
constexpr Color SparkColor = Color::Hex(0xffdf9a);
constexpr float FireSeconds = 8;    // how long the ground burns

// clang-format off
ParticleStyle Flash(float size, Color color)
{
    return {.Burst = 1, .Life = {0.1f, 0.1f}, .Speed = {}, .Size = {size, size * 1.2f}, .StartColor = color, .EndColor = color.WithAlpha(0), .Glows = true};
}

/// A ring that grows, like the shock wave of an explosion.
ParticleStyle ShockWave(float size, Color color)
{
    return {.Shape = Form::Ring, .Burst = 1, .Life = {0.3f, 0.3f}, .Speed = {}, .Size = {0.6f, size}, .StartColor = color, .EndColor = color.WithAlpha(0)};
}

/// Flames that fly upwards and to both sides, but not into the ground.
ParticleStyle Fireball(int count, float speed, float size, float spread = 210)
{
    return {.Burst = count, .Life = {0.2f, 0.6f}, .Speed = {speed * 0.2f, speed}, .Spread = spread, .Radius = 0.3f, .Gravity = -2, .Drag = 4,
            .Size = {size, size * 0.3f}, .StartColor = FireColor, .EndColor = FadedFire, .Glows = true};
}

/// Dust that flies along the ground. `direction` is in degrees; 0 is to the right.
ParticleStyle GroundDust(float direction)
{
    return {.Burst = 7, .Life = {0.5f, 1.1f}, .Speed = {2, 8}, .Direction = direction, .Spread = 16, .Gravity = -0.2f, .Drag = 3,
            .Size = {0.5f, 1.5f}, .StartColor = DustColor, .EndColor = FadedDust};
}

ParticleStyle FlyingSparks(int count, float speed, Color color)
{
    return {.Shape = Form::Streak, .Burst = count, .Life = {0.2f, 0.5f}, .Speed = {speed / 2, speed}, .Direction = 90, .Spread = 220,
            .Gravity = 9, .Size = {0.06f, 0.02f}, .StartColor = color, .EndColor = FadedFire, .Glows = true};
}

const ParticleStyle ExplosionSmoke = {.Burst = 14, .Life = {0.8f, 1.9f}, .Speed = {1, 6}, .Spread = 170, .Radius = 0.3f, .Gravity = -1.2f,
                                      .Drag = 3.5f, .Size = {0.8f, 2.3f}, .StartColor = SmokeColor, .EndColor = FadedSmoke};

/// Returns the particles of an explosion, from the back to the front.
std::vector<ParticleStyle> Explosion(float fireSpeed, float flameSize, float fireSpread)
{
    constexpr float toTheRight = 4, toTheLeft = 176;    // degrees; both slightly upwards
    constexpr int flameCount = 16, sparkCount = 16;
    constexpr float sparkSpeed = 15;                // units a second
    constexpr float ringSize = 7, flashSize = 5;    // units
    return {
        GroundDust(toTheRight), GroundDust(toTheLeft),
        // Fire that turns into smoke.
        {.Burst = 12, .Life = {0.3f, 0.8f}, .Speed = {1, fireSpeed}, .Spread = fireSpread, .Radius = 0.3f, .Gravity = -2, .Drag = 4,
         .Size = {0.7f, 1.5f}, .StartColor = Color::Hex(0xe0661f, 0.85f), .EndColor = FadedSmoke},
        Fireball(flameCount, fireSpeed, flameSize, fireSpread),
        // Dark splinters.
        {.Shape = Form::Chip, .Burst = 16, .Life = {0.5f, 1.1f}, .Speed = {5, 11}, .Spread = 200, .Gravity = 16, .Size = {0.13f, 0.08f},
         .StartColor = Color::Hex(0x3a3531), .EndColor = Color::Hex(0x3a3531, 0.5f)},
        FlyingSparks(sparkCount, sparkSpeed, SparkColor),
        ShockWave(ringSize, Color::Hex(0xfff2c9, 0.55f)),
        Flash(flashSize, Color::Hex(0xfff2c9, 0.9f)),
    };
}

/// Three variants: fire in all directions, a column of fire upwards, and slow wide fire.
const std::vector<ParticleStyle> ExplosionVariants[] = {Explosion(9, 1.3f, 200), Explosion(15, 1.2f, 70), Explosion(7, 1.7f, 240)};

// An explosion after which the ground burns.
const ParticleStyle FlameSmoke = {.Burst = NoBurst, .Rate = 7, .Duration = FireSeconds, .Life = {1, 2}, .Speed = {0.6f, 1.4f}, .Spread = 30,
                                  .Width = 5, .Gravity = -0.5f, .Size = {0.5f, 1.6f}, .StartColor = Color::Hex(0x3a3531, 0.3f), .EndColor = FadedSmoke};
const std::vector<ParticleStyle> FlameExplosion = {
    {.Burst = 30, .Rate = 110, .Duration = FireSeconds, .Life = {0.35f, 0.85f}, .Speed = {0.9f, 2.6f}, .Spread = 24, .Width = 5.4f,
     .Size = {0.66f, 0.12f}, .StartColor = Color::Hex(0xff8a2a, 0.7f), .EndColor = FadedFire, .Glows = true},
    {.Burst = NoBurst, .Rate = 60, .Duration = FireSeconds, .Life = {0.2f, 0.45f}, .Speed = {0.3f, 1}, .Spread = 30, .Width = 5,
     .Size = {0.4f, 0.1f}, .StartColor = Color::Hex(0xfff0b0, 0.8f), .EndColor = Color::Hex(0xffb14a, 0), .Glows = true},
    {.Shape = Form::Dot, .Burst = 6, .Rate = 9, .Duration = FireSeconds, .Life = {0.6f, 1.4f}, .Speed = {1, 3}, .Spread = 50, .Width = 5,
     .Gravity = -1, .Size = {0.05f, 0.02f}, .StartColor = SparkColor, .EndColor = FadedFire, .Glows = true},
    Fireball(22, 9, 1.1f),
    FlyingSparks(14, 12, SparkColor),
    Flash(4, Color::Hex(0xffd58a, 0.8f)),
};

// The explosion of an enemy whom a player with the perk Pyromaniac has killed with a flamethrower.
const ParticleStyle InfernoSmoke = {.Burst = 16, .Life = {0.8f, 1.6f}, .Speed = {2, 7}, .Spread = 200, .Gravity = -2, .Drag = 3,
                                    .Size = {0.9f, 2.4f}, .StartColor = SmokeColor, .EndColor = FadedSmoke};
const std::vector<ParticleStyle> InfernoExplosion = {
    Fireball(40, 16, 1.6f),
    FlyingSparks(30, 20, SparkColor),
    ShockWave(12, Color::Hex(0xffb14a, 0.8f)),
    Flash(7, Color::Hex(0xffc15a, 0.8f)),
};

const ParticleStyle FlashSmoke = {.Burst = 9, .Life = {0.6f, 1.3f}, .Speed = {0.5f, 2}, .Gravity = -0.6f, .Drag = 2, .Size = {0.5f, 1.5f},
                                  .StartColor = Color::Hex(0xeef3f7, 0.5f), .EndColor = Color::Hex(0xeef3f7, 0)};
const std::vector<ParticleStyle> FlashbangExplosion = {
    FlyingSparks(26, 18, Color::Hex(0xffffff)),
    ShockWave(10, Color::Hex(0xffffff, 0.8f)),
    {.Burst = 1, .Life = {0.35f, 0.35f}, .Speed = {}, .Size = {9, 3}, .StartColor = Color::Hex(0xffffff), .EndColor = Color::Hex(0xcfe8ff, 0), .Glows = true},
    Flash(14, Color::Hex(0xffffff, 0.95f)),
};

/// The green cloud of a healing grenade.
const std::vector<ParticleStyle> HealExplosion = {
    {.Burst = 26, .Life = {0.9f, 1.8f}, .Speed = {1, 8}, .Spread = 190, .Radius = 0.4f, .Gravity = -0.4f, .Drag = 2.6f, .Size = {0.6f, 2},
     .StartColor = Color::Hex(0x43d17a, 0.42f), .EndColor = Color::Hex(0x9affc4, 0)},
    {.Shape = Form::Dot, .Burst = 34, .Life = {0.7f, 1.7f}, .Speed = {1, 7}, .Spread = 200, .Gravity = -1.4f, .Drag = 2.2f, .Size = {0.12f, 0.03f},
     .StartColor = Color::Hex(0xbfffd6), .EndColor = Color::Hex(0x43d17a, 0), .Glows = true},
    ShockWave(8, Color::Hex(0x9affc4, 0.7f)),
    Flash(3, Color::Hex(0x9affc4, 0.7f)),
};

/// The smoke signal that calls a helicopter.
const ParticleStyle GreenSmoke = {.Burst = 6, .Rate = 16, .Duration = 24, .Life = {2, 4.5f}, .Speed = {0.8f, 2}, .Direction = 78,
                                  .Spread = 26, .Gravity = -0.3f, .Drag = 0.5f, .Size = {0.4f, 2.6f}, .StartColor = Color::Hex(0x57c96b, 0.5f), .EndColor = Color::Hex(0x9ad8a2, 0)};
// clang-format on

/// Adds the layers from back to front. `smoke` is drawn behind all of them; null: no smoke.
void BuildEffect(SceneObject& object, const std::vector<ParticleStyle>& layers, const ParticleStyle* smoke = nullptr)
{
    if (smoke)
        AddSmoke(object, *smoke);
    for (const auto& layer : layers)
        object.Add<Particles>(layer);
}

/// Builds the ordinary explosion. It shows one of its variants each time. A bright star marks its place in the first frames.
void BuildExplosion(SceneObject& object)
{
    AddSmoke(object, ExplosionSmoke);
    auto& variants = object.AddChild("Variants");
    for (const auto& particles : ExplosionVariants)
        BuildEffect(variants.AddChild("Variant"), particles);
    object.Add<PooledExplosionParticle>()->m_SubParticles = variants;
    constexpr int starDrawLevel = 1;    // in front of the particles
    object.AddChild("Star").Add<Sprite>(Drawing("effects/blast"), DrawOrder::Effects, starDrawLevel);
    object.Add<Animator>("blast");    // lets the star fade
}

const Template Templates[] = {
    {"Explosion", BuildExplosion},
    {"FlameExplosion", [](SceneObject& o) { BuildEffect(o, FlameExplosion, &FlameSmoke); }},
    {"InfernoExplosion", [](SceneObject& o) { BuildEffect(o, InfernoExplosion, &InfernoSmoke); }},
    {"FlashbangExplosion", [](SceneObject& o) { BuildEffect(o, FlashbangExplosion, &FlashSmoke); }},
    {"HealExplosion", [](SceneObject& o) { BuildEffect(o, HealExplosion); }},
    {"GreenSmoke", [](SceneObject& o) { AddSmoke(o, GreenSmoke); }},
};
}
}
