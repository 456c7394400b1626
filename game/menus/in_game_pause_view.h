#pragma once

#include "game/menus/view_base.h"

class Button;
class Slider;

namespace Korvane::View {
/// What the player sees while his match rests.
class InGamePauseView : public ViewBase {
public:
    static Ref<InGamePauseView> Instance() { return s_Instance; }

    // Set by the screen.
    Ref<Button> m_ResumeButton, m_ExitButton;
    Ref<Slider> m_MusicSlider, m_SFXSlider;

private:
    void OnInitialized() override;
    void OnLanguageChanged(const LanguageScheme&) override {}
    void OnShow() override;
    void OnEscaped() override;

    inline static Ref<InGamePauseView> s_Instance;
};
}
