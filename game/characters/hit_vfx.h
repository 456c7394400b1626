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
/// Makes hits seen by everybody: a red flash, a number, and the bars above the character. Keeps the character's colour.
class HitVFX : public NetworkComponent {
public:
    // Set by the template; a character may lack any of the bars.
    Ref<WorldBar> m_HPSlider;
    Ref<WorldBar> m_OverHPSlider;
    Ref<WorldBar> m_ArmorSlider;
    Ref<WorldBar> m_StaminaSlider;

    Color OriginalSpriteColor() const { return m_OriginalSpriteColor; }
    /// For everybody.
    void SetOriginalSpriteColor(Color color);
    void SetStaminaValue(float value, float maxValue);
    void DisplayHitColor();
    void ClearListeners();

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void HandleHit(Health& health, const Weapon::DamageInfo& damageInfo);
    void TellHits();
    void ForgetHits();
    void SyncHitVFX(const std::vector<float>& damage, const std::vector<uint8_t>& special, const std::vector<int32_t>& attackers);
    void ShowHit(float damage, Weapon::SpecialDamageType special, int attackerViewID);
    void SetOriginalSpriteColorInternal(float r, float g, float b, float a);
    Routine CoDisplayHitColor();
    void SetFlash(Color color);

    Ref<Health> m_Health;
    Ref<Armor> m_Armor;
    std::vector<Ref<Limb>> m_Body;    // what the character was made with: no weapon's beam, no round in his hand
    Color m_OriginalSpriteColor;
    RoutineHandle m_CoDisplayHitColor;

    // Hits of which the others don't know yet, and when they hear of them.
    std::vector<float> m_Damage;
    std::vector<uint8_t> m_Special;
    std::vector<int32_t> m_Attackers;
    double m_TellsAt = 0;
};
}
