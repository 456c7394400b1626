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
constexpr const char* CasePools[] = {"PistolCase",         "RifleCase",        "ShotgunCase", "AmmoLinker", "GrenadeCase",
                                     "M1Garand_EmptyClip", "GrenadeSafetyPin", "120mmCase",   "25mmCase"};

// How long an effect has its object, in seconds.
constexpr float ExplosionSeconds = 2, BloodSeconds = 1, HealSeconds = 3, GoreSeconds = 5, GoreBloodSeconds = 3, CaseSeconds = 3,
                TextSeconds = 0.7f;
constexpr float LargestCase = 3;       // times the usual; another machine may name any
constexpr float TextSpread = 0.3f;     // units to each side
constexpr float AboveGround = 0.4f;    // units that an explosion of the usual size keeps between its middle and the ground

/// What hurts more is said louder: so many units are its digits high.
float SizeOf(float damage)
{
    constexpr float ofOne = 0.13f, forEachDoubling = 0.05f, smallest = 0.16f, largest = 0.56f;
    return std::clamp(ofOne + forEachDoubling * std::log2(std::max(damage, 1.0f)), smallest, largest);
}

/// Another machine may name any amount.
std::string WrittenDamage(float damage)
{
    constexpr float most = 1e9f;
    return GroupedNumber(static_cast<int>(std::clamp(damage, -most, most)));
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

SceneObject& VFXGenerator::Show(std::string_view pool, Vec2 position, float seconds, float scale, Turn rotation)
{
    constexpr size_t mostExplosions = 20, most = 300;    // at once
    auto shown = m_Shown.find(pool);
    if (shown == m_Shown.end())
        shown = m_Shown.emplace(pool, pool == "Explosion" ? mostExplosions : most).first;
    auto& effect = shown->second.Add(pool, position, rotation);
    if (scale > 0)
        effect.SetLocalScale(scale);
    InGamePoolManager::Instance().Return(effect, seconds);
    return effect;
}

void VFXGenerator::ShowExplosion(Vec2 position, float scale) { Show("Explosion", position, ExplosionSeconds, scale); }

void VFXGenerator::CreateMultipleExplosion(const ExplosionParameter& parameter) { Start(CoExplode(parameter)); }

Routine VFXGenerator::CoExplode(ExplosionParameter parameter)
{
    Vec2 position = parameter.Position;
    for (int i = 0; i < parameter.Count; ++i) {
        AudioManager::PlayDistanceExplosionSound(position);
        const float reach = parameter.RandomOffset;
        position += Vec2{EffectRandom::Float(-reach, reach), EffectRandom::Float(-reach, reach)};
        position.y = std::max(position.y, parameter.Position.y + AboveGround * parameter.Scale);
        ShowExplosion(position, parameter.Scale);
        co_await Seconds(parameter.RepeatTime);
    }
}

void VFXGenerator::CreateBloodSplatter(Vec2 position) { Show("BloodSplatter", position, BloodSeconds); }
void VFXGenerator::CreateHealImpact(Vec2 position) { Show("HealImpact", position, HealSeconds); }

void VFXGenerator::CreateGoreFlesh(Vec2 position, float force, float red, float green, float blue)
{
    if (GameSettingManager::Instance().m_BodyAmputation == VFX::BodyAmputation::Off)
        return;
    auto& flesh = Show("GoreFlesh", position, GoreSeconds);
    flesh.GetInChildren<Sprite>()->SetTint({red, green, blue, 1});
    const auto body = flesh.Get<Body>();
    body->AddImpulse({EffectRandom::Float(-force, force), EffectRandom::Float(-force, force)});
    body->AddTorque(static_cast<float>(EffectRandom::Int(1, 3)));
    auto& blood = Show("AmputatedBloodSplatter", position, GoreBloodSeconds, 0.5f);
    blood.Get<Utility::CopyTransform>()->Target = flesh;
}

void VFXGenerator::CreateEjectingCase(WeaponCasingType type, Vec2 position, Vec2 force, float scale)
{
    CreateEjectingCaseInternal(type, position, force, scale);
    Send("CreateEjectingCaseInternal", To::Others, type, position, force, scale);
}

void VFXGenerator::CreateEjectingCaseInternal(WeaponCasingType type, Vec2 position, Vec2 force, float scale)
{
    const auto number = static_cast<size_t>(type);
    if (number >= std::size(CasePools)) {
        Log::Error("Invalid Case Type: " + EnumName(type));
        return;
    }
    constexpr float SlowestSpin = 400, FastestSpin = 900;    // degrees a second
    Show(CasePools[number], position, CaseSeconds, std::min(scale, LargestCase), Turn{90})
        .Get<EjectedCase>()
        ->Throw(force, EffectRandom::Float(SlowestSpin, FastestSpin));
}

void VFXGenerator::CreateDamageText(float damage, Vec2 position, float clearness)
{
    ShowText("DamageText", "<size=" + std::to_string(SizeOf(damage)) + ">" + WrittenDamage(damage) + "</size>", position, clearness);
}

void VFXGenerator::CreateCriticalDamageText(float damage, Vec2 position, float clearness)
{
    ShowText("CriticalDamageText", "<size=0.2>[CRIT]</size>\n" + WrittenDamage(damage), position, clearness);
}

void VFXGenerator::CreateDodgeText(Vec2 position)
{
    CreateDodgeTextInternal(position);
    Send("CreateDodgeTextInternal", To::Others, position);
}

void VFXGenerator::CreateDodgeTextInternal(Vec2 position) { ShowText("DodgeText", {}, position); }

void VFXGenerator::CreateCashText(int amount, Vec2 position) { ShowText("CashText", "$" + GroupedNumber(amount), position); }

/// Numbers rise where they happen. What nobody sees isn't written.
void VFXGenerator::ShowText(std::string_view pool, std::string text, Vec2 position, float clearness)
{
    const auto camera = Camera::Main();
    if (!camera || !camera->View().Contains(position))
        return;
    position += Vec2{EffectRandom::Float(-TextSpread, TextSpread), EffectRandom::Float(-TextSpread, TextSpread)};
    auto& label = Show(pool, position, TextSeconds);
    const auto shown = label.GetInChildren<WorldLabel>();
    shown->SetTint(shown->Tint().WithAlpha(clearness));
    if (!text.empty())
        shown->SetText(std::move(text));
    if (const auto animator = label.Get<Animator>())
        animator->CrossFade("Play", 0.01f);
}
}
