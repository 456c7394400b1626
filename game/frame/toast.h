#pragma once

#include "game/frame/singletons.h"

#include <string>

class Animator;
class Area;
class Button;
class Label;

namespace Korvane {
/// A short notice that goes by itself. A new one takes the place of the old.
class Toast : public PersistentManager<Toast> {
public:
    /// For some game seconds: it stays while the game is paused.
    static void Show(std::string text, float time = 5, bool closable = false);
    static bool IsShown() { return Instance().m_CoShow.IsRunning(); }

    // Set by the screen.
    Ref<Area> m_Panel;
    Ref<Animator> m_ToastAnimator;    // "Show" and "Hide"
    Ref<Label> m_Text;
    Ref<Button> m_CloseButton;

private:
    void OnSetUp() override;
    Routine CoShow(float time);
    void Close();

    RoutineHandle m_CoShow;
};
}
