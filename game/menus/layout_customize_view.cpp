#include "game/menus/layout_customize_view.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
#include "game/menus/custom_layout_button.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void LayoutCustomizeView::OnInitialized()
{
    m_ExitButton->OnClick().Add(this, &LayoutCustomizeView::CloseView);
    m_ResetButton->OnClick().Add(this, &LayoutCustomizeView::ResetLayout);
    m_CustomLayoutButtons = m_ControlCanvas->AllInChildren<CustomLayoutButton>();
    for (const auto& button : m_CustomLayoutButtons)
        button->OnButtonPress().Add(this, &LayoutCustomizeView::HandleButtonPress);
}

void LayoutCustomizeView::OnShow()
{
    Deselect();
    m_Controls.Arrange();
    for (const auto& button : m_CustomLayoutButtons)
        button->Reinitialize();
}

void LayoutCustomizeView::OnLanguageChanged(const LanguageScheme& texts)
{
    const auto& own = texts.layoutCustomizeView;
    m_ExitButton->Caption()->SetText(own.exit);
    m_ResetButton->Caption()->SetText(own.reset);
    m_TitleText->SetText(own.title);
    m_InfoText->SetText(own.info);
}

void LayoutCustomizeView::CloseView()
{
    AudioManager::PlayCancelSound();
    ViewManager::HidePopup();
}

void LayoutCustomizeView::ResetLayout()
{
    for (const auto& button : m_CustomLayoutButtons) {
        button->Reset();
        button->Reinitialize();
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
    if (const auto old = std::exchange(m_ActiveButton, nullptr))
        old->HideScaleButtons();
}
}
