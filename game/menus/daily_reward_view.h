#pragma once

#include "game/menus/view_base.h"

namespace Korvane {
struct DailyReward;
}

namespace Korvane::View {
/// A popup with the calendar of the daily rewards. Today's was credited already; here the player sees it.
class DailyRewardView : public ViewBase {
public:
    // Set by the screen.
    enum class Day : uint8_t { Passed, Today, Coming };
    /// Shows one more day, counted from 1.
    std::function<void(int number, const DailyReward& reward, Day day)> m_AddDay;

private:
    void OnShow() override;
    void OnEscaped() override;
};
}
