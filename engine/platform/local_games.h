#pragma once

#include "engine/platform/games_service.h"

/// Keeps the player's account in files in the player's own folder. Tests can make it behave like an online service that fails.
class LocalGames : public GamesService {
public:
    enum class Behavior : uint8_t {
        Works,
        Asks,       // `SignIn` fails without `mayAskPlayer`
        Refuses,    // the player refuses to sign in and to share the email address
        Fails,      // no request works
    };
    Behavior m_Behavior = Behavior::Works;
    bool m_SharesEmail = true;

    AsyncResult<bool> SignIn(bool mayAskPlayer) override;
    void SignOut() override { m_IsSignedIn = false; }
    bool IsSignedIn() const override { return m_IsSignedIn; }
    std::string UserId() const override;
    std::string Nickname() const override;
    std::string Email() const override;
    bool MayUseEmail() const override { return m_IsSignedIn && m_SharesEmail; }
    AsyncResult<std::string> AskForEmail() override;
    AsyncResult<SavedGame> Load(const std::string& slot) override;
    AsyncResult<bool> Save(const std::string& slot, std::function<std::string()> makeContent, const std::string& description) override;
    AsyncResult<bool> UnlockAchievement(const std::string& id) override;
    AsyncResult<bool> SubmitScore(const std::string& leaderboard, int64_t score) override;
    bool ShowAchievements() override { return false; }
    bool ShowLeaderboards() override { return false; }
    std::set<std::string> UnlockedAchievements() const override;
    std::map<std::string, int64_t> Scores() const override;

private:
    bool IsAvailable() const { return m_IsSignedIn && m_Behavior != Behavior::Fails; }

    bool m_IsSignedIn = false;
};
