#pragma once

#include "game/frame/singletons.h"

#include <string>

class Animator;
class Area;
class Button;
class Label;

namespace Korvane {
/// A short notice that disappears by itself. A new notice replaces an older one.
class Toast : public PersistentManager<Toast> {
public:
    /// Shows a notice for this number of seconds, not counting those in which the game is paused. A closable notice has a button that
    /// closes it.
    static void Show(std::string text, float seconds = 5, bool isClosable = false);
    static bool IsShown() { return Instance().m_CoShow.IsRunning(); }

    // Set in `content/screens`.
    Ref<Area> m_Panel;
    Ref<Animator> m_ToastAnimator;    // with the states "Show" and "Hide"
    Ref<Label> m_Text;
    Ref<Button> m_CloseButton;

private:
    void OnSetUp() override;
    Routine CoShow(float seconds);
    void Close();

    RoutineHandle m_CoShow;
};
}
