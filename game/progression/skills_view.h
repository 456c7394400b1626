#pragma once

#include "game/menus/view_base.h"
#include "game/progression/purchase.h"
#include "game/progression/skill_table.h"

class Button;
class Image;
class Label;
class ScrollView;

namespace Korvane::View {
/// Sells the levels of the player's skills, which apply with every perk.
class SkillsView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Button> m_BuySkillWithCashButton, m_BuySkillWithGoldButton;
    Ref<Label> m_SelectedSkillText;
    Ref<Image> m_SelectedSkillIcon;
    Ref<ScrollView> m_SkillScrollRect;
    struct Row {
        Ref<Button> RowButton;
        Ref<Label> LevelText;
    };
    std::map<Skill, Row> m_Rows;
    std::function<void(Button& row, bool isChosen)> m_SetHighlighted;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme&) override { UpdateSelectedSkill(); }
    void Select(const SkillOffer* skill);
    void UpdateLevels();
    void UpdateSelectedSkill();
    void UpdateBuyButton(Button& button, const std::string& buyText, Currency currency);
    void Buy(Currency currency);
    Price GetCost(Currency currency) const;

    const SkillOffer* m_SelectedSkill = nullptr;    // null until the player clicks a skill
};
}
