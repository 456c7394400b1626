#include "game/modes/framework/error_line.h"

namespace Korvane {
void ErrorLine::Show(const std::string& text, float seconds)
{
    auto& errorLine = Instance();
    errorLine.m_Text->SetText(text);
    errorLine.CancelCall(errorLine.m_HideCall);
    errorLine.m_HideCall = errorLine.CallLater(seconds, [&errorLine] { errorLine.m_Text->SetText(""); });
}
}
