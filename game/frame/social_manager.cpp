#include "game/frame/social_manager.h"

#include "engine/platform/device.h"
#include "engine/storage/preferences.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/room_services.h"

namespace Korvane {
namespace {
constexpr const char* AutoSignInKey = "gpgs_auto_signin";    // none: the player never decided

void SetAutoSignIn(bool value) { Preferences::SetInt(AutoSignInKey, value); }
}

Answer<bool> SocialManager::SignIn()
{
    const Answer<bool> answer;
    Instance().Start(Instance().CoSignIn(answer));
    return answer;
}

Routine SocialManager::CoSignIn(Answer<bool> answer)
{
    if (Preferences::GetInt(AutoSignInKey, 1) != 1) {
        Log::Line("No AutoLogin Chosen. Skip Authentication.");
        answer.Give(false);
        co_return;
    }
    auto& service = GamesService::Current();
    bool isSignedIn = co_await service.SignIn(false);
    m_LoggedIn = true;
    if (!isSignedIn && Device::HasNetwork()) {
        Log::Line("Failed to auto silent login, attempting to ask with prompt.");
        isSignedIn = co_await service.SignIn(true);
        SetAutoSignIn(isSignedIn);
    } else if (isSignedIn) {
        SetAutoSignIn(true);
    }
    Log::Line(isSignedIn ? "Authentication: True" : "Authentication: False");
    answer.Give(isSignedIn);
}

void SocialManager::SignOut()
{
    GamesService::Current().SignOut();
    SetAutoSignIn(false);
}

void SocialManager::ResetAutoSignIn() { Preferences::Remove(AutoSignInKey); }

namespace {
MultiplayerAuthenticationMethod Method() { return RoomServices::Instance().Authentication; }
}

std::string SocialManager::GetUserID()
{
    using enum MultiplayerAuthenticationMethod;
    const auto method = Method();
    if (method == Registration)
        return PlayerDataManager::SavedData().RegisteredUserID;
    const std::string id = method == NoAuthentication ? "" : GamesService::Current().UserId();    // others see it: it must be vouched for
    return id == "0" ? "" : id;
}

std::string SocialManager::GetUserEmail()
{
    using enum MultiplayerAuthenticationMethod;
    const auto method = Method();
    if (method == Registration)
        return PlayerDataManager::SavedData().RegisteredUserEmail;
    return method == NoAuthentication ? "" : GetAccountEmail();
}

std::string SocialManager::GetAccountEmail() { return HasEmailPermission() ? GamesService::Current().Email() : ""; }

std::string SocialManager::GetUserNickname() { return Authenticated() ? GamesService::Current().Nickname() : "Local Player"; }
}
