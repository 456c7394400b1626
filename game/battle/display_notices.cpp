#include "game/battle/display_notices.h"

#include "engine/core/utf8.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"

namespace Korvane {
namespace {
constexpr float SecondsPerCharacter = 0.05f;
constexpr float MoveSeconds = 0.33f;    // duration of the banner's movement into view, and out of it
constexpr float HintSeconds = 3;
constexpr float BackgroundAlpha = 0.85f;    // the same as that of other panels in a battle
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
    m_ObjectiveText->Object().Parent()->SetActive(true);    // a ride in a vehicle may have hidden the panel
}

/// Shows a text on the banner, in place of the previous one.
void DisplayNotices::ShowNotifier(Color background, const std::string& text, float seconds, bool inRealTime)
{
    m_IsHint = false;
    m_NotifierAnimator->Object().SetActive(true);
    m_NotifierAnimator->Get<Image>()->SetTint(background.WithAlpha(BackgroundAlpha));
    m_NotifierText->SetText("");    // `CoShowNotifier` writes the new text letter by letter
    Stop(m_CoShowNotifier);
    m_CoShowNotifier = Start(CoShowNotifier(text, seconds, inRealTime));
}

/// Moves the active banner in, writes the text letter by letter, leaves it for `seconds`, moves the banner out and deactivates it. With
/// `inRealTime`, slow motion doesn't slow this down.
Routine DisplayNotices::CoShowNotifier(std::string text, float seconds, bool inRealTime)
{
    const auto wait = [inRealTime](float time) -> Routine {
        if (inRealTime)
            co_await RealSeconds(time);
        else
            co_await Seconds(time);
    };
    m_NotifierAnimator->SetRealTime(inRealTime);
    m_NotifierAnimator->CrossFade("Show", Animator::WithinOneFrame);
    co_await wait(MoveSeconds);
    for (size_t end = 0; end < text.size();) {
        NextCharacter(text, end);    // moves `end` behind the next character
        // The rest of the text is already there, but transparent. So the visible letters don't move while the text grows.
        m_NotifierText->SetText(text.substr(0, end) + "<color=#00000000>" + text.substr(end) + "</color>");
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        co_await wait(SecondsPerCharacter);
    }
    co_await wait(seconds);
    m_NotifierAnimator->CrossFade("Hide", Animator::WithinOneFrame);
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
    CancelCall(m_HideETATextCall);    // it would hide this text when the time of the previous one is over
    m_ETAText->SetText(text);
    m_ETAText->Object().SetActive(true);
}

void DisplayNotices::HideETAText() { m_ETAText->Object().SetActive(false); }

void DisplayNotices::ShowETAText(const std::string& text, float seconds)
{
    ShowETAText(text);
    m_HideETATextCall = CallLater(seconds, [this] { HideETAText(); });
}

/// Shows a hint on the banner, unless the banner is in use or has shown this hint before.
void DisplayNotices::ShowHint(const std::string& text)
{
    if (m_NotifierAnimator->Object().IsActive())
        return;
    const bool isNew = m_ShownHints.insert(text).second;
    if (!isNew)
        return;
    constexpr Color black = Color::Hex(0);
    ShowNotifier(black, text, HintSeconds, InGameTime);
    m_IsHint = true;    // after `ShowNotifier`, which resets it
}

bool DisplayNotices::IsShowingNotice() const { return m_NotifierAnimator->Object().IsActive() && !m_IsHint; }
}
