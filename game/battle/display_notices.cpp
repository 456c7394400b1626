#include "game/battle/display_notices.h"

#include "engine/core/utf8.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"

namespace Korvane {
namespace {
constexpr float TypeSeconds = 0.05f;    // a character
constexpr float MoveSeconds = 0.33f;    // of the banner, in and out
constexpr float BlendSeconds = 0.01f;
constexpr float HintSeconds = 3;
constexpr float GroundAlpha = 0.85f;    // like that of all panels over the fight
}

void DisplayNotices::OnSetUp() { Receive("SetObjectiveTextLocal", &DisplayNotices::SetObjectiveTextLocal, From::Master); }

void DisplayNotices::SetObjectiveText(ObjectiveTextType type, int count)
{
    if (IsMaster())
        Send("SetObjectiveTextLocal", To::Others, type, count);
    SetObjectiveTextLocal(type, count);
}

void DisplayNotices::SetObjectiveTextLocal(ObjectiveTextType type, int count)
{
    m_ObjectiveText->SetText(GetObjectiveText(type, count));
    m_ObjectiveText->Object().Parent()->SetActive(true);    // whoever was flown there saw none
}

void DisplayNotices::ShowNotifier(Color background, const std::string& text, float seconds, bool noTimeScale)
{
    m_IsHint = false;
    m_NotifierAnimator->Object().SetActive(true);
    m_NotifierAnimator->Get<Image>()->SetTint(background.WithAlpha(GroundAlpha));
    m_NotifierText->SetText("");
    Stop(m_CoShowNotifier);
    m_CoShowNotifier = Start(CoShowNotifier(text, seconds, noTimeScale));
}

Routine DisplayNotices::CoShowNotifier(std::string text, float seconds, bool noTimeScale)
{
    const auto wait = [noTimeScale](float time) -> Routine {
        if (noTimeScale)
            co_await RealSeconds(time);
        else
            co_await Seconds(time);
    };
    m_NotifierAnimator->SetRealTime(noTimeScale);
    m_NotifierAnimator->CrossFade("Show", BlendSeconds);
    co_await wait(MoveSeconds);
    for (size_t end = 0; end < text.size();) {
        NextCharacter(text, end);
        // What isn't written yet keeps its place, so that no letter moves.
        m_NotifierText->SetText(text.substr(0, end) + "<color=#00000000>" + text.substr(end) + "</color>");
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        co_await wait(TypeSeconds);
    }
    co_await wait(seconds);
    m_NotifierAnimator->CrossFade("Hide", BlendSeconds);
    co_await wait(MoveSeconds);
    m_NotifierAnimator->Object().SetActive(false);
}

void DisplayNotices::HideNotifier()
{
    Stop(m_CoShowNotifier);
    m_NotifierAnimator->Object().SetActive(false);
}

void DisplayNotices::ShowETAText(const std::string& text)
{
    CancelCall(m_HidingETAText);    // of the line before
    m_ETAText->SetText(text);
    m_ETAText->Object().SetActive(true);
}

void DisplayNotices::HideETAText() { m_ETAText->Object().SetActive(false); }

void DisplayNotices::ShowETAText(const std::string& text, float seconds)
{
    ShowETAText(text);
    m_HidingETAText = CallLater(seconds, [this] { HideETAText(); });
}

void DisplayNotices::ShowHint(const std::string& text)
{
    if (m_NotifierAnimator->Object().IsActive() || !m_ToldHints.insert(text).second)
        return;
    ShowNotifier(Color::Hex(0), text, HintSeconds, false);
    m_IsHint = true;
}

bool DisplayNotices::TellsNews() const { return m_NotifierAnimator->Object().IsActive() && !m_IsHint; }
}
