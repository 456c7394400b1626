#include "game/progression/data_conflict_resolution_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/local_time.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/toast.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
using Texts = decltype(LanguageScheme::DataConflictResolutionView);

/// With what is said about it.
struct DataConflictResolutionView::Choice {
    std::string Texts::*Ask, Texts::*Yes, Texts::*No, Texts::*Success, Texts::*Failure;
    Answer<bool> (*Carry)();
};

namespace {
std::string FactsOf(const PlayerData& profile)
{
    constexpr size_t Minutes = 16;    // "2024/12/24 18:00"
    return FormatText("{0}, {1} $, {2} G", LocalTime::Text(LocalTime::FromSerialized(profile.lastUpdatedTime)).substr(0, Minutes),
                      GroupedNumber(profile.cash), GroupedNumber(profile.gold));
}
}

void DataConflictResolutionView::Ask(const PlayerData& inCloud)
{
    m_Here = FactsOf(PlayerDataManager::SavedData());
    m_InCloud = FactsOf(inCloud);
    UpdateInfo();
    ViewManager::DisplayAsPopup(*this);
}

void DataConflictResolutionView::UpdateInfo()
{
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    m_InfoText->SetText(FormatText("{0}\n\n{1}: <color=#EEF3F7>{2}</color>\n{3}: <color=#EEF3F7>{4}</color>",
                                   texts.DataConflictResolutionInfo, texts.UseLocalData, m_Here, texts.UseCloudData, m_InCloud));
}

void DataConflictResolutionView::OnInitialized()
{
    static constexpr Choice useLocal{&Texts::AskUseLocalData,     &Texts::UseLocalDataYes,     &Texts::UseLocalDataNo,
                                     &Texts::UseLocalDataSuccess, &Texts::UseLocalDataFailure, &CloudDataManager::TakeOver};
    static constexpr Choice useCloud{&Texts::AskUseCloudData,     &Texts::UseCloudDataYes,     &Texts::UseCloudDataNo,
                                     &Texts::UseCloudDataSuccess, &Texts::UseCloudDataFailure, &CloudDataManager::Restore};
    for (const auto& [button, choice] : {std::pair{m_UseLocalDataButton, &useLocal}, {m_UseCloudDataButton, &useCloud}}) {
        button->OnClick().Add(this, [this, choice] {
            AudioManager::PlayClickSound();
            if (!m_CoChoose.IsRunning())
                m_CoChoose = Start(CoChoose(*choice));
        });
    }
}

void DataConflictResolutionView::OnEscaped() { AudioManager::PlayErrorSound(); }

Routine DataConflictResolutionView::CoChoose(const Choice& choice)
{
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    if (!co_await Dialog::Confirm({texts.*choice.Ask, texts.*choice.Yes, texts.*choice.No})) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    m_Loading->SetActive(true);
    const bool succeeded = co_await choice.Carry();
    m_Loading->SetActive(false);
    if (!succeeded) {
        AudioManager::PlayErrorSound();
        Dialog::Alert(texts.*choice.Failure);
        co_return;
    }
    constexpr float ToastSeconds = 8;
    Toast::Show(texts.*choice.Success, ToastSeconds);
    ViewManager::HidePopup();
}
}
