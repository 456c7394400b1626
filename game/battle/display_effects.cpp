#include "game/battle/display_effects.h"

#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/battle/border_glow.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr Color DamageEffectColor = Color::Hex(0xBD0000), HealEffectColor = Color::Hex(0x004DBD),
                ArmorRepairEffectColor = Color::Hex(0x00BD31), VictoryColor = Color::Hex(0xFFB02E);
constexpr float ImpactSeconds = 0.4f, VictorySeconds = 3, BoosterSeconds = 4, StunFadeSeconds = 0.3f, BlendSeconds = 0.01f;

void Show(Animator& shown, std::string_view state)
{
    shown.Object().SetActive(true);    // hidden, it had no motion
    shown.CrossFade(state, BlendSeconds);
}
}

void DisplayEffects::OnStart()
{
    const auto& texts = LanguageManager::Data().game;
    m_RealityBackupDeviceImpactAnimator->GetInChildren<Label>()->SetText(texts.realityBackupDeviceActivated);
    m_TitaniumVestImpactAnimator->GetInChildren<Label>()->SetText(texts.TitaniumVestActivated);
    m_MetabolicCombatBoosterImpactAnimator->GetInChildren<Label>()->SetText(texts.MetabolicCombatBoosterInjected);
}

/// A running one begins anew.
void DisplayEffects::ShowFor(RoutineHandle& running, const Ref<Animator>& shown, const char* state, float seconds)
{
    Stop(running);
    running = Start(CoShowFor(shown, state, seconds));
}

Routine DisplayEffects::CoShowFor(Ref<Animator> shown, std::string state, float seconds)
{
    Show(*shown, state);
    co_await Seconds(seconds);
    shown->Object().SetActive(false);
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
    ShowFor(m_CoShowBorderEffect, m_BorderEffectAnimator, state, seconds);
}

void DisplayEffects::ShowRealityBackupDeviceImpact() const { Show(*m_RealityBackupDeviceImpactAnimator, "Show"); }
void DisplayEffects::HideRealityBackupDeviceImpact() const { m_RealityBackupDeviceImpactAnimator->Object().SetActive(false); }
void DisplayEffects::ShowTitaniumVestImpact() const { Show(*m_TitaniumVestImpactAnimator, "Show"); }
void DisplayEffects::HideTitaniumVestImpact() const { m_TitaniumVestImpactAnimator->Object().SetActive(false); }

void DisplayEffects::ShowMetabolicCombatBoosterImpact()
{
    ShowFor(m_CoShowMetabolicCombatBoosterImpact, m_MetabolicCombatBoosterImpactAnimator, "Show", BoosterSeconds);
}

void DisplayEffects::PlayStunEffect(float seconds)
{
    Stop(m_CoPlayStunEffect);
    m_CoPlayStunEffect = Start(CoPlayStunEffect(seconds));
}

Routine DisplayEffects::CoPlayStunEffect(float seconds)
{
    Show(*m_StunEffectAnimator, "Show");
    co_await Seconds(seconds);
    m_StunEffectAnimator->CrossFade("Hide", BlendSeconds);
    co_await Seconds(StunFadeSeconds);
    m_StunEffectAnimator->Object().SetActive(false);
}

/// Its end ends a long one, too: both cover the same screen.
void DisplayEffects::PlayShortStunEffect() { ShowFor(m_CoPlayShortStunEffect, m_StunEffectAnimator, "Short", StunFadeSeconds); }
}
