#include "game/battle/vfx_generator.h"

#include "engine/core/enum_name.h"
#include "engine/core/random.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "game/battle/ejected_case.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/copy_transform.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/number_text.h"

#include <cmath>

namespace Korvane {
namespace {
// In the order of `WeaponCasingType`.
constexpr const char* CasePools[] = {"PistolCase",         "RifleCase",        "ShotgunCase", "AmmoLinker", "GrenadeCase",
                                     "M1Garand_EmptyClip", "GrenadeSafetyPin", "120mmCase",   "25mmCase"};

// How long the effects are visible.
constexpr float ExplosionSeconds = 2;
constexpr float BloodSeconds = 1;
constexpr float HealSeconds = 3;
constexpr float GoreSeconds = 5;
constexpr float GoreBloodSeconds = 3;
constexpr float CaseSeconds = 3;
constexpr float TextSeconds = 0.7f;

// How many effects of one kind can be visible at the same time.
constexpr size_t MaxExplosions = 20;
constexpr size_t MaxOtherEffects = 300;

constexpr float MaxCaseScale = 3;             // limits the scale that another machine sends
constexpr float TextSpread = 0.3f;            // units; texts appear at a random offset of up to this size on each axis
constexpr float MinExplosionHeight = 0.4f;    // units above `ExplosionParameter::Position`, for an explosion of scale 1

/// Returns the height of the digits in units. It grows with the damage.
float DamageTextSize(float damage)
{
    constexpr float baseSize = 0.13f;
    constexpr float growthPerDoubling = 0.05f;
    constexpr float minSize = 0.16f;
    constexpr float maxSize = 0.56f;
    return std::clamp(baseSize + growthPerDoubling * std::log2(std::max(damage, 1.0f)), minSize, maxSize);
}

std::string FormatDamage(float damage)
{
    constexpr float limit = 1e9f;    // another machine may send any amount; larger ones don't fit into an `int`
    return GroupedNumber(static_cast<int>(std::clamp(damage, -limit, limit)));
}
}

void VFXGenerator::OnSetUp()
{
    Receive("CreateDodgeTextInternal", &VFXGenerator::CreateDodgeTextInternal, From::Anyone);
    Receive("CreateEjectingCaseInternal", &VFXGenerator::CreateEjectingCaseInternal, From::Anyone);
}

void VFXGenerator::CreateExplosion(Vec2 position)
{
    ShowExplosion(position, 1);
    AudioManager::PlayDistanceExplosionSound(position);
}

/// Shows an effect from the pool group with the name `pool` for `seconds`. If `scale` is 0, the effect keeps its own scale.
SceneObject& VFXGenerator::Show(std::string_view pool, Vec2 position, float seconds, float scale, Turn rotation)
{
    auto limiter = m_Limiters.find(pool);
    if (limiter == m_Limiters.end()) {    // the first effect from this group
        const size_t maxEffects = pool == "Explosion" ? MaxExplosions : MaxOtherEffects;
        limiter = m_Limiters.emplace(pool, maxEffects).first;
    }
    auto& effect = limiter->second.Add(pool, position, rotation);    // if there are too many, the oldest one disappears
    if (scale > 0)
        effect.SetLocalScale(scale);
    InGamePoolManager::Instance().Return(effect, seconds);
    return effect;
}

void VFXGenerator::ShowExplosion(Vec2 position, float scale) { Show("Explosion", position, ExplosionSeconds, scale); }

void VFXGenerator::CreateMultipleExplosion(const ExplosionParameter& parameter) { Start(CoExplode(parameter)); }

/// Shows a series of explosions that wanders: each one is at a random offset from the one before.
Routine VFXGenerator::CoExplode(ExplosionParameter parameter)
{
    Vec2 position = parameter.Position;
    for (int i = 0; i < parameter.Count; ++i) {
        AudioManager::PlayDistanceExplosionSound(position);    // before the move: the first sound comes from the exploding object itself
        const float maxOffset = parameter.RandomOffset;
        position += Vec2{EffectRandom::Float(-maxOffset, maxOffset), EffectRandom::Float(-maxOffset, maxOffset)};
        position.y = std::max(position.y, parameter.Position.y + MinExplosionHeight * parameter.Scale);
        ShowExplosion(position, parameter.Scale);
        co_await Seconds(parameter.RepeatTime);
    }
}

void VFXGenerator::CreateBloodSplatter(Vec2 position) { Show("BloodSplatter", position, BloodSeconds); }
void VFXGenerator::CreateHealImpact(Vec2 position) { Show("HealImpact", position, HealSeconds); }

/// Throws a piece of flesh in a random direction, with blood that follows it, unless the player's options hide this. `force` is the largest
/// impulse on each axis.
void VFXGenerator::CreateGoreFlesh(Vec2 position, float force, float red, float green, float blue)
{
    if (GameSettingManager::Instance().m_BodyAmputation == VFX::BodyAmputation::Off)
        return;
    auto& flesh = Show("GoreFlesh", position, GoreSeconds);
    flesh.GetInChildren<Sprite>()->SetTint({red, green, blue, 1});
    const auto body = flesh.Get<Body>();
    body->AddImpulse({EffectRandom::Float(-force, force), EffectRandom::Float(-force, force)});
    body->AddTorque(static_cast<float>(EffectRandom::Int(1, 3)));
    constexpr float bloodScale = 0.5f;
    auto& blood = Show("AmputatedBloodSplatter", position, GoreBloodSeconds, bloodScale);
    blood.Get<Utility::CopyTransform>()->Target = flesh;
}

void VFXGenerator::CreateEjectingCase(WeaponCasingType type, Vec2 position, Vec2 velocity, float scale)
{
    CreateEjectingCaseInternal(type, position, velocity, scale);
    Send("CreateEjectingCaseInternal", To::Others, type, position, velocity, scale);
}

/// Ejects a cartridge case only on this machine. `velocity` is in units a second. Another machine may send any `type` and `scale`.
void VFXGenerator::CreateEjectingCaseInternal(WeaponCasingType type, Vec2 position, Vec2 velocity, float scale)
{
    const auto index = static_cast<size_t>(type);
    if (index >= std::size(CasePools)) {
        Log::Error("Invalid Case Type: " + EnumName(type));
        return;
    }
    constexpr float minSpin = 400;    // degrees a second
    constexpr float maxSpin = 900;
    constexpr Turn startRotation{90};    // upright
    auto& ejectedCase = Show(CasePools[index], position, CaseSeconds, std::min(scale, MaxCaseScale), startRotation);
    ejectedCase.Get<EjectedCase>()->Throw(velocity, EffectRandom::Float(minSpin, maxSpin));
}

void VFXGenerator::CreateDamageText(float damage, Vec2 position, float opacity)
{
    ShowText("DamageText", "<size=" + std::to_string(DamageTextSize(damage)) + ">" + FormatDamage(damage) + "</size>", position, opacity);
}

void VFXGenerator::CreateCriticalDamageText(float damage, Vec2 position, float opacity)
{
    ShowText("CriticalDamageText", "<size=0.2>[CRIT]</size>\n" + FormatDamage(damage), position, opacity);
}

void VFXGenerator::CreateDodgeText(Vec2 position)
{
    CreateDodgeTextInternal(position);
    Send("CreateDodgeTextInternal", To::Others, position);
}

void VFXGenerator::CreateDodgeTextInternal(Vec2 position) { ShowText("DodgeText", {}, position); }

void VFXGenerator::CreateCashText(int amount, Vec2 position) { ShowText("CashText", "$" + GroupedNumber(amount), position); }

/// Shows a text that rises from this position, unless the position is out of view. An empty `text` keeps the text of the template.
void VFXGenerator::ShowText(std::string_view pool, std::string text, Vec2 position, float opacity)
{
    const auto camera = Camera::Main();
    if (!camera || !camera->VisibleArea().Contains(position))
        return;
    position += Vec2{EffectRandom::Float(-TextSpread, TextSpread), EffectRandom::Float(-TextSpread, TextSpread)};
    auto& effect = Show(pool, position, TextSeconds);
    const auto label = effect.GetInChildren<WorldLabel>();
    label->SetTint(label->Tint().WithAlpha(opacity));
    if (!text.empty())
        label->SetText(std::move(text));
    if (const auto animator = effect.Get<Animator>())
        animator->CrossFade("Play", Animator::WithinOneFrame);
}
}
