#include "engine/platform/local_games.h"

#include "engine/platform/device.h"
#include "engine/storage/files.h"
#include "engine/storage/record.h"

#include <cstdlib>

namespace {
constexpr const char* Achievements = "cloud/achievements.json";
constexpr const char* Leaderboards = "cloud/leaderboards.json";

struct Slot {
    std::string Description;
    int PlayedMinutes = 0;
    std::string Content;
    static constexpr auto Fields = FieldTable(Field{"description", &Slot::Description}, Field{"playedMinutes", &Slot::PlayedMinutes},
                                              Field{"content", &Slot::Content});
};

std::string SlotFile(const std::string& slot) { return "cloud/" + slot + ".json"; }

template <class T>
Answer<T> Given(T value)
{
    const Answer<T> answer;
    answer.Give(std::move(value));
    return answer;
}

template <class T>
T Stored(const std::string& file)
{
    T record;
    Files::Read(file, [&](const std::string& text) { return Records::FromText(text, record); });
    return record;
}

/// Changes a record in a file, off the main thread.
template <class T>
Answer<bool> Change(const std::string& file, std::function<void(T&)> change)
{
    const auto record = std::make_shared<T>();
    const auto take = [record](const std::string& text) { return Records::FromText(text, *record); };
    return Files::Change(file, take, [record, change = std::move(change)] {
        change(*record);
        return Records::ToText(*record);
    });
}
}

std::unique_ptr<GamesService> GamesService::MakeUsual() { return std::make_unique<LocalGames>(); }

Answer<bool> LocalGames::SignIn(bool asks)
{
    m_IsSignedIn = m_Mood == Mood::Works || (m_Mood == Mood::Asks && asks);
    return Given(m_IsSignedIn);
}

std::string LocalGames::UserId() const { return m_IsSignedIn ? "local-" + Device::Id() : ""; }

std::string LocalGames::Nickname() const
{
    const char* user = std::getenv("USER");
    return m_IsSignedIn ? (user ? user : "Player") : "";
}

std::string LocalGames::Email() const { return m_IsSignedIn ? Nickname() + "@localhost" : ""; }

Answer<std::string> LocalGames::AskForEmail()
{
    if (!Answers())
        return Given<std::string>("NotAvailable");
    m_SharesEmail = m_Mood != Mood::Refuses;
    return Given<std::string>(m_SharesEmail ? "" : "Canceled");
}

Answer<GamesService::SavedGame> LocalGames::Load(const std::string& slot)
{
    if (!Answers())
        return Given(SavedGame{});
    const auto saved = Stored<Slot>(SlotFile(slot));
    return Given(SavedGame{true, saved.Content.empty() ? std::nullopt : std::optional(saved.Content)});
}

Answer<bool> LocalGames::Save(const std::string& slot, std::function<std::string()> content, const std::string& description)
{
    if (!Answers())
        return Given(false);
    return Change<Slot>(SlotFile(slot), [content = std::move(content), description](Slot& saved) {
        saved.Content = content();
        saved.Description = description;
        ++saved.PlayedMinutes;
    });
}

Answer<bool> LocalGames::UnlockAchievement(const std::string& id)
{
    if (!Answers())
        return Given(false);
    return Change<std::map<std::string, bool>>(Achievements, [id](auto& unlocked) { unlocked[id] = true; });
}

Answer<bool> LocalGames::SubmitScore(const std::string& leaderboard, int64_t score)
{
    if (!Answers())
        return Given(false);
    return Change<std::map<std::string, int64_t>>(Leaderboards, [leaderboard, score](auto& scores) {
        auto& best = scores.try_emplace(leaderboard, score).first->second;
        best = std::max(best, score);
    });
}

std::set<std::string> LocalGames::UnlockedAchievements() const
{
    std::set<std::string> unlocked;
    for (const auto& [id, isUnlocked] : Stored<std::map<std::string, bool>>(Achievements)) {
        if (isUnlocked)
            unlocked.insert(id);
    }
    return unlocked;
}

std::map<std::string, int64_t> LocalGames::Scores() const { return Stored<std::map<std::string, int64_t>>(Leaderboards); }
