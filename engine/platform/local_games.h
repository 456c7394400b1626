#pragma once

#include "engine/platform/games_service.h"

/// An account in the player's own folder. For trials it can also behave like a service that asks, refuses or fails.
class LocalGames : public GamesService {
public:
    enum class Mood : uint8_t {
        Works,
        Asks,       // doesn't know the player until he is asked
        Refuses,    // the player always says no
        Fails,      // no answer is of any use
    };
    Mood m_Mood = Mood::Works;
    bool m_SharesEmail = true;

    Answer<bool> SignIn(bool asks) override;
    void SignOut() override { m_IsSignedIn = false; }
    bool IsSignedIn() const override { return m_IsSignedIn; }
    std::string UserId() const override;
    std::string Nickname() const override;
    std::string Email() const override;
    bool MayUseEmail() const override { return m_IsSignedIn && m_SharesEmail; }
    Answer<std::string> AskForEmail() override;
    Answer<SavedGame> Load(const std::string& slot) override;
    Answer<bool> Save(const std::string& slot, std::function<std::string()> content, const std::string& description) override;
    Answer<bool> UnlockAchievement(const std::string& id) override;
    Answer<bool> SubmitScore(const std::string& leaderboard, int64_t score) override;
    bool ShowAchievements() override { return false; }
    bool ShowLeaderboards() override { return false; }
    std::set<std::string> UnlockedAchievements() const override;
    std::map<std::string, int64_t> Scores() const override;

private:
    bool Answers() const { return m_IsSignedIn && m_Mood != Mood::Fails; }

    bool m_IsSignedIn = false;
};
