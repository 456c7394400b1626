#include "game/menus/rooms/multiplayer_gate.h"

#include "engine/core/text_format.h"
#include "engine/platform/device.h"
#include "engine/room/room_client.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/platform_settings.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/room_services.h"
#include "game/frame/social_manager.h"
#include "game/menus/rooms/server_list_view.h"
#include "game/menus/top_bar_view.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;
using View::ShowError;

namespace {
constexpr float RequestDelay = 5;    // seconds

const auto& Texts() { return LanguageManager::Data().mainView; }

std::string GetBannedReason(Multiplayer::NetworkBannedReason reason)
{
    using enum Multiplayer::NetworkBannedReason;
    const auto& texts = LanguageManager::Data().Multiplayer.NetworkBannedReason;
    switch (reason) {
    case Cheat: return texts.Cheat;
    case TrollAndGriefing: return texts.TrollAndGriefing;
    case OffensiveExpression: return texts.OffensiveExpression;
    case ReportAbuse: return texts.ReportAbuse;
    case InvalidAccountDataTransferring: return texts.InvalidAccountDataTransferring;
    case Others: return texts.Others;
    }
    return "Unknown";    // the web service can send reasons that this version of the game doesn't know
}

/// Returns what is wrong with the player's account at the web service, or an empty text if it is valid.
std::string FindAccountError(const HttpGetRegisteredUserResponse& account)
{
    if (account.result == HttpGetRegisteredUserResult::NotExist)
        return Texts().NotExistsUserID;
    if (account.result != HttpGetRegisteredUserResult::Success)
        return LanguageManager::Data().XHR.UnknownError;
    if (account.status == RegisteredUserStatus::ForceRebind)
        return Texts().YourAccountWasReset;
    if (account.status == RegisteredUserStatus::Unverified)
        return Texts().EmailVerificationRequired;
    if (account.userId != PlayerDataManager::SavedData().RegisteredUserID)
        return Texts().InvalidUserID;
    return {};
}

/// Removes the account from the profile, so that the player has to register again.
void ForgetAccount()
{
    auto& profile = PlayerDataManager::SavedData();
    profile.RegisteredUserEmail.clear();
    profile.RegisteredUserID.clear();
    PlayerDataManager::Instance().Save();
    View::TopBarView::UpdateUserName();
}

const std::string& GetRegistrationErrorMessage(HttpRegisterUserResult result)
{
    switch (result) {
    case HttpRegisterUserResult::Blacklisted: return Texts().AccountRegistrationBanned;
    case HttpRegisterUserResult::Duplicated: return Texts().AccountRegistrationDuplicated;
    case HttpRegisterUserResult::Unavailable: return Texts().AccountRegistrationNotAvailable;
    default: return LanguageManager::Data().XHR.UnknownError;
    }
}
}

/// Called when the player presses the multiplayer button. Starts the check, which ends in the list of rooms or in a message.
void MultiplayerGate::CheckMultiplayerAvailability()
{
    if (m_CoCheck.IsRunning())
        return;
    RoomClient::Main().SetOffline(false);    // a match that was played alone may have set it to true
    AudioManager::PlayClickSound();
    using enum MultiplayerAuthenticationMethod;
    switch (RoomServices::Instance().Authentication) {
    case NoAuthentication: m_CoCheck = Start(CoAskNickname()); break;
    case Registration: m_CoCheck = Start(CoHandleMultiplayerRegistration()); break;         // an account of the game itself
    case CustomAuthentication: m_CoCheck = Start(CoHandleCustomAuthentication()); break;    // the account of the games service
    }
}

void MultiplayerGate::SwitchToMultiplayerView()
{
    AudioManager::PlayClickSound();
    View::ViewManager::SwitchTo<View::ServerListView>();
}

/// Asks for a nickname and then opens the list of rooms. Suggests the last nickname or, the first time, that of the games service.
Routine MultiplayerGate::CoAskNickname()
{
    const auto& texts = LanguageManager::Data();
    const auto lastNickname = PrefsData::Nickname.Get();
    const auto nickname = co_await Dialog::Prompt({.message = texts.UserProfile.UserNickname,
                                                   .defaultValue = lastNickname.empty() ? SocialManager::GetUserNickname() : lastNickname});
    if (!nickname) {    // the player has cancelled the dialog
        AudioManager::PlayCancelSound();
        co_return;
    }
    if (nickname->empty()) {
        ShowError(texts.ServerListView.InvalidNicknameCharacters);
        co_return;
    }
    PrefsData::Nickname.Set(*nickname);
    MultiplayerManager::SetPlayerName(*nickname);
    SwitchToMultiplayerView();
}

// Authentication with the account of the games service.

void MultiplayerGate::ShowSignInRequired()
{
    const auto service = LanguageManager::GetAuthenticatorName(PlatformSettings::Authenticator);
    ShowError(FormatText(Texts().MultiplayerAuthenticationRequired, service));
}

