#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane {
struct DailyReward;
}

namespace Korvane::View {
/// A popup with the calendar of the daily rewards. Today's was credited already; here the player sees it.
class DailyRewardView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_TitleText;
    Ref<Button> m_ClaimButton;
    enum class Day : uint8_t { Passed, Today, Coming };
    /// Shows one more day, counted from 1.
    std::function<void(int number, const DailyReward& reward, Day day)> m_AddDay;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override { Claim(); }
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void Claim();
};
}
