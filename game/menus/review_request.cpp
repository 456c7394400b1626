#include "game/menus/review_request.h"

#include "engine/interface/button.h"
#include "engine/platform/device.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/service_settings.h"

namespace Korvane {
/// Shows the review button if the player hasn't used it yet. After enough matches, also asks for a review, but only once.
void ReviewRequest::Initialize()
{
    m_ReviewButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        OpenStorePage();
    });
    const bool canReview = !ServiceSettings::Instance().StorePage.empty() && !PlayerDataManager::SavedData().wroteReview;
    m_ReviewButton->Object().SetActive(canReview);
    const bool hasPlayedEnough = PlayerDataManager::SavedData().totalGamePlayed >= GameSettings::AskingReviewPoint;
    const bool wasAsked = PrefsData::AskReview.Get();
    if (canReview && hasPlayedEnough && !wasAsked)
        Ask();
}

void ReviewRequest::Ask()
{
    const auto& texts = LanguageManager::Data().mainView;
    // A callback, because the menu isn't active yet: it couldn't start a routine that waits for the answer.
    const auto onAnswered = [this](bool confirmed) {
        PrefsData::AskReview.Set(true);    // remembers that the player was asked
        if (confirmed)
            OpenStorePage();
    };
    Dialog::Confirm({.message = texts.askReview, .okText = texts.reviewOk, .closeText = texts.reviewNo, .OnClose = onAnswered});
}

void ReviewRequest::OpenStorePage()
{
    constexpr float ThanksDelay = 0.1f;    // seconds before the player is thanked; the browser opens meanwhile
    if (!Device::OpenPage(ServiceSettings::Instance().StorePage))
        return;
    PlayerDataManager::SavedData().wroteReview = true;
    PlayerDataManager::Instance().Save();
    CallLater(ThanksDelay, [this] {
        Dialog::Alert(LanguageManager::Data().mainView.thanksForReview);
        m_ReviewButton->Object().SetActive(false);
    });
}
}
