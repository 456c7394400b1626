#pragma once

#include "game/characters/base_character_controller.h"

class Label;
class Slider;

namespace Korvane {
/// Shows the health of the enemy that the players have to kill and, while this target is far away, its direction and distance.
class TargetDisplay : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_TargetHealth;    // parent of the health bar and its text
    Ref<Label> m_TargetHealthText;
    Ref<Slider> m_TargetHealthSlider;
    struct Indicator {
        Ref<SceneObject> Panel;
        Ref<Label> DistanceText;
    };
    Indicator m_TargetLeftIndicator, m_TargetRightIndicator;
    float m_DisplayIndicatorDistance = 15;    // units; an indicator is shown if the target is at least this far away

    /// Shows this target from now on, with its name at the health bar.
    void SetTarget(BaseCharacterController& target, const std::string& name);

private:
    void OnFrame() override;
    static void UpdateIndicator(const Indicator& indicator, bool isVisible, const char* format, float distance);

    Ref<BaseCharacterController> m_Target;
};
}
