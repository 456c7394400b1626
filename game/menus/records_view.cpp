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

/// Returns the name that players read, which is the same in all languages: `PerkMasterRifleman` becomes "Perk Master Rifleman".
std::string NameOf(Achievement achievement)
{
    const auto* special = std::ranges::find(SpecialNames, achievement, &std::pair<Achievement, const char*>::first);
    if (special != std::end(SpecialNames))
        return special->second;
    const auto name = EnumName(achievement);
    const auto isLower = [&](size_t index) { return std::islower(static_cast<unsigned char>(name[index])) != 0; };
    // A word begins at each capital letter or digit that has a lower-case letter beside it.
    std::string words;
    for (size_t i = 0; i < name.size(); ++i) {
        const bool followsLower = i > 0 && isLower(i - 1);
        const bool precedesLower = i + 1 < name.size() && isLower(i + 1);
        if (i > 0 && !isLower(i) && (followsLower || precedesLower))
            words += ' ';
        words += name[i];
    }
    return words;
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

void RecordsView::ListAchievements()
{
    const auto& texts = LanguageManager::Data().topBar;
    const auto unlocked = GamesService::Current().UnlockedAchievements();
    const auto idOf = [](Achievement achievement) { return ServiceSettings::Instance().IdOf(EnumName(achievement)); };
    std::vector<Achievement> all;
    constexpr auto LastAchievement = Achievement::Genocide;    // the last one in the enumeration
    for (int i = 0; i <= static_cast<int>(LastAchievement); ++i) {
        const auto achievement = static_cast<Achievement>(i);
        if (!idOf(achievement).empty())    // without an ID, the games service doesn't have the achievement
            all.push_back(achievement);
    }
    m_TitleText->SetText(texts.Achievements);
    m_NoteText->SetText(unlocked.empty() ? texts.NoAchievements : FormatText("{0} / {1}", unlocked.size(), all.size()));
    for (const bool isEarned : {true, false}) {    // lists the earned achievements first
        for (const auto achievement : all) {
            if (unlocked.contains(idOf(achievement)) == isEarned)
                m_AddRow(*m_Rows, {.Name = NameOf(achievement), .Note = HowToEarn(achievement), .IsEarned = isEarned});
        }
    }
}

/// Lists the player's best scores. Each combination of a mode and a difficulty has a leaderboard of its own.
void RecordsView::ListScores()
{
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
