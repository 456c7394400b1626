#include "game/menus/game_data_page.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/platform_settings.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/social_manager.h"
#include "game/frame/toast.h"
#include "game/menus/top_bar_view.h"
#include "game/progression/data_conflict_resolution_view.h"

namespace Korvane::View {
namespace {
constexpr float ToastSeconds = 8;

const auto& Texts() { return LanguageManager::Data().optionsView; }

/// But for what every start and save counts up.
bool IsProfileHere(PlayerData copy)
{
    const auto& here = PlayerDataManager::SavedData();
    copy.lastUpdatedTime = here.lastUpdatedTime;
    copy.totalPlayTime = here.totalPlayTime;
    copy.TotalGameLaunched = here.TotalGameLaunched;
    return Records::ToText(copy) == Records::ToText(here);
}
}

void GameDataPage::OnStart()
{
    m_SocialAuthenticationButton->Object().Parent()->SetActive(PlatformSettings::ManualSocialAuthenticateEnabled);
    m_SocialAuthenticationButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        if (!m_CoSignInOrOut.IsRunning())
            m_CoSignInOrOut = Start(CoSignInOrOut());
    });
}

void GameDataPage::UpdateTexts() const
{
    m_SocialAuthenticationButton->Caption()->SetText(SocialManager::Authenticated() ? Texts().SignOut : Texts().SignIn);
}

void GameDataPage::Refresh() const
{
    UpdateTexts();
    TopBarView::UpdateAuthenticatedFeatureButtons();
    TopBarView::UpdateUserName();
}

void GameDataPage::SignOut() const
{
    SocialManager::SignOut();
    Refresh();
}

Routine GameDataPage::CoSignInOrOut()
{
    if (SocialManager::Authenticated()) {
        if (co_await Dialog::Confirm({Texts().SignOutGooglePlayGamesAsk, Texts().SignOut, Texts().No})) {
            AudioManager::PlayClickSound();
            SignOut();
        } else {
            AudioManager::PlayCancelSound();
        }
        co_return;
    }
    SocialManager::ResetAutoSignIn();    // an earlier refusal doesn't count: now he asks for it
    if (co_await SocialManager::SignIn()) {
        Refresh();
        co_await CoCheckDataConflicts();
    } else {
        AudioManager::PlayErrorSound();
        co_await Dialog::Alert({Texts().FailedSignInGooglePlayGames, Texts().Close});
        AudioManager::PlayClickSound();
    }
}

void GameDataPage::CheckDataConflicts()
{
    if (!m_CoSignInOrOut.IsRunning())
        m_CoSignInOrOut = Start(CoCheckDataConflicts());
}

Routine GameDataPage::CoCheckDataConflicts()
{
    m_Loading->SetActive(true);
    Log::Line("Check Data Conflicts...");
    const auto cloud = co_await CloudDataManager::Load();
    m_Loading->SetActive(false);
    if (cloud.IsDamaged) {
        co_await CoReplaceDamaged();
    } else if (!cloud.WasRead) {
        Log::Line("Failed to load cloud data.");
        AudioManager::PlayErrorSound();
        Toast::Show(Texts().FailedSignInGooglePlayGames, ToastSeconds);
        SignOut();
    } else if (!cloud.Data) {
        Log::Line("No Cloud Data Found.");
        co_await CoUpload();
    } else if (CloudDataManager::Compare(cloud) == CloudDataManager::Newer::OtherAccount) {
        co_await CoSwitchAccount();
    } else if (IsProfileHere(*cloud.Data)) {
        CloudDataManager::TakeSlot();
    } else {
        Log::Line("Data Conflicted.");
        AudioManager::PlayErrorSound();
        m_DataConflictResolutionView->Ask(*cloud.Data);
    }
}

/// The profile here belongs to another account. Nothing is touched until the player has answered.
Routine GameDataPage::CoSwitchAccount()
{
    Log::Line("Detected logged in with different account.");
    AudioManager::PlayErrorSound();
    const auto& confirm = LanguageManager::Data().common.confirm;
    if (!co_await Dialog::Confirm({Texts().SwitchingToDifferentAccountOverrideAsk, confirm, Texts().SignOut})) {
        Log::Line("Choose to refuse using newly logged in account. Sign out...");
        AudioManager::PlayCancelSound();
        SignOut();
        co_return;
    }
    Log::Line("Choose to use newly logged in account. Replace current data to loaded from the cloud...");
    AudioManager::PlayClickSound();
    const bool succeeded = co_await CloudDataManager::Restore();
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    Toast::Show(succeeded ? texts.UseCloudDataSuccess : texts.UseCloudDataFailure, ToastSeconds);
    succeeded ? Refresh() : SignOut();
}

/// What can't be read can't be lost: the profile here may take its place.
Routine GameDataPage::CoReplaceDamaged()
{
    AudioManager::PlayErrorSound();
    if (co_await Dialog::Confirm({Texts().DamagedCloudDataAsk, LanguageManager::Data().common.confirm, Texts().SignOut})) {
        AudioManager::PlayClickSound();
        co_await CoUpload();
    } else {
        AudioManager::PlayCancelSound();
        SignOut();
    }
}

/// The profile in use becomes that of the account.
Routine GameDataPage::CoUpload()
{
    const auto answer = CloudDataManager::TakeOver();
    Refresh();
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    Toast::Show(co_await answer ? texts.UseLocalDataSuccess : texts.UseLocalDataFailure, ToastSeconds);
}
}
