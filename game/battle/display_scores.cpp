// Shows earned points one line after the other. The more lines wait, the shorter each one stays.

#include "engine/core/text_format.h"
#include "engine/motion/animator.h"
#include "game/battle/in_game_ui_manager.h"

namespace Korvane {
namespace {
constexpr float MaxLineSeconds = 0.5f;
constexpr float MinLineSeconds = 0.1f;
constexpr float SecondsPerStep = 0.1f;    // for every `LinesPerStep` waiting lines, a line stays this much shorter
constexpr size_t LinesPerStep = 3;
constexpr float LastLineExtraSeconds = 1.4f;

float GetLineSeconds(size_t waitingLines)
{
    const auto steps = static_cast<float>(waitingLines / LinesPerStep);
    return std::max(MinLineSeconds, MaxLineSeconds - SecondsPerStep * steps);
}
}

/// Shows the points and what they were earned for: on all machines if the master calls this, otherwise only on this one.
void InGameUIManager::ShowGotScoreText(GotScoreType type, int score)
{
    if (IsMaster())
        Send("ShowGotScoreText", To::Others, type, score);
    const bool isScoreVisible = m_ScoreText->Object().Parent()->IsSelfActive();    // tutorials hide it
    if (!isScoreVisible)
        return;
    m_QueuedScoreInfoList.push_back({type, score});
    if (!m_CoDisplayQueuedScores.IsRunning())
        m_CoDisplayQueuedScores = Start(CoDisplayQueuedScores());
}

/// Shows the lines in `m_QueuedScoreInfoList` one after the other, until none is left.
Routine InGameUIManager::CoDisplayQueuedScores()
{
    co_await NextFrame();    // the same event may add more lines in this frame
    m_GotScoreText->Object().SetActive(true);
    while (!m_QueuedScoreInfoList.empty()) {
        const auto [type, score] = m_QueuedScoreInfoList.front();
        m_QueuedScoreInfoList.pop_front();
        m_GotScoreText->SetText(FormatText("{0}: +{1}", GetScoreText(type), score));
        m_GotScoreTextAnimator->CrossFade("Show", Animator::WithinOneFrame);
        co_await Seconds(GetLineSeconds(m_QueuedScoreInfoList.size()));
        if (m_QueuedScoreInfoList.empty()) {    // the last line stays longer, unless a new one is added
            const double end = Time::Now() + LastLineExtraSeconds;
            co_await Until([this, end] { return !m_QueuedScoreInfoList.empty() || Time::Now() >= end; });
        }
    }
    m_GotScoreText->Object().SetActive(false);
}
}
