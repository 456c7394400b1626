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

/// Whether the cloud save equals the local profile, apart from the values that each start and each save changes.
bool EqualsLocalProfile(PlayerData cloudSave)
{
    const auto& local = PlayerDataManager::SavedData();
    cloudSave.lastUpdatedTime = local.lastUpdatedTime;
    cloudSave.totalPlayTime = local.totalPlayTime;
    cloudSave.TotalGameLaunched = local.TotalGameLaunched;
    return Records::ToText(cloudSave) == Records::ToText(local);
}

bool IsFromOtherAccount(const CloudDataManager::CloudSave& save)
{
    return CloudDataManager::Compare(save) == CloudDataManager::Comparison::OtherAccount;
}
}

void GameDataPage::OnStart()
{
    auto& row = *m_SocialAuthenticationButton->Object().Parent();
    row.SetActive(PlatformSettings::ManualSocialAuthenticateEnabled);    // if hidden, players can't sign in or out by themselves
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

/// If the player is signed in, signs the player out after a confirmation. Otherwise, signs the player in and then compares the cloud save
/// with the local profile.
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
    SocialManager::ResetAutoSignIn();    // otherwise `SignIn` wouldn't try if the player has refused or signed out before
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

/// Compares the cloud save of the signed-in account with the local profile. If the game can't decide which one to keep, asks the player.
Routine GameDataPage::CoCheckDataConflicts()
{
    m_Loading->SetActive(true);
    Log::Line("Check Data Conflicts...");
    const auto cloud = co_await CloudDataManager::Load();
    m_Loading->SetActive(false);
    if (cloud.IsDamaged) {
        co_await CoAskToReplaceDamagedSave();
    } else if (!cloud.WasRead) {
        Log::Line("Failed to load cloud data.");
        AudioManager::PlayErrorSound();
        Toast::Show(Texts().FailedSignInGooglePlayGames, ToastSeconds);
        SignOut();
    } else if (!cloud.Data) {
        Log::Line("No Cloud Data Found.");
        co_await CoUploadLocalProfile();
    } else if (IsFromOtherAccount(cloud)) {
        co_await CoAskToSwitchAccount();
    } else if (EqualsLocalProfile(*cloud.Data)) {
        CloudDataManager::AllowOverwriting();    // the two are equal, so nothing is lost
    } else {
        Log::Line("Data Conflicted.");
        AudioManager::PlayErrorSound();
        m_DataConflictResolutionView->Ask(*cloud.Data);
    }
}

/// Called if the local profile belongs to another account. Asks whether the cloud save of the signed-in account shall replace the local
/// profile. If the player refuses, signs the player out and keeps both.
Routine GameDataPage::CoAskToSwitchAccount()
{
    Log::Line("Detected logged in with different account.");
    AudioManager::PlayWarningSound();
    const auto& confirm = LanguageManager::Data().common.confirm;
    const bool isConfirmed = co_await Dialog::Confirm({Texts().SwitchingToDifferentAccountOverrideAsk, confirm, Texts().SignOut});
    if (!isConfirmed) {
        Log::Line("Choose to refuse using newly logged in account. Sign out...");
        AudioManager::PlayCancelSound();
        SignOut();
        co_return;
    }
    Log::Line("Choose to use newly logged in account. Replace current data to loaded from the cloud...");
    AudioManager::PlayClickSound();
    const bool succeeded = co_await CloudDataManager::UseCloudSave();
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    Toast::Show(succeeded ? texts.UseCloudDataSuccess : texts.UseCloudDataFailure, ToastSeconds);
    if (succeeded)
        Refresh();
    else
        SignOut();
}

/// Asks whether the local profile shall replace the damaged cloud save. If the player refuses, signs the player out, so that the game
/// leaves the cloud save as it is.
Routine GameDataPage::CoAskToReplaceDamagedSave()
{
    AudioManager::PlayWarningSound();
    if (co_await Dialog::Confirm({Texts().DamagedCloudDataAsk, LanguageManager::Data().common.confirm, Texts().SignOut})) {
        AudioManager::PlayClickSound();
        co_await CoUploadLocalProfile();
    } else {
        AudioManager::PlayCancelSound();
        SignOut();
    }
}

/// Makes the local profile the cloud save of the signed-in account.
Routine GameDataPage::CoUploadLocalProfile()
{
    const auto upload = CloudDataManager::UseLocalProfile();
    Refresh();    // shows the account while the upload runs
    const auto& texts = LanguageManager::Data().DataConflictResolutionView;
    const bool succeeded = co_await upload;
    Toast::Show(succeeded ? texts.UseLocalDataSuccess : texts.UseLocalDataFailure, ToastSeconds);
}
}
