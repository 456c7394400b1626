#pragma once

#include "game/menus/view_base.h"

class Button;
class InputField;
class Label;

namespace Korvane::View {
/// A popup for codes. Eight are known to the game itself and pay once to a profile; all others are the web service's.
class RewardCodeView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_OutputText;
    Ref<InputField> m_CodeInputField;
    Ref<Button> m_SubmitButton, m_ExitButton;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;

    void ValidateAndSubmitCode();
    /// One at a time; the popup stays until there is an answer.
    Routine CoValidate(std::string code);
    Routine CoValidatePromotionCode(std::string code);
    Routine CoSendCode(std::string code);
    void SetWaiting(bool isWaiting);
    void ShowErrorMessage(const std::string& message);
    void ShowMessage(const std::string& message);

    RoutineHandle m_CoValidate;
};
}
