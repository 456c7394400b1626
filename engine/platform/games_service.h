#pragma once

#include "engine/scene/routine.h"

#include <memory>
#include <optional>
#include <string>

/// Where the player's account lives: his name, his saved games, his achievements and his places on the leaderboards.
class GamesService {
public:
    virtual ~GamesService() = default;

    /// Silently, or asking the player. False if he doesn't want to, or nobody answers.
    virtual Answer<bool> SignIn(bool asks) = 0;
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() const = 0;
    virtual std::string UserId() const = 0;
    virtual std::string Nickname() const = 0;

    struct SavedGame {
        bool WasRead = false;                // false: nobody knows what is there
        std::optional<std::string> Content;  // none: the slot is empty
    };
    virtual Answer<SavedGame> Load(const std::string& slot) = 0;
    virtual Answer<bool> Save(const std::string& slot, std::string content, const std::string& description) = 0;

    virtual void UnlockAchievement(const std::string& id) = 0;
    virtual void SubmitScore(const std::string& leaderboard, int64_t score) = 0;

    /// The one in use; a folder beside the player's files, unless somebody sets another.
    static GamesService& Current();
    static void Use(std::unique_ptr<GamesService> service);
};
