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
/// The names of achievements are the same in all languages. These aren't just the words of the code.
constexpr std::pair<Achievement, const char*> OwnNames[] = {{Achievement::LetsRock, "Let's Rock"},
                                                            {Achievement::PineAppleSuprise, "Pineapple Surprise"},
                                                            {Achievement::AintThatACuteLittle, "Ain't That a Cute Little Gun"},
                                                            {Achievement::DDay, "D-Day"}};

/// "PerkMasterRifleman" as a player reads it.
std::string NameOf(Achievement achievement)
{
    const auto* own = std::ranges::find(OwnNames, achievement, &std::pair<Achievement, const char*>::first);
    if (own != std::end(OwnNames))
        return own->second;
    const auto name = EnumName(achievement);
    std::string words;
    for (size_t i = 0; i < name.size(); ++i) {
        const auto isBig = [&](size_t at) { return at < name.size() && !std::islower(static_cast<unsigned char>(name[at])); };
        if (i > 0 && isBig(i) && (!isBig(i - 1) || (i + 1 < name.size() && !isBig(i + 1))))
            words += ' ';
        words += name[i];
    }
    return words;
}
}

void RecordsView::ShowLeaderboards()
{
    if (!GamesService::Current().ShowLeaderboards())
        s_Instance->Open(false);
}

void RecordsView::ShowAchievements()
{
    if (!GamesService::Current().ShowAchievements())
        s_Instance->Open(true);
}

void RecordsView::Open(bool showsAchievements)
{
    AudioManager::PlayClickSound();
    m_ShowsAchievements = showsAchievements;
    ViewManager::SwitchView(*this);
}

void RecordsView::OnShow()
{
    Utils::RemoveAllChildren(*m_Rows);
    m_ShowsAchievements ? ListAchievements() : ListScores();
    m_ScrollRect->SetPosition({0, 1});
}

void RecordsView::ListAchievements()
{
    const auto& texts = LanguageManager::Data().topBar;
    const auto unlocked = GamesService::Current().UnlockedAchievements();
    const auto idOf = [](Achievement achievement) { return ServiceSettings::Instance().IdOf(EnumName(achievement)); };
    std::vector<Achievement> all;
    for (int i = 0; i <= static_cast<int>(Achievement::Genocide); ++i) {
        const auto achievement = static_cast<Achievement>(i);
        if (!idOf(achievement).empty())    // else the service doesn't know it, and nobody can earn it
            all.push_back(achievement);
    }
    m_TitleText->SetText(texts.Achievements);
    m_NoteText->SetText(unlocked.empty() ? texts.NoAchievements : FormatText("{0} / {1}", unlocked.size(), all.size()));
    for (const bool isEarned : {true, false}) {
        for (const auto achievement : all) {
            if (unlocked.contains(idOf(achievement)) == isEarned)
                m_AddRow(*m_Rows, {.Name = NameOf(achievement), .Note = HowToEarn(achievement), .IsEarned = isEarned});
        }
    }
}

void RecordsView::ListScores()
{
    const auto& texts = LanguageManager::Data().topBar;
    const auto scores = GamesService::Current().Scores();
    m_TitleText->SetText(texts.Ranks);
    m_NoteText->SetText(scores.empty() ? texts.NoRanks : "");
    for (const auto mode : EnumValues<GameMode>()) {
        for (auto difficulty = Difficulty::Nightmare; difficulty >= Difficulty::Easy;
             difficulty = static_cast<Difficulty>(static_cast<int>(difficulty) - 1)) {
            const auto best = scores.find(ServiceSettings::Instance().IdOf(EnumName(mode) + EnumName(difficulty)));
            if (best != scores.end())
                m_AddRow(*m_Rows,
                         {.Name = LanguageManager::GetGameModeName(mode) + "  ·  " + LanguageManager::GetDifficultyName(difficulty),
                          .Value = GroupedNumber(best->second)});
        }
    }
}
}
