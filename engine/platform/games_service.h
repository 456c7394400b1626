#pragma once

#include "engine/core/async_result.h"
#include "engine/platform/replaceable.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

/// The service that holds the player's account: the nickname, saved games, achievements and scores on leaderboards.
class GamesService : public Replaceable<GamesService> {
public:
    virtual ~GamesService() = default;

    /// Signs the player in. Without `mayAskPlayer` this only works if the service knows the player already. The answer is whether the
    /// player is signed in.
    virtual AsyncResult<bool> SignIn(bool mayAskPlayer) = 0;
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() const = 0;

    // These three are empty while nobody is signed in.
    virtual std::string UserId() const = 0;
    virtual std::string Nickname() const = 0;
    virtual std::string Email() const = 0;

    virtual bool MayUseEmail() const = 0;
    /// Asks the player whether the game may use the email address. The answer is an empty text if the player allows it, otherwise the
    /// reason why not, such as "Canceled".
    virtual AsyncResult<std::string> AskForEmail() = 0;

    struct SavedGame {
        bool WasRead = false;                  // false if the service failed: then it is unknown what the slot holds
        std::optional<std::string> Content;    // empty if the slot is empty
    };
    virtual AsyncResult<SavedGame> Load(const std::string& slot) = 0;
    /// Saves a game. `makeContent` may be called on another thread. Each save adds a minute to the played time of the slot: if two
    /// devices have saved different games, the service keeps the one with the longer played time. The answer is whether it worked.
    virtual AsyncResult<bool> Save(const std::string& slot, std::function<std::string()> makeContent, const std::string& description) = 0;

    // The answer of both functions is whether the service has stored the change.
    virtual AsyncResult<bool> UnlockAchievement(const std::string& id) = 0;
    virtual AsyncResult<bool> SubmitScore(const std::string& leaderboard, int64_t score) = 0;

    // These open the service's own screens. They return false if it has none: then the game itself shows what `UnlockedAchievements` and
    // `Scores` return.
    virtual bool ShowAchievements() = 0;
    virtual bool ShowLeaderboards() = 0;
    virtual std::set<std::string> UnlockedAchievements() const = 0;
    /// The player's best score on each leaderboard, by the leaderboard's name.
    virtual std::map<std::string, int64_t> Scores() const = 0;

    /// Creates the service that is used unless another one replaces it: `LocalGames`.
    static std::unique_ptr<GamesService> MakeDefault();
};
