#include "game/frame/toast.h"

#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"

namespace Korvane {
constexpr float MaxLineWidth = 500;    // units of the interface; such a line fits between the on-screen controls of a match

void Toast::OnSetUp() { m_CloseButton->OnClick().Add(this, &Toast::Close); }

/// Shows a notice, which replaces an older one. A closable notice has a button that closes it earlier.
void Toast::Show(std::string text, float seconds, bool isClosable)
{
    auto& toast = Instance();
    toast.m_Text->SetText(std::move(text));
    constexpr float Unlimited = 0;
    constexpr float AutomaticHeight = 0;
    const float textWidth = toast.m_Text->WantedSize(Unlimited).x;
    toast.m_Text->Get<Area>()->SetSize({std::min(textWidth, MaxLineWidth), AutomaticHeight});
    toast.m_CloseButton->Object().SetActive(isClosable);
    toast.m_Panel->SetBlocksTouches(isClosable);    // without a button, touches go through the toast to the controls behind it
    toast.Stop(toast.m_CoShow);
    toast.m_CoShow = toast.Start(toast.CoShow(seconds));
}

Routine Toast::CoShow(float seconds)
{
    m_Panel->Object().SetActive(true);    // first, since the animator of an inactive panel does nothing
    m_ToastAnimator->CrossFade("Show", Animator::WithinOneFrame);
    co_await Seconds(seconds);
    Close();
}

void Toast::Close()
{
    Stop(m_CoShow);
    m_Panel->SetBlocksTouches(false);
    m_ToastAnimator->CrossFade("Hide", Animator::WithinOneFrame);
}
}
