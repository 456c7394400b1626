#include "game/battle/display_effects.h"

#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/battle/border_glow.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr Color DamageEffectColor = Color::Hex(0xBD0000);
constexpr Color HealEffectColor = Color::Hex(0x004DBD);
constexpr Color ArmorRepairEffectColor = Color::Hex(0x00BD31);
constexpr Color VictoryColor = Color::Hex(0xFFB02E);

constexpr float ImpactSeconds = 0.4f;
constexpr float VictorySeconds = 3;
constexpr float BoosterSeconds = 4;
constexpr float StunFadeSeconds = 0.3f;

void ShowAndPlay(Animator& animator, std::string_view state)
{
    animator.Object().SetActive(true);    // first, because an inactive object plays no animation
    animator.CrossFade(state, Animator::WithinOneFrame);
}
}

void DisplayEffects::OnStart()
{
    const auto& texts = LanguageManager::Data().game;
    m_RealityBackupDeviceImpactAnimator->GetInChildren<Label>()->SetText(texts.realityBackupDeviceActivated);
    m_TitaniumVestImpactAnimator->GetInChildren<Label>()->SetText(texts.TitaniumVestActivated);
    m_MetabolicCombatBoosterImpactAnimator->GetInChildren<Label>()->SetText(texts.MetabolicCombatBoosterInjected);
}

/// Shows the control for `seconds`. If `routine` is still showing it, the time starts again.
void DisplayEffects::RestartShowFor(RoutineHandle& routine, const Ref<Animator>& animator, const char* state, float seconds)
{
    Stop(routine);
    routine = Start(CoShowFor(animator, state, seconds));
}

Routine DisplayEffects::CoShowFor(Ref<Animator> animator, std::string state, float seconds)
{
    ShowAndPlay(*animator, state);
    co_await Seconds(seconds);
    animator->Object().SetActive(false);
}

void DisplayEffects::ShowDamageImpact() { ShowBorderEffect(DamageEffectColor, "Show", ImpactSeconds); }
void DisplayEffects::ShowHealImpact() { ShowBorderEffect(HealEffectColor, "Show", ImpactSeconds); }
void DisplayEffects::ShowArmorRepairImpact() { ShowBorderEffect(ArmorRepairEffectColor, "Show", ImpactSeconds); }
void DisplayEffects::ShowVictory() { ShowBorderEffect(VictoryColor, "Glow", VictorySeconds); }

void DisplayEffects::ShowBorderEffect(Color color, const char* state, float seconds)
{
    if (GameSettingManager::Instance().m_BorderEffect == VFX::BorderEffect::Off)
        return;
    m_BorderEffect->m_Tint = color;
    RestartShowFor(m_CoShowBorderEffect, m_BorderEffectAnimator, state, seconds);
}

void DisplayEffects::ShowRealityBackupDeviceImpact() const { ShowAndPlay(*m_RealityBackupDeviceImpactAnimator, "Show"); }
void DisplayEffects::HideRealityBackupDeviceImpact() const { m_RealityBackupDeviceImpactAnimator->Object().SetActive(false); }
void DisplayEffects::ShowTitaniumVestImpact() const { ShowAndPlay(*m_TitaniumVestImpactAnimator, "Show"); }
void DisplayEffects::HideTitaniumVestImpact() const { m_TitaniumVestImpactAnimator->Object().SetActive(false); }

void DisplayEffects::ShowMetabolicCombatBoosterImpact()
{
    RestartShowFor(m_CoShowMetabolicCombatBoosterImpact, m_MetabolicCombatBoosterImpactAnimator, "Show", BoosterSeconds);
}

void DisplayEffects::PlayStunEffect(float seconds)
{
    Stop(m_CoPlayStunEffect);
    m_CoPlayStunEffect = Start(CoPlayStunEffect(seconds));
}

Routine DisplayEffects::CoPlayStunEffect(float seconds)
{
    ShowAndPlay(*m_StunEffectAnimator, "Show");
    co_await Seconds(seconds);
    m_StunEffectAnimator->CrossFade("Hide", Animator::WithinOneFrame);
    co_await Seconds(StunFadeSeconds);
    m_StunEffectAnimator->Object().SetActive(false);
}

/// Shows the effect for a moment. If a longer stun effect is still visible, it ends with this one: both use the same control.
void DisplayEffects::PlayShortStunEffect() { RestartShowFor(m_CoPlayShortStunEffect, m_StunEffectAnimator, "Short", StunFadeSeconds); }
}
