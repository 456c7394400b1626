#pragma once

#include "game/frame/player_data.h"
#include "game/menus/view_base.h"
#include "game/progression/purchase.h"

class Button;
class Label;
class ScrollView;

namespace Korvane::View {
/// Lists the daily missions and gives the rewards for those that are done. The missions start again at midnight.
class DailyMissionsView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_RemainTimeText;
    Ref<ScrollView> m_ScrollRect;
    struct Row {
        Ref<Label> TitleText, DetailsText;
        Ref<Button> TakeRewardButton;
        Ref<SceneObject> Done;
    };
    std::function<Row(DailyMission mission, const Price& reward)> m_AddRow;
    enum class State : uint8_t { Open, Cleared, Rewarded };    // `Cleared`: done, but the player hasn't taken the reward yet
    std::function<void(const Row& row, State state)> m_ShowState;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnHide() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void UpdateView();
    void Claim(DailyMission mission, const Price& reward);
    Routine CoUpdateTime();

    std::map<DailyMission, Row> m_Rows;
    RoutineHandle m_CoUpdateTime;
};
}
