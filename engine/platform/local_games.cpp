#include "engine/platform/local_games.h"

#include "engine/platform/device.h"
#include "engine/storage/files.h"
#include "engine/storage/record.h"

#include <cstdlib>

namespace {
constexpr const char* AchievementsFile = "cloud/achievements.json";
constexpr const char* ScoresFile = "cloud/leaderboards.json";
using UnlockedById = std::map<std::string, bool>;
using ScoreByLeaderboard = std::map<std::string, int64_t>;

struct Slot {
    std::string Description;
    int SaveCount = 0;    // stored in `playedMinutes`, because services compare this field to find the newer of two saves
    std::string Content;
    static constexpr auto Fields =
        FieldTable(Field{"description", &Slot::Description}, Field{"playedMinutes", &Slot::SaveCount}, Field{"content", &Slot::Content});
};

std::string SlotFile(const std::string& slot) { return "cloud/" + slot + ".json"; }

/// Returns an answer that is given already.
template <class T>
AsyncResult<T> AnswerOf(T value)
{
    const AsyncResult<T> answer;
    answer.Give(std::move(value));
    return answer;
}

/// Reads a record from a file. Returns a new record if there is none.
template <class T>
T ReadRecord(const std::string& file)
{
    T record;
    Files::Read(file, [&](const std::string& text) { return Records::FromText(text, record); });
    return record;
}

/// Reads a record from a file, changes it and writes it, all on a background thread. The answer is whether it was written.
template <class T>
AsyncResult<bool> ChangeRecord(const std::string& file, std::function<void(T&)> change)
{
    const auto record = std::make_shared<T>();    // both lambdas below use it after `ChangeRecord` has returned
    const auto parse = [record](const std::string& text) { return Records::FromText(text, *record); };
    return Files::Change(file, parse, [record, change = std::move(change)] {
        change(*record);
        return Records::ToText(*record);
    });
}
}

std::unique_ptr<GamesService> GamesService::MakeDefault() { return std::make_unique<LocalGames>(); }

AsyncResult<bool> LocalGames::SignIn(bool mayAskPlayer)
{
    m_IsSignedIn = m_Behavior == Behavior::Works || (m_Behavior == Behavior::Asks && mayAskPlayer);
    return AnswerOf(m_IsSignedIn);
}

std::string LocalGames::UserId() const { return m_IsSignedIn ? "local-" + Device::Id() : ""; }

std::string LocalGames::Nickname() const
{
    if (!m_IsSignedIn)
        return "";
    const char* user = std::getenv("USER");
    return user ? user : "Player";
}

std::string LocalGames::Email() const { return m_IsSignedIn ? Nickname() + "@localhost" : ""; }

AsyncResult<std::string> LocalGames::AskForEmail()
{
    if (!IsAvailable())
        return AnswerOf<std::string>("NotAvailable");
    m_SharesEmail = m_Behavior != Behavior::Refuses;
    return AnswerOf<std::string>(m_SharesEmail ? "" : "Canceled");
}

AsyncResult<GamesService::SavedGame> LocalGames::Load(const std::string& slot)
{
    if (!IsAvailable())
        return AnswerOf(SavedGame{});
    const auto saved = ReadRecord<Slot>(SlotFile(slot));
    return AnswerOf(SavedGame{.WasRead = true, .Content = saved.Content.empty() ? std::nullopt : std::optional(saved.Content)});
}

/// Saves a game on a background thread, which also calls `makeContent`.
AsyncResult<bool> LocalGames::Save(const std::string& slot, std::function<std::string()> makeContent, const std::string& description)
{
    if (!IsAvailable())
        return AnswerOf(false);
    return ChangeRecord<Slot>(SlotFile(slot), [makeContent = std::move(makeContent), description](Slot& saved) {
        saved.Content = makeContent();
        saved.Description = description;
        ++saved.SaveCount;
    });
}

AsyncResult<bool> LocalGames::UnlockAchievement(const std::string& id)
{
    if (!IsAvailable())
        return AnswerOf(false);
    return ChangeRecord<UnlockedById>(AchievementsFile, [id](auto& unlocked) { unlocked[id] = true; });
}

/// Keeps only the player's best score on each leaderboard.
AsyncResult<bool> LocalGames::SubmitScore(const std::string& leaderboard, int64_t score)
{
    if (!IsAvailable())
        return AnswerOf(false);
    return ChangeRecord<ScoreByLeaderboard>(ScoresFile, [leaderboard, score](auto& scores) {
        const auto best = scores.try_emplace(leaderboard, score).first;    // adds the score only if there is none yet
        best->second = std::max(best->second, score);
    });
}

std::set<std::string> LocalGames::UnlockedAchievements() const
{
    std::set<std::string> unlocked;
    for (const auto& [id, isUnlocked] : ReadRecord<UnlockedById>(AchievementsFile)) {
        if (isUnlocked)
            unlocked.insert(id);
    }
    return unlocked;
}

std::map<std::string, int64_t> LocalGames::Scores() const { return ReadRecord<ScoreByLeaderboard>(ScoresFile); }
