#pragma once

#include "game/menus/view_base.h"

class Button;
class InputField;
class Label;

namespace Korvane::View {
/// A popup where the player enters reward codes. The game itself knows eight codes, each of which works once for a profile. It sends all
/// other codes to the web service.
class RewardCodeView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_OutputText;
    Ref<InputField> m_CodeInputField;
    Ref<Button> m_SubmitButton, m_ExitButton;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;

    void ValidateAndSubmitCode();
    Routine CoValidate(std::string code);
    Routine CoValidatePromotionCode(std::string code);
    Routine CoSendCode(std::string code);
    void SetWaiting(bool isWaiting);
    void ShowErrorMessage(const std::string& message);
    void FinishWithReward(const std::string& message);

    RoutineHandle m_CoValidate;    // the popup can't be closed while this routine runs
};
}
