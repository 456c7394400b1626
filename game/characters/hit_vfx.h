#pragma once

#include "engine/drawing/world_label.h"
#include "engine/room/network_component.h"
#include "game/kinds/damage_info.h"

namespace Korvane {
class Armor;
class Health;
}
class Limb;

namespace Korvane {
/// Shows hits on all machines: a red flash, the damage as a number, and the bars above the character. Also holds the character's color.
class HitVFX : public NetworkComponent {
public:
    // Set in `content/templates`; a character may lack any of the bars.
    Ref<WorldBar> m_HPSlider;
    Ref<WorldBar> m_OverHPSlider;
    Ref<WorldBar> m_ArmorSlider;
    Ref<WorldBar> m_StaminaSlider;

    Color OriginalSpriteColor() const { return m_OriginalSpriteColor; }
    /// Changes the color of the character on all machines.
    void SetOriginalSpriteColor(Color color);
    void SetStaminaValue(float value, float maxValue);
    /// Lets the character flash red, only on this machine.
    void DisplayHitColor();
    /// Stops listening to the hits on this character.
    void ClearListeners();

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void HandleHit(Health& health, const Weapon::DamageInfo& damageInfo);
    void SendPendingHits();
    void ClearPendingHits();
    void SyncHitVFX(const std::vector<float>& damage, const std::vector<uint8_t>& special, const std::vector<int32_t>& attackers);
    void ShowHit(float damage, Weapon::SpecialDamageType special, int attackerViewID);
    void SetOriginalSpriteColorInternal(float r, float g, float b, float a);
    Routine CoDisplayHitColor();
    void SetFlash(Color color);

    Ref<Health> m_Health;
    Ref<Armor> m_Armor;
    std::vector<Ref<Limb>> m_BodyLimbs;    // limbs of the character itself, without those of weapons and of props in the hands
    Color m_OriginalSpriteColor;
    RoutineHandle m_CoDisplayHitColor;

    // Hits that haven't been sent to the other players yet, as parallel lists.
    std::vector<float> m_PendingDamage;
    std::vector<uint8_t> m_PendingSpecialTypes;
    std::vector<int32_t> m_PendingAttackers;    // view ids
    double m_NextSendAt = 0;                    // on the clock of `Time::Now`
};
}
