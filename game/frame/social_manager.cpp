#include "game/frame/social_manager.h"

#include "engine/platform/device.h"
#include "engine/storage/preferences.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/room_services.h"

namespace Korvane {
namespace {
constexpr const char* AutoSignInKey = "gpgs_auto_signin";    // 0 if the player has refused to sign in, or has signed out

// Whether `GamesService::SignIn` may ask the player.
constexpr bool Silently = false;
constexpr bool AskingThePlayer = true;

bool HasRefusedSignIn()
{
    constexpr int Allowed = 1;    // the default: the player hasn't refused yet
    return Preferences::GetInt(AutoSignInKey, Allowed) != Allowed;
}

void SetAutoSignIn(bool value) { Preferences::SetInt(AutoSignInKey, value); }
}

AsyncResult<bool> SocialManager::SignIn()
{
    const AsyncResult<bool> answer;
    Instance().Start(Instance().CoSignIn(answer));
    return answer;
}

/// Signs the player in to the games service: first silently, and if that fails, by asking the player. Doesn't try if the player has refused
/// before or has signed out. The answer says whether the player is signed in.
Routine SocialManager::CoSignIn(AsyncResult<bool> answer)
{
    if (HasRefusedSignIn()) {
        Log::Line("No AutoLogin Chosen. Skip Authentication.");
        answer.Give(false);
        co_return;
    }
    auto& service = GamesService::Current();
    bool isSignedIn = co_await service.SignIn(Silently);
    m_HasTriedSilentSignIn = true;
    if (!isSignedIn && Device::HasNetwork()) {
        Log::Line("Failed to auto silent login, attempting to ask with prompt.");
        isSignedIn = co_await service.SignIn(AskingThePlayer);
        SetAutoSignIn(isSignedIn);    // a player who refuses isn't asked again at the next start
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

/// Returns the id by which servers and other players know the player, or an empty text if there is none.
std::string SocialManager::GetUserID()
{
    switch (RoomServices::Instance().Authentication) {
    case MultiplayerAuthenticationMethod::Registration: return PlayerDataManager::SavedData().RegisteredUserID;
    case MultiplayerAuthenticationMethod::NoAuthentication: return "";    // the player's identity isn't checked, so no id can be trusted
    default: break;
    }
    // With `CustomAuthentication`, servers and other players know the player by the id of the account at the games service.
    const std::string id = GamesService::Current().UserId();
    return id == "0" ? "" : id;    // "0" means that there is no account
}

std::string SocialManager::GetUserEmail()
{
    switch (RoomServices::Instance().Authentication) {
    case MultiplayerAuthenticationMethod::Registration: return PlayerDataManager::SavedData().RegisteredUserEmail;
    case MultiplayerAuthenticationMethod::NoAuthentication: return "";
    default: return GetGamesServiceEmail();
    }
}

std::string SocialManager::GetGamesServiceEmail() { return HasEmailPermission() ? GamesService::Current().Email() : ""; }

std::string SocialManager::GetUserNickname() { return Authenticated() ? GamesService::Current().Nickname() : "Local Player"; }
}
