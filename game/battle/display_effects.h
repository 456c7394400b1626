#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

class Animator;
namespace Korvane {
class BorderGlow;

/// Effects over the screen or along its border when something happens to the local player, such as damage or healing.
class DisplayEffects : public Component {
public:
    // Set in `content/screens`.
    Ref<BorderGlow> m_BorderEffect;
    Ref<Animator> m_BorderEffectAnimator, m_StunEffectAnimator;
    Ref<Animator> m_RealityBackupDeviceImpactAnimator, m_TitaniumVestImpactAnimator, m_MetabolicCombatBoosterImpactAnimator;

    void ShowDamageImpact();
    void ShowHealImpact();
    void ShowArmorRepairImpact();
    void ShowVictory();
    void ShowRealityBackupDeviceImpact() const;
    void HideRealityBackupDeviceImpact() const;
    void ShowTitaniumVestImpact() const;
    void HideTitaniumVestImpact() const;
    /// Shows the effect for a few seconds.
    void ShowMetabolicCombatBoosterImpact();
    void PlayStunEffect(float seconds);
    void PlayShortStunEffect();

    /// Shows the object of `animator`, plays the animation `state`, and hides the object after `seconds`.
    static Routine CoShowFor(Ref<Animator> animator, std::string state, float seconds);

private:
    void OnStart() override;
    void RestartShowFor(RoutineHandle& routine, const Ref<Animator>& animator, const char* state, float seconds);
    void ShowBorderEffect(Color color, const char* state, float seconds);
    Routine CoPlayStunEffect(float seconds);

    RoutineHandle m_CoShowBorderEffect, m_CoShowMetabolicCombatBoosterImpact, m_CoPlayStunEffect, m_CoPlayShortStunEffect;
};
}
