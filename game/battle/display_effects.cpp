// What covers the screen, or its border, when something happens to the player himself.

#include "game/battle/border_glow.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/game_setting_manager.h"

namespace {
constexpr Color DamageEffectColor = Color::Hex(0xBD0000), HealEffectColor = Color::Hex(0x004DBD),
                ArmorRepairEffectColor = Color::Hex(0x00BD31);
constexpr float ImpactSeconds = 0.4f, BoosterSeconds = 4, StunFadeSeconds = 0.3f, BlackscreenSeconds = 0.5f;

void Show(Animator& shown, std::string_view state)
{
    shown.Object().SetActive(true);    // hidden, it had no motion
    shown.CrossFade(state, InGameUIManager::FadeSeconds);
}
}

void InGameUIManager::ShowFor(RoutineHandle& running, Ref<Animator> shown, std::string_view state, float seconds)
{
    Stop(running);
    running = Start(CoShowFor(shown, state, seconds));
}

Routine InGameUIManager::CoShowFor(Ref<Animator> shown, std::string_view state, float seconds)
{
    Show(*shown, state);
    co_await Seconds(seconds);
    shown->Object().SetActive(false);
}

void InGameUIManager::ShowDamageImpact() { ShowBorderEffect(DamageEffectColor); }
void InGameUIManager::ShowHealImpact() { ShowBorderEffect(HealEffectColor); }
void InGameUIManager::ShowArmorRepairImpact() { ShowBorderEffect(ArmorRepairEffectColor); }

void InGameUIManager::ShowBorderEffect(Color color)
{
    if (GameSettingManager::Instance().m_BorderEffect == Korvane::VFX::BorderEffect::Off)
        return;
    m_BorderEffect->m_Tint = color;
    ShowFor(m_CoShowBorderEffect, m_BorderEffectAnimator, "Show", ImpactSeconds);
}

void InGameUIManager::ShowRealityBackupDeviceImpact() const { Show(*m_RealityBackupDeviceImpactAnimator, "Show"); }
void InGameUIManager::HideRealityBackupDeviceImpact() const { m_RealityBackupDeviceImpactAnimator->Object().SetActive(false); }
void InGameUIManager::ShowTitaniumVestImpact() const { Show(*m_TitaniumVestImpactAnimator, "Show"); }
void InGameUIManager::HideTitaniumVestImpact() const { m_TitaniumVestImpactAnimator->Object().SetActive(false); }

void InGameUIManager::ShowMetabolicCombatBoosterImpact()
{
    ShowFor(m_CoShowMetabolicCombatBoosterImpact, m_MetabolicCombatBoosterImpactAnimator, "Show", BoosterSeconds);
}

void InGameUIManager::PlayStunEffect(float seconds)
{
    Stop(m_CoPlayStunEffect);
    m_CoPlayStunEffect = Start(CoPlayStunEffect(seconds));
}

Routine InGameUIManager::CoPlayStunEffect(float seconds)
{
    Show(*m_StunEffectAnimator, "Show");
    co_await Seconds(seconds);
    m_StunEffectAnimator->CrossFade("Hide", FadeSeconds);
    co_await Seconds(StunFadeSeconds);
    m_StunEffectAnimator->Object().SetActive(false);
}

/// Its end ends a long one, too: both cover the same screen.
void InGameUIManager::PlayShortStunEffect() { ShowFor(m_CoPlayShortStunEffect, m_StunEffectAnimator, "Short", StunFadeSeconds); }

void InGameUIManager::BlackscreenFadeOut() const
{
    if (!m_BlackscreenAnimator)
        return;
    m_BlackscreenAnimator->CrossFade("FadeOut", FadeSeconds);
    m_BlackscreenAnimator->CallLater(BlackscreenSeconds, [cover = m_BlackscreenAnimator] { cover->Object().Destroy(); });
}
