#include "game/menus/season_announcement_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/season.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void SeasonAnnouncementView::OnInitialized() { m_CloseButton->OnClick().Add(this, &SeasonAnnouncementView::OnEscaped); }
/// Sets the texts now, because the season wasn't known yet when the screen was initialized.
void SeasonAnnouncementView::OnShow() { OnLanguageChanged(LanguageManager::Data()); }

/// Shows the texts of the current season. The gift is only mentioned if the player hasn't received it this year.
void SeasonAnnouncementView::OnLanguageChanged(const LanguageScheme& texts)
{
    const auto* season = Season::Current();
    if (!season)
        return;
    const int year = GlobalData::WorldYear();
    m_TitleText->SetText(FormatText(*season->Title, year));
    m_DateText->SetText(season->GetEventDateText());
    m_BonusEXPTitleText->SetText(FormatText(*season->BonusEXPTitle, season->BonusEXPPercent()));
    const auto& [expText, cosmeticsText, battleText, giftText] = m_InfoTexts;
    expText->SetText(FormatText(*season->BonusEXP, season->BonusEXPPercent()));
    cosmeticsText->SetText(*season->CosmeticBonus);
    battleText->SetText(*season->BattleBonus);
    giftText->SetText(*season->FreeGift);
    const bool hasReceivedGift = PlayerDataManager::SavedData().HasReceivedEventReward(season->Type, year);
    giftText->Object().SetActive(!hasReceivedGift);
    m_CloseButton->Caption()->SetText(hasReceivedGift ? texts.common.close : *season->TakeGift);
}

void SeasonAnnouncementView::OnEscaped()
{
    ViewManager::HidePopup();
    m_OnClosed.Raise();
}
}
