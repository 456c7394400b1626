#include "game/progression/skills_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "game/equipment/item_drawings.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/player/skill_steps.h"

namespace Korvane::View {
namespace {
int LevelOf(const SkillOffer& skill) { return PlayerDataManager::SavedData().GetSkillLevel(skill.Skill); }
bool HasLevelForSale(const SkillOffer& skill) { return LevelOf(skill) < SkillStepOf(skill.Skill).MaxLevelForSale(); }

/// Returns the name and the description of a skill, and its effects at the current and at the next level.
std::string DescriptionOf(const SkillOffer& skill)
{
    const auto& texts = LanguageManager::Data().skillsView;
    const int level = LevelOf(skill);
    std::string text = FormatText("<color=#00FFCD>{0}</color> Lv <color=#0fd900>{1}</color>\n\n{2}\n\n{3}:\n{4}", *skill.Name, level,
                                  *skill.Description, texts.current, skill.EffectText(level, "#74ea6c"));
    if (HasLevelForSale(skill))
        text += FormatText("\n\n{0}:\n{1}", texts.next, skill.EffectText(level + 1, "#75f4ff"));
    return text;
}
}

void SkillsView::OnInitialized()
{
    m_BuySkillWithCashButton->OnClick().Add(this, [this] { Buy(Currency::Cash); });
    m_BuySkillWithGoldButton->OnClick().Add(this, [this] { Buy(Currency::Gold); });
    for (const auto& group : SkillGroups()) {
        for (const auto& skill : group.Skills) {    // an entry of a constant table, so the click handler may refer to it
            m_Rows.at(skill.Skill).RowButton->OnClick().Add(this, [this, &skill] {
                AudioManager::PlayClickSound();
                Select(&skill);
            });
        }
    }
}

void SkillsView::OnShow()
{
    UpdateLevels();
    Select(nullptr);                           // so that an accidental click on a buy button buys nothing
    m_SkillScrollRect->SetPosition({0, 1});    // the top
}

void SkillsView::Select(const SkillOffer* skill)
{
    m_SelectedSkill = skill;
    for (const auto& [known, row] : m_Rows)
        m_SetHighlighted(*row.RowButton, skill && skill->Skill == known);
    UpdateSelectedSkill();
}

void SkillsView::UpdateLevels()
{
    for (const auto& [skill, row] : m_Rows) {
        const int level = PlayerDataManager::SavedData().GetSkillLevel(skill);
        row.LevelText->SetText(FormatText("{0}/{1}", level, SkillStepOf(skill).MaxLevelForSale()));
    }
}

/// Shows the selected skill and the prices of its next level. Without a selected skill, shows nothing and disables the buttons.
void SkillsView::UpdateSelectedSkill()
{
    const auto& texts = LanguageManager::Data().skillsView;
    UpdateBuyButton(*m_BuySkillWithCashButton, texts.buyCash, Currency::Cash);
    UpdateBuyButton(*m_BuySkillWithGoldButton, texts.buyGold, Currency::Gold);
    if (!m_SelectedSkill) {
        m_SelectedSkillIcon->SetPicture(Drawing());
        m_SelectedSkillText->SetText("");
        return;
    }
    m_SelectedSkillIcon->SetPicture(Drawing("icons/skills/" + DrawingName(EnumName(m_SelectedSkill->Skill))));
    m_SelectedSkillText->SetText(DescriptionOf(*m_SelectedSkill));
}

void SkillsView::UpdateBuyButton(Button& button, const std::string& buyText, Currency currency)
{
    const bool isForSale = m_SelectedSkill && HasLevelForSale(*m_SelectedSkill);
    std::string caption = "-";
    if (isForSale)
        caption = FormatText(buyText, GroupedNumber(GetCost(currency).Amount));
    else if (m_SelectedSkill)
        caption = LanguageManager::Data().skillsView.maxLevel;
    button.SetInteractable(isForSale);
    button.Caption()->SetText(caption);
}

Price SkillsView::GetCost(Currency currency) const
{
    const int nextLevel = LevelOf(*m_SelectedSkill) + 1;
    return Price::FromCash(nextLevel * GameSettings::BaseSkillCost, currency == Currency::Gold);
}

void SkillsView::Buy(Currency currency)
{
    const Skill skill = m_SelectedSkill->Skill;    // not null: the buttons are disabled until a skill is selected
    const auto give = [&](PlayerData& profile) { profile.SetSkillLevel(skill, profile.GetSkillLevel(skill) + 1); };
    const bool isPaid = GetCost(currency).TryPay(TransactionType::PurchaseSkill, give);
    if (!isPaid)
        return;
    UpdateLevels();
    UpdateSelectedSkill();
}
}
