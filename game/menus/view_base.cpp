#include "game/menus/view_base.h"

#include "engine/interface/key_navigation.h"
#include "game/frame/audio_manager.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void ViewBase::Initialize()
{
    if (m_Initialized)
        return;
    m_Initialized = true;
    OnInitialized();
}

void ViewBase::Show()
{
    m_ViewObject->SetActive(true);
    // Otherwise the arrow keys would go on from the control that was selected at the last visit.
    m_ViewObject->GetOrAdd<KeyNavigation>()->ClearSelection();
    OnShow();
}

void ViewBase::Hide()
{
    m_ViewObject->SetActive(false);
    OnHide();
}

void ViewBase::OnEscaped()
{
    AudioManager::PlayCancelSound();
    ViewManager::Back();
}
}
