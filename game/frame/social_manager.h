#pragma once

#include "engine/platform/games_service.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// Signs the player in to the games service, and knows who he is.
class SocialManager : public PersistentManager<SocialManager> {
public:
    /// In this run, somebody has already tried to sign him in.
    static bool LoggedIn() { return Instance().m_LoggedIn; }
    static bool Authenticated() { return GamesService::Current().IsSignedIn(); }

    /// First without a word; the service asks him only if that fails. Who has refused isn't asked again.
    static Answer<bool> SignIn();
    static void SignOut();
    /// Forgets that he refused, since he has just asked for it himself.
    static void ResetAutoSignIn();

    static bool HasEmailPermission() { return GamesService::Current().MayUseEmail(); }
    /// The answer is empty if he allows it; otherwise it says why not.
    static Answer<std::string> RequestEmailPermission() { return GamesService::Current().AskForEmail(); }

    // Empty while it is unknown.
    static std::string GetUserID();
    static std::string GetUserEmail();
    /// Of the games service, once he has allowed it: whoever recovers a lost profile is known by it.
    static std::string GetAccountEmail();
    static std::string GetUserNickname();

private:
    Routine CoSignIn(Answer<bool> answer);

    bool m_LoggedIn = false;
};
}
