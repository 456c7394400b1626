#pragma once

#include "engine/platform/games_service.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// Signs the player in to the games service, and provides his id, name and email address.
class SocialManager : public PersistentManager<SocialManager> {
public:
    /// Whether the game has already tried to sign the player in since it was started, with or without success.
    static bool LoggedIn() { return Instance().m_LoggedIn; }
    static bool Authenticated() { return GamesService::Current().IsSignedIn(); }

    /// Signs the player in. The games service asks him only if it can't do so silently. Does nothing if he has refused before or
    /// has signed out.
    static Answer<bool> SignIn();
    static void SignOut();
    /// Lets `SignIn` try again, although the player has refused before or has signed out. Call it when he asks to be signed in.
    static void ResetAutoSignIn();

    static bool HasEmailPermission() { return GamesService::Current().MayUseEmail(); }
    /// Asks the player whether the game may use his email address. The answer is empty if he agrees; otherwise it says why the
    /// game may not use the address.
    static Answer<std::string> RequestEmailPermission() { return GamesService::Current().AskForEmail(); }

    // The id and the email address are empty while they are unknown.
    static std::string GetUserID();
    static std::string GetUserEmail();
    /// Returns the email address of the player's account at the games service, if he allows its use. Support identifies players by
    /// it when it restores lost progress.
    static std::string GetAccountEmail();
    static std::string GetUserNickname();

private:
    Routine CoSignIn(Answer<bool> answer);

    bool m_LoggedIn = false;
};
}
