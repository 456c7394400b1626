#include "game/menus/view_base.h"

namespace Korvane::View {
void ViewBase::Show()
{
    m_ViewObject->SetActive(true);
    OnShow();
}

void ViewBase::Hide()
{
    m_ViewObject->SetActive(false);
    OnHide();
}
}
