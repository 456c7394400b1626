#include "game/modes/framework/target_display.h"

#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "engine/interface/slider.h"
#include "game/frame/language_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
void TargetDisplay::Follow(BaseCharacterController& target, const std::string& name)
{
    m_Target = target;
    m_TargetHealthText->SetText(name);
    m_TargetHealth->SetActive(true);
}

void TargetDisplay::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (!m_Target || !player)
        return;
    const auto& health = m_Target->Health();
    m_TargetHealthSlider->SetMax(health.MaxValue());
    m_TargetHealthSlider->SetSilently(std::max(health.Value(), 0.0f));

    const Vec2 place = m_Target->Object().Position(), own = player->Object().Position();
    const float distance = player->GetDistance(place);
    const bool isFar = health.Alive() && distance >= m_DisplayIndicatorDistance;
    ShowDirection(m_TargetLeftIndicator, isFar && own.x > place.x, "< {0}\n{1}m", distance);
    ShowDirection(m_TargetRightIndicator, isFar && own.x <= place.x, "{0} >\n{1}m", distance);
}

void TargetDisplay::ShowDirection(const Indicator& indicator, bool isThere, const char* format, float distance) const
{
    indicator.Panel->SetActive(isThere);
    if (isThere)
        indicator.DistanceText->SetText(FormatText(format, LanguageManager::Data().game.Target, static_cast<int>(distance)));
}
}
