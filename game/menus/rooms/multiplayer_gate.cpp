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
using View::Refuse;

namespace {
constexpr float AccountDelay = 5;    // seconds before the service is asked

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
    return "Unknown";
}
}

void MultiplayerGate::CheckMultiplayerAvailability()
{
    if (m_CoCheck.IsRunning())
        return;
    RoomClient::Main().SetOffline(false);
    AudioManager::PlayClickSound();
    switch (RoomServices::Instance().Authentication) {
    case MultiplayerAuthenticationMethod::NoAuthentication: m_CoCheck = Start(CoAskNickname()); break;
    case MultiplayerAuthenticationMethod::Registration: m_CoCheck = Start(CoHandleMultiplayerRegistration()); break;
    case MultiplayerAuthenticationMethod::CustomAuthentication: m_CoCheck = Start(CoHandleCustomAuthentication()); break;
    }
}

void MultiplayerGate::SwitchToMultiplayerView()
{
    AudioManager::PlayClickSound();
    View::ViewManager::SwitchTo<View::ServerListView>();
}

Routine MultiplayerGate::CoAskNickname()
{
    const auto& texts = LanguageManager::Data();
    const auto last = PrefsData::Nickname.Get();
    const auto name = co_await Dialog::Prompt(
        {.message = texts.UserProfile.UserNickname, .defaultValue = last.empty() ? SocialManager::GetUserNickname() : last});
    if (!name) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    if (name->empty()) {
        Refuse(texts.ServerListView.InvalidNicknameCharacters);
        co_return;
    }
    PrefsData::Nickname.Set(*name);
    MultiplayerManager::SetPlayerName(*name);
    SwitchToMultiplayerView();
}

// With the account of the games service.

bool MultiplayerGate::RefuseStranger()
{
    if (SocialManager::Authenticated())
        return false;
    Refuse(FormatText(Texts().MultiplayerAuthenticationRequired, LanguageManager::GetAuthenticatorName(PlatformSettings::Authenticator)));
    return true;
}

Routine MultiplayerGate::CoHandleCustomAuthentication()
{
    if (RefuseStranger())
        co_return;
    if (!SocialManager::HasEmailPermission()) {
        AudioManager::PlayErrorSound();
        if (!co_await Dialog::Confirm({Texts().MultiplayerEmailAccessRequired, Texts().Grant, Texts().Refuse})) {
            Refuse(Texts().MultiplayerNonEmailAccessRefused);
            co_return;
        }
        const std::string refusal = co_await SocialManager::RequestEmailPermission();
        if (!refusal.empty()) {
            Refuse(FormatText("{0}\n({1})", Texts().FailedToGrantPermission, refusal));
            co_return;
        }
    }
    co_await CoVerifyBlacklisted();
}

// With an account of the game's own.

Routine MultiplayerGate::CoHandleMultiplayerRegistration()
{
    if (PlatformSettings::AllowMultiplayerToAuthenticatedUsers && RefuseStranger())
        co_return;
    auto& profile = PlayerDataManager::SavedData();
    if (profile.RegisteredUserEmail.empty()) {
        co_await CoRegister();
        co_return;
    }
    m_LoadingIndicator.Show(Texts().ValidatingAccount);
    co_await RealSeconds(AccountDelay);
    const auto reply = co_await HttpRequests::GetRegisteredUser(profile.RegisteredUserEmail);
    m_LoadingIndicator.Hide();
    if (!reply.Response) {
        Refuse(HttpRequests::GetFailureText(reply.StatusCode));
    } else if (reply.Response->result != HttpGetRegisteredUserResult::Success) {
        const bool isUnknown = reply.Response->result == HttpGetRegisteredUserResult::NotExist;
        Refuse(isUnknown ? Texts().NotExistsUserID : LanguageManager::Data().XHR.UnknownError);
    } else if (reply.Response->status == RegisteredUserStatus::ForceRebind) {
        profile.RegisteredUserEmail.clear();
        profile.RegisteredUserID.clear();
        PlayerDataManager::Instance().Save();
        View::TopBarView::UpdateUserName();
        Refuse(Texts().YourAccountWasReset);
    } else if (reply.Response->status == RegisteredUserStatus::Unverified) {
        Refuse(Texts().EmailVerificationRequired);
    } else if (reply.Response->userId != profile.RegisteredUserID) {
        Refuse(Texts().InvalidUserID);
    } else {
        co_await CoVerifyBlacklisted();
    }
}

/// The player presses the button again when he has opened the link in his mail.
Routine MultiplayerGate::CoRegister()
{
    if (!co_await Dialog::Confirm({Texts().AccountRegistrationRequired})) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    const auto email = co_await Dialog::Prompt({.message = Texts().EmailAddressRequired, .okText = LanguageManager::Data().common.Submit});
    if (!email || !HttpRequests::ValidateEmail(*email)) {
        Refuse(Texts().InvalidEmail);
        co_return;
    }
    AudioManager::PlayClickSound();
    m_LoadingIndicator.Show(Texts().SubmitAccountRegistration);
    co_await RealSeconds(AccountDelay);
    const auto reply = co_await HttpRequests::RegisterUser(*email, SocialManager::GetUserNickname());
    m_LoadingIndicator.Hide();
    if (!reply.Response) {
        Refuse(HttpRequests::GetFailureText(reply.StatusCode));
        co_return;
    }
    switch (reply.Response->result) {
    case HttpRegisterUserResult::Success: {
        auto& profile = PlayerDataManager::SavedData();
        profile.RegisteredUserEmail = *email;
        profile.RegisteredUserID = reply.Response->userId;
        View::TopBarView::UpdateUserName();
        PlayerDataManager::Instance().Save();
        AudioManager::PlayClickSound();
        Dialog::Alert(Texts().AccountRegistrationComplete);
        break;
    }
    case HttpRegisterUserResult::Blacklisted: Refuse(Texts().AccountRegistrationBanned); break;
    case HttpRegisterUserResult::Duplicated: Refuse(Texts().AccountRegistrationDuplicated); break;
    case HttpRegisterUserResult::Unavailable: Refuse(Texts().AccountRegistrationNotAvailable); break;
    default: Refuse(LanguageManager::Data().XHR.UnknownError);
    }
}

Routine MultiplayerGate::CoVerifyBlacklisted()
{
    const auto& texts = LanguageManager::Data().Multiplayer.Message;
    m_LoadingIndicator.Show(texts.VerifyingBlacklisted);
    Log::Line("Verifying Blacklisted...");
    const auto reply = co_await HttpRequests::VerifyBlacklisted(Device::GameVersion());
    m_LoadingIndicator.Hide();
    if (!reply.Response)
        Refuse(HttpRequests::GetFailureText(reply.StatusCode));
    else if (reply.Response->blacklisted)
        Refuse(FormatText(texts.BannedFromNetwork, GetBannedReason(reply.Response->reason)));
    else if (reply.Response->versionStatus != Multiplayer::AppVersionStatus::Latest)
        Refuse(texts.OutdatedClient);
    else if (reply.Response->status == Multiplayer::ServerStatus::Online)
        SwitchToMultiplayerView();
    else if (reply.Response->status == Multiplayer::ServerStatus::Maintenance)
        Refuse(texts.ServerMaintenance);
    else
        Refuse(FormatText(texts.ServerNotAvailable, static_cast<int>(reply.Response->status)));
}
}
