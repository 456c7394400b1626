#pragma once

#include "engine/core/answer.h"
#include "engine/platform/replaceable.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

/// Where the player's account lives: his name, his saved games, his achievements and his places on the leaderboards.
class GamesService : public Replaceable<GamesService> {
public:
    virtual ~GamesService() = default;

    /// Silently, or asking the player. False if he isn't known or doesn't want to, or nobody answers.
    virtual Answer<bool> SignIn(bool asks) = 0;
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() const = 0;

    // Empty while nobody is signed in.
    virtual std::string UserId() const = 0;
    virtual std::string Nickname() const = 0;
    virtual std::string Email() const = 0;

    virtual bool MayUseEmail() const = 0;
    /// Asks the player for his leave. The answer is empty if he gives it; otherwise it names the reason.
    virtual Answer<std::string> AskForEmail() = 0;

    struct SavedGame {
        bool WasRead = false;                  // false: nobody knows what is there
        std::optional<std::string> Content;    // none: the slot is empty
    };
    virtual Answer<SavedGame> Load(const std::string& slot) = 0;
    /// The content may be made on another thread. Each save adds a minute to the slot's played time: of two devices' copies
    /// the longer played one counts.
    virtual Answer<bool> Save(const std::string& slot, std::function<std::string()> content, const std::string& description) = 0;

    // False if the service refuses.
    virtual Answer<bool> UnlockAchievement(const std::string& id) = 0;
    virtual Answer<bool> SubmitScore(const std::string& leaderboard, int64_t score) = 0;

    // The service's own screens. False if it has none; then the game shows what it tells here.
    virtual bool ShowAchievements() = 0;
    virtual bool ShowLeaderboards() = 0;
    virtual std::set<std::string> UnlockedAchievements() const = 0;
    /// The player's best by the names of the leaderboards.
    virtual std::map<std::string, int64_t> Scores() const = 0;

    /// An account in a folder beside the player's files.
    static std::unique_ptr<GamesService> MakeUsual();
};
