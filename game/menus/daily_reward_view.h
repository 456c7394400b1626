#pragma once

#include "game/menus/view_base.h"

namespace Korvane {
struct DailyReward;
}

namespace Korvane::View {
/// A popup with the calendar of the daily rewards. Today's reward was credited before; here the player sees and confirms it.
class DailyRewardView : public ViewBase {
public:
    enum class DayState : uint8_t { Passed, Today, Coming };
    // Set in `content/screens`.
    std::function<void()> m_RemoveOldDays;    // removes the days that `m_AddDay` has added when the popup was last open
    std::function<void(int number, const DailyReward& reward, DayState state)> m_AddDay;

private:
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme&) override { OnShow(); }    // the popup may be open behind the choice of the language
    void OnEscaped() override;
};
}
