#include "engine/platform/local_games.h"

#include "engine/platform/device.h"
#include "engine/storage/files.h"
#include "engine/storage/record.h"

#include <cstdlib>
#include <map>

namespace {
constexpr const char* Achievements = "cloud/achievements.json";
constexpr const char* Leaderboards = "cloud/leaderboards.json";

std::string SlotFile(const std::string& slot) { return "cloud/" + slot; }

/// Changes a small table in a file.
template <class T>
void Change(const char* file, const std::string& key, const std::function<void(T&)>& change)
{
    std::map<std::string, T> table;
    if (const auto text = Files::Read(file))
        Records::FromText(*text, table);
    change(table[key]);
    Files::Write(file, Records::ToText(table));
}

std::unique_ptr<GamesService>& InUse()
{
    static std::unique_ptr<GamesService> service = std::make_unique<LocalGames>();
    return service;
}
}

GamesService& GamesService::Current() { return *InUse(); }
void GamesService::Use(std::unique_ptr<GamesService> service) { InUse() = std::move(service); }

Answer<bool> LocalGames::SignIn(bool)
{
    const Answer<bool> result;
    m_IsSignedIn = m_Mood == Mood::Works;
    result.Give(m_IsSignedIn);
    return result;
}

std::string LocalGames::UserId() const { return m_IsSignedIn ? "local-" + Device::Id() : ""; }

std::string LocalGames::Nickname() const
{
    const char* user = std::getenv("USER");
    return m_IsSignedIn ? (user ? user : "Player") : "";
}

Answer<GamesService::SavedGame> LocalGames::Load(const std::string& slot)
{
    const Answer<SavedGame> result;
    const bool answers = m_IsSignedIn && m_Mood == Mood::Works;
    result.Give(answers ? SavedGame{true, Files::Read(SlotFile(slot))} : SavedGame{});
    return result;
}

Answer<bool> LocalGames::Save(const std::string& slot, std::string content, const std::string&)
{
    const Answer<bool> result;
    const bool works = m_IsSignedIn && m_Mood == Mood::Works;
    if (works)
        Files::Write(SlotFile(slot), std::move(content));
    result.Give(works);
    return result;
}

void LocalGames::UnlockAchievement(const std::string& id)
{
    if (m_IsSignedIn)
        Change<bool>(Achievements, id, [](bool& unlocked) { unlocked = true; });
}

void LocalGames::SubmitScore(const std::string& leaderboard, int64_t score)
{
    if (m_IsSignedIn)
        Change<int64_t>(Leaderboards, leaderboard, [score](int64_t& best) { best = std::max(best, score); });
}
