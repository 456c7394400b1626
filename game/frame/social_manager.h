#pragma once

#include "engine/platform/games_service.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// Signs the player in to the games service, and provides the player's id, name and email address.
class SocialManager : public PersistentManager<SocialManager> {
public:
    /// Whether the game has already tried to sign the player in since it was started, with or without success.
    static bool LoggedIn() { return Instance().m_HasTriedSilentSignIn; }
    static bool Authenticated() { return GamesService::Current().IsSignedIn(); }

    /// Signs the player in to the games service: silently if possible, otherwise by asking the player. Does nothing if the player has
    /// refused before or has signed out.
    static AsyncResult<bool> SignIn();
    static void SignOut();
    /// Lets `SignIn` try again, although the player has refused before or has signed out. Call it if the player
    /// wants to sign in.
    static void ResetAutoSignIn();

    static bool HasEmailPermission() { return GamesService::Current().MayUseEmail(); }
    /// Asks the player whether the game may use the account's email address. The answer is empty if the player agrees; otherwise, it says
    /// why the game may not use the address.
    static AsyncResult<std::string> RequestEmailPermission() { return GamesService::Current().AskForEmail(); }

    // The id and the email address of the account with which the player plays online. Both can be empty.
    static std::string GetUserID();
    static std::string GetUserEmail();
    /// Returns the email address that the games service knows, or an empty text if the player doesn't allow its use.
    /// Support identifies players by this address when it restores lost progress.
    static std::string GetGamesServiceEmail();
    static std::string GetUserNickname();

private:
    Routine CoSignIn(AsyncResult<bool> answer);

    bool m_HasTriedSilentSignIn = false;
};
}
