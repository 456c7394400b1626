#pragma once

#include "game/frame/player_records.h"
#include "game/menus/view_base.h"
#include "game/progression/purchase.h"

class Button;
class Label;

namespace Korvane::View {
/// Gives rewards for the souls that the player has collected in this year's Halloween event.
class HalloweenQuestsView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_CollectedSoulsText;
    struct Row {
        Ref<Label> RewardText, ConditionText;
        Ref<Button> TakeRewardButton;
        Ref<SceneObject> TaskCompleted;
    };
    // `name` is the name of the row's object.
    std::function<Row(const std::string& name, int requiredSouls, bool isRewardGold)> m_AddRow;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void TakeReward(GameEvents::HalloweenQuestType quest, const Price& reward);

    std::map<GameEvents::HalloweenQuestType, Row> m_Rows;
};
}
