#pragma once

#include "game/characters/base_character_controller.h"

class Label;
class Slider;

namespace Korvane {
/// Whom the players are after: how much he can still take, and where he is while he is far away.
class TargetDisplay : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_TargetHealth;    // the bar and its text
    Ref<Label> m_TargetHealthText;
    Ref<Slider> m_TargetHealthSlider;
    struct Indicator {
        Ref<SceneObject> Panel;
        Ref<Label> DistanceText;
    };
    Indicator m_TargetLeftIndicator, m_TargetRightIndicator;
    float m_DisplayIndicatorDistance = 15;    // from so far away on

    /// With what stands at his bar.
    void Follow(BaseCharacterController& target, const std::string& name);

private:
    void OnFrame() override;
    void ShowDirection(const Indicator& indicator, bool isThere, const char* format, float distance) const;

    Ref<BaseCharacterController> m_Target;
};
}