/// Checks that the player is signed in to the games service and that the game may read the account's email address. Asks for this
/// permission if it is missing. If all is well, `CoVerifyBlacklisted` opens the list of rooms.
Routine MultiplayerGate::CoHandleCustomAuthentication()
{
    if (!SocialManager::Authenticated()) {
        ShowSignInRequired();
        co_return;
    }
    if (!SocialManager::HasEmailPermission()) {
        AudioManager::PlayWarningSound();
        const bool isGranted = co_await Dialog::Confirm({Texts().MultiplayerEmailAccessRequired, Texts().Grant, Texts().Refuse});
        if (!isGranted) {
            ShowError(Texts().MultiplayerNonEmailAccessRefused);
            co_return;
        }
        const std::string error = co_await SocialManager::RequestEmailPermission();
        if (!error.empty()) {
            ShowError(FormatText("{0}\n({1})", Texts().FailedToGrantPermission, error));
            co_return;
        }
    }
    co_await CoVerifyBlacklisted();
}

// Authentication with an account of the game itself, which the player registers by email.

/// Asks the web service whether the player's account is valid. Without an account, offers to register one. If the account is valid,
/// `CoVerifyBlacklisted` checks that the player isn't banned, and opens the list of rooms.
Routine MultiplayerGate::CoHandleMultiplayerRegistration()
{
    const bool needsGamesService = PlatformSettings::AllowMultiplayerToAuthenticatedUsers;    // besides the account of the game itself
    if (needsGamesService && !SocialManager::Authenticated()) {
        ShowSignInRequired();
        co_return;
    }
    auto& profile = PlayerDataManager::SavedData();
    if (profile.RegisteredUserEmail.empty()) {
        co_await CoRegister();
        co_return;
    }
    m_LoadingIndicator.Show(Texts().ValidatingAccount);
    co_await RealSeconds(RequestDelay);    // keeps players from sending many requests in a short time
    const auto reply = co_await HttpRequests::GetRegisteredUser(profile.RegisteredUserEmail);
    m_LoadingIndicator.Hide();
    if (!reply.Response) {
        ShowError(HttpRequests::GetFailureText(reply.StatusCode));
        co_return;
    }
    const auto& account = *reply.Response;
    const std::string error = FindAccountError(account);
    if (error.empty()) {
        co_await CoVerifyBlacklisted();
        co_return;
    }
    const bool mustRegisterAgain =
        account.result == HttpGetRegisteredUserResult::Success && account.status == RegisteredUserStatus::ForceRebind;
    if (mustRegisterAgain)
        ForgetAccount();
    ShowError(error);
}

/// Registers the player with an email address. The web service then sends an email with a link. The player has to open the link and press
/// the multiplayer button again.
Routine MultiplayerGate::CoRegister()
{
    const bool isConfirmed = co_await Dialog::Confirm({Texts().AccountRegistrationRequired});
    if (!isConfirmed) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    const auto email = co_await Dialog::Prompt({.message = Texts().EmailAddressRequired, .okText = LanguageManager::Data().common.Submit});
    if (!email || !HttpRequests::ValidateEmail(*email)) {    // a cancelled dialog gives no email, and shows the same error
        ShowError(Texts().InvalidEmail);
        co_return;
    }
    AudioManager::PlayClickSound();
    m_LoadingIndicator.Show(Texts().SubmitAccountRegistration);
    co_await RealSeconds(RequestDelay);    // keeps players from sending many requests in a short time
    const auto reply = co_await HttpRequests::RegisterUser(*email, SocialManager::GetUserNickname());
    m_LoadingIndicator.Hide();
    if (!reply.Response) {
        ShowError(HttpRequests::GetFailureText(reply.StatusCode));
        co_return;
    }
    if (reply.Response->result != HttpRegisterUserResult::Success) {
        ShowError(GetRegistrationErrorMessage(reply.Response->result));
        co_return;
    }
    auto& profile = PlayerDataManager::SavedData();
    profile.RegisteredUserEmail = *email;
    profile.RegisteredUserID = reply.Response->userId;
    View::TopBarView::UpdateUserName();
    PlayerDataManager::Instance().Save();
    AudioManager::PlayClickSound();    // accompanies the message
    Dialog::Alert(Texts().AccountRegistrationComplete);
}

/// Asks the web service whether the player may play online. Opens the list of rooms if the player isn't banned, the game is up to date and
/// the servers are online. Otherwise, shows the reason.
Routine MultiplayerGate::CoVerifyBlacklisted()
{
    const auto& texts = LanguageManager::Data().Multiplayer.Message;
    m_LoadingIndicator.Show(texts.VerifyingBlacklisted);
    Log::Line("Verifying Blacklisted...");
    const auto reply = co_await HttpRequests::VerifyBlacklisted(Device::GameVersion());
    m_LoadingIndicator.Hide();
    if (!reply.Response)
        ShowError(HttpRequests::GetFailureText(reply.StatusCode));
    else if (reply.Response->blacklisted)
        ShowError(FormatText(texts.BannedFromNetwork, GetBannedReason(reply.Response->reason)));
    else if (reply.Response->versionStatus != Multiplayer::AppVersionStatus::Latest)
        ShowError(texts.OutdatedClient);
    else if (reply.Response->status == Multiplayer::ServerStatus::Online)
        SwitchToMultiplayerView();
    else if (reply.Response->status == Multiplayer::ServerStatus::Maintenance)
        ShowError(texts.ServerMaintenance);
    else
        ShowError(FormatText(texts.ServerNotAvailable, static_cast<int>(reply.Response->status)));
}
}
