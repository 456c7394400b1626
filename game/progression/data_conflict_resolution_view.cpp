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

/// One of the two possible answers: its texts, and the function that carries it out.
struct DataConflictResolutionView::Choice {
    std::string Texts::*Question, Texts::*Yes, Texts::*No, Texts::*Success, Texts::*Failure;
    AsyncResult<bool> (*Execute)();
};

namespace {
std::string SummaryOf(const PlayerData& profile)
{
    constexpr size_t LengthWithoutSeconds = 16;    // "2024/12/24 18:00"
    const std::string savedAt = LocalTime::Text(LocalTime::FromSerialized(profile.lastUpdatedTime)).substr(0, LengthWithoutSeconds);
    return FormatText("{0}, {1} $, {2} G", savedAt, GroupedNumber(profile.cash), GroupedNumber(profile.gold));
}
}

void DataConflictResolutionView::Ask(const PlayerData& cloudProfile)
{
    m_LocalSummary = SummaryOf(PlayerDataManager::SavedData());
    m_CloudSummary = SummaryOf(cloudProfile);
    UpdateInfo();
    ViewManager::DisplayAsPopup(*this);
}

void DataConflictResolutionView::UpdateInfo()
{
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    m_InfoText->SetText(FormatText("{0}\n\n{1}: <color=#EEF3F7>{2}</color>\n{3}: <color=#EEF3F7>{4}</color>",
                                   texts.DataConflictResolutionInfo, texts.UseLocalData, m_LocalSummary, texts.UseCloudData,
                                   m_CloudSummary));
}

void DataConflictResolutionView::OnInitialized()
{
    // The choices are static, because the click handlers refer to them after this function has returned.
    static constexpr Choice useLocal{.Question = &Texts::AskUseLocalData,
                                     .Yes = &Texts::UseLocalDataYes,
                                     .No = &Texts::UseLocalDataNo,
                                     .Success = &Texts::UseLocalDataSuccess,
                                     .Failure = &Texts::UseLocalDataFailure,
                                     .Execute = &CloudDataManager::UseLocalProfile};
    static constexpr Choice useCloud{.Question = &Texts::AskUseCloudData,
                                     .Yes = &Texts::UseCloudDataYes,
                                     .No = &Texts::UseCloudDataNo,
                                     .Success = &Texts::UseCloudDataSuccess,
                                     .Failure = &Texts::UseCloudDataFailure,
                                     .Execute = &CloudDataManager::UseCloudSave};
    const auto chooseOnClick = [this](const Ref<Button>& button, const Choice& choice) {
        button->OnClick().Add(this, [this, &choice] {
            AudioManager::PlayClickSound();
            if (!m_CoChoose.IsRunning())
                m_CoChoose = Start(CoChoose(choice));
        });
    };
    chooseOnClick(m_UseLocalDataButton, useLocal);
    chooseOnClick(m_UseCloudDataButton, useCloud);
}

void DataConflictResolutionView::OnEscaped() { AudioManager::PlayErrorSound(); }

Routine DataConflictResolutionView::CoChoose(const Choice& choice)
{
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    const bool isConfirmed = co_await Dialog::Confirm({texts.*choice.Question, texts.*choice.Yes, texts.*choice.No});
    if (!isConfirmed) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    m_Loading->SetActive(true);
    const bool succeeded = co_await choice.Execute();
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
