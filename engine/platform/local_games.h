#pragma once

#include "engine/platform/games_service.h"

/// An account in the player's own folder. For trials it can also behave like a service that refuses or fails.
class LocalGames : public GamesService {
public:
    enum class Mood : uint8_t { Works, Refuses, Fails };
    Mood m_Mood = Mood::Works;

    Answer<bool> SignIn(bool asks) override;
    void SignOut() override { m_IsSignedIn = false; }
    bool IsSignedIn() const override { return m_IsSignedIn; }
    std::string UserId() const override;
    std::string Nickname() const override;
    Answer<SavedGame> Load(const std::string& slot) override;
    Answer<bool> Save(const std::string& slot, std::string content, const std::string& description) override;
    void UnlockAchievement(const std::string& id) override;
    void SubmitScore(const std::string& leaderboard, int64_t score) override;

private:
    bool m_IsSignedIn = false;
};
