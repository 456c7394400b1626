// Points as they come: one line after the other, faster when many wait.

#include "engine/core/text_format.h"
#include "engine/motion/animator.h"
#include "game/battle/in_game_ui_manager.h"

namespace Korvane {
namespace {
constexpr float SlowestPace = 0.5f, FastestPace = 0.1f, PaceStep = 0.1f;    // seconds a line
constexpr size_t LinesPerStep = 3;                                          // that wait
constexpr float LingerSeconds = 1.4f;                                       // of the last line
}

void InGameUIManager::ShowGotScoreText(GotScoreType type, int score)
{
    if (IsMaster())
        Send("ShowGotScoreText", To::Others, type, score);
    if (!m_ScoreText->Object().Parent()->IsSelfActive())
        return;    // a lesson, where nothing counts
    m_QueuedScoreInfoList.push_back({type, score});
    if (!m_CoDisplayQueuedScores.IsRunning())
        m_CoDisplayQueuedScores = Start(CoDisplayQueuedScores());
}

Routine InGameUIManager::CoDisplayQueuedScores()
{
    co_await NextFrame();    // what one event earns comes together, and sets the pace
    m_GotScoreText->Object().SetActive(true);
    while (!m_QueuedScoreInfoList.empty()) {
        const auto [type, score] = m_QueuedScoreInfoList.front();
        m_QueuedScoreInfoList.pop_front();
        m_GotScoreText->SetText(FormatText("{0}: +{1}", GetScoreText(type), score));
        m_GotScoreTextAnimator->CrossFade("Show", FadeSeconds);
        const auto steps = static_cast<float>(m_QueuedScoreInfoList.size() / LinesPerStep);
        co_await Seconds(std::max(FastestPace, SlowestPace - PaceStep * steps));
        if (m_QueuedScoreInfoList.empty())
            co_await Until([this, end = Time::Now() + LingerSeconds] { return !m_QueuedScoreInfoList.empty() || Time::Now() >= end; });
    }
    m_GotScoreText->Object().SetActive(false);
}
}
