#include "game/menus/records_view.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "engine/platform/games_service.h"
#include "game/battle/match_achievements.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/frame/service_settings.h"
#include "game/frame/utils.h"
#include "game/kinds/modes.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
namespace {
/// Achievements whose names `NameOf` can't derive from their names in the code.
constexpr std::pair<Achievement, const char*> SpecialNames[] = {{Achievement::LetsRock, "Let's Rock"},
                                                                {Achievement::PineAppleSuprise, "Pineapple Surprise"},
                                                                {Achievement::AintThatACuteLittle, "Ain't That a Cute Little Gun"},
                                                                {Achievement::DDay, "D-Day"}};

/// Whether a name like `PerkMasterRifleman` gets a space before this character: a capital letter or digit with a lower-case letter before
/// or after it. The first character gets none.
bool NeedsSpaceBefore(std::string_view name, size_t index)
{
    const auto isLower = [&](size_t position) { return std::islower(static_cast<unsigned char>(name[position])) != 0; };
    if (index == 0 || isLower(index))
        return false;
    const bool followsLower = isLower(index - 1);
    const bool precedesLower = index + 1 < name.size() && isLower(index + 1);
    return followsLower || precedesLower;
}

/// Returns the name that players read, which is the same in all languages: `PerkMasterRifleman` becomes "Perk Master Rifleman".
std::string NameOf(Achievement achievement)
{
    const auto* special = std::ranges::find(SpecialNames, achievement, &std::pair<Achievement, const char*>::first);
    if (special != std::end(SpecialNames))
        return special->second;
    const auto name = EnumName(achievement);
    std::string words;
    for (size_t i = 0; i < name.size(); ++i) {
        if (NeedsSpaceBefore(name, i))
            words += ' ';
        words += name[i];
    }
    return words;
}

std::string IdOf(Achievement achievement) { return ServiceSettings::Instance().IdOf(EnumName(achievement)); }

/// Returns the achievements that the games service has: those with an ID.
std::vector<Achievement> AvailableAchievements()
{
    auto achievements = EnumValues<Achievement>();
    std::erase_if(achievements, [](Achievement achievement) { return IdOf(achievement).empty(); });
    return achievements;
}
}

void RecordsView::ShowLeaderboards()
{
    if (!GamesService::Current().ShowLeaderboards())
        s_Instance->Open(Page::Scores);
}

void RecordsView::ShowAchievements()
{
    if (!GamesService::Current().ShowAchievements())
        s_Instance->Open(Page::Achievements);
}

void RecordsView::Open(Page page)
{
    AudioManager::PlayClickSound();
    m_Page = page;
    ViewManager::SwitchView(*this);
}

void RecordsView::OnShow()
{
    Utils::RemoveAllChildren(*m_Rows);
    if (m_Page == Page::Achievements)
        ListAchievements();
    else
        ListScores();
    m_ScrollRect->SetPosition({0, 1});    // the top
}

/// Lists all achievements, the earned ones first.
void RecordsView::ListAchievements()
{
    const auto& texts = LanguageManager::Data().topBar;
    const auto unlocked = GamesService::Current().UnlockedAchievements();
    const auto isEarned = [&](Achievement achievement) { return unlocked.contains(IdOf(achievement)); };
    auto achievements = AvailableAchievements();
    std::ranges::stable_partition(achievements, isEarned);
    m_TitleText->SetText(texts.Achievements);
    m_NoteText->SetText(unlocked.empty() ? texts.NoAchievements : FormatText("{0} / {1}", unlocked.size(), achievements.size()));
    for (const auto achievement : achievements)
        m_AddRow(*m_Rows, {.Name = NameOf(achievement), .Note = HowToEarn(achievement), .IsEarned = isEarned(achievement)});
}

/// Lists the player's best scores. Each combination of a mode and a difficulty has a leaderboard of its own.
void RecordsView::ListScores()
{
    // The difficulties above `Nightmare` have no leaderboards.
    constexpr Difficulty RankedDifficulties[] = {Difficulty::Nightmare, Difficulty::Extreme, Difficulty::Hard, Difficulty::Normal,
                                                 Difficulty::Easy};
    const auto& texts = LanguageManager::Data().topBar;
    const auto scores = GamesService::Current().Scores();
    m_TitleText->SetText(texts.Ranks);
    m_NoteText->SetText(scores.empty() ? texts.NoRanks : "");
    for (const auto mode : EnumValues<GameMode>()) {
        for (const auto difficulty : RankedDifficulties) {
            const auto leaderboardName = EnumName(mode) + EnumName(difficulty);    // such as "BodycountEasy"
            const auto leaderboard = ServiceSettings::Instance().IdOf(leaderboardName);
            const auto best = scores.find(leaderboard);
            if (best != scores.end())
                m_AddRow(*m_Rows,
                         {.Name = LanguageManager::GetGameModeName(mode) + "  ·  " + LanguageManager::GetDifficultyName(difficulty),
                          .Value = GroupedNumber(best->second)});
        }
    }
}
}
