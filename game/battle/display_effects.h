#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

class Animator;
namespace Korvane {
class BorderGlow;

/// What covers the screen, or its border, when something happens to the player himself.
class DisplayEffects : public Component {
public:
    // Set by the screen.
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
    /// Goes by itself.
    void ShowMetabolicCombatBoosterImpact();
    void PlayStunEffect(float seconds);
    void PlayShortStunEffect();

    /// Plays one motion of a hidden control and hides it again after this time.
    static Routine CoShowFor(Ref<Animator> shown, std::string state, float seconds);

private:
    void OnStart() override;
    void ShowFor(RoutineHandle& running, const Ref<Animator>& shown, const char* state, float seconds);
    void ShowBorderEffect(Color color, const char* state, float seconds);
    Routine CoPlayStunEffect(float seconds);

    RoutineHandle m_CoShowBorderEffect, m_CoShowMetabolicCombatBoosterImpact, m_CoPlayStunEffect, m_CoPlayShortStunEffect;
};
}
