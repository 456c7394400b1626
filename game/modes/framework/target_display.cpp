#include "game/modes/framework/target_display.h"

#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "engine/interface/slider.h"
#include "game/frame/language_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
void TargetDisplay::SetTarget(BaseCharacterController& target, const std::string& name)
{
    m_Target = target;
    m_TargetHealthText->SetText(name);
    m_TargetHealth->SetActive(true);
}

/// Shows the health of the target. While the target is far away, also shows its distance, on the side of the screen where it is.
void TargetDisplay::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (!m_Target || !player)
        return;
    const auto& health = m_Target->Health();
    m_TargetHealthSlider->SetMax(health.MaxValue());
    m_TargetHealthSlider->SetSilently(std::max(health.Value(), 0.0f));

    const Vec2 targetPosition = m_Target->Object().Position();
    const float distance = player->GetDistance(targetPosition);
    const bool isIndicated = health.Alive() && distance >= m_DisplayIndicatorDistance;
    const bool isLeft = targetPosition.x < player->Object().Position().x;
    UpdateIndicator(m_TargetLeftIndicator, isIndicated && isLeft, "< {0}\n{1}m", distance);
    UpdateIndicator(m_TargetRightIndicator, isIndicated && !isLeft, "{0} >\n{1}m", distance);
}

void TargetDisplay::UpdateIndicator(const Indicator& indicator, bool isVisible, const char* format, float distance)
{
    indicator.Panel->SetActive(isVisible);
    if (isVisible)
        indicator.DistanceText->SetText(FormatText(format, LanguageManager::Data().game.Target, static_cast<int>(distance)));
}
}
