#include "game/menus/layout_customize_view.h"

#include "engine/interface/button.h"
#include "game/frame/audio_manager.h"
#include "game/menus/custom_layout_button.h"

namespace Korvane::View {
void LayoutCustomizeView::OnInitialized()
{
    m_ResetButton->OnClick().Add(this, &LayoutCustomizeView::ResetLayout);
    m_CustomLayoutButtons = m_ControlCanvas->AllInChildren<CustomLayoutButton>();
    for (const auto& button : m_CustomLayoutButtons)
        button->OnButtonPress().Add(this, &LayoutCustomizeView::HandleButtonPress);
}

void LayoutCustomizeView::OnShow()
{
    Deselect();
    m_Controls.ApplyOptions();    // shows only the controls that the options select
    for (const auto& button : m_CustomLayoutButtons)
        button->Reinitialize();
}

void LayoutCustomizeView::ResetLayout()
{
    for (const auto& button : m_CustomLayoutButtons) {
        button->Reset();           // deletes the stored position and scale
        button->Reinitialize();    // restores the default ones
    }
    Deselect();
    AudioManager::PlayClickSound();
}

void LayoutCustomizeView::HandleButtonPress(CustomLayoutButton& button)
{
    Deselect();
    m_ActiveButton = button;
    button.ShowScaleButtons();
}

void LayoutCustomizeView::Deselect()
{
    if (m_ActiveButton)
        m_ActiveButton->HideScaleButtons();
    m_ActiveButton = nullptr;
}
}
