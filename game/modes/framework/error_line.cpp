#include "game/modes/framework/error_line.h"

namespace Korvane {
void ErrorLine::Show(const std::string& text, float seconds)
{
    auto& line = Instance();
    line.m_Text->SetText(text);
    line.CancelCall(line.m_Hiding);
    line.m_Hiding = line.CallLater(seconds, [&line] { line.m_Text->SetText(""); });
}
}
