#include "game/modes/framework/error_line.h"

namespace Korvane {
void ErrorLine::OnCreate()
{
    s_Instance = *this;
    m_Text = Get<Label>();
}

void ErrorLine::Show(const std::string& text, float seconds)
{
    s_Instance->m_Text->SetText(text);
    s_Instance->Stop(s_Instance->m_CoHide);
    s_Instance->m_CoHide = s_Instance->Start(s_Instance->CoHide(seconds));
}

Routine ErrorLine::CoHide(float seconds)
{
    co_await Seconds(seconds);
    m_Text->SetText("");
}
}
