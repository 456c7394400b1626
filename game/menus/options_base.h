#pragma once

#include "game/menus/options.h"
#include "game/menus/view_base.h"

class Button;
class Slider;

namespace Korvane::CustomUI {
class HorizontalSelector;
}

namespace Korvane::View {
/// The options as the menu and the battle share them: pages of selectors, and the volumes. Whatever is changed acts at once
/// and is kept; there is nothing to confirm.
class OptionsBase : public ViewBase {
public:
    // Set by the screen.
    Ref<ViewBase> m_LayoutCustomizeView;
    Ref<CustomUI::HorizontalSelector> m_TypeSelector;
    std::vector<Ref<SceneObject>> m_Containers;                    // the pages, as `OptionType`
    std::vector<Ref<CustomUI::HorizontalSelector>> m_Selectors;    // as `PlayerOptions`
    Ref<Slider> m_MusicVolumeSlider, m_SFXVolumeSlider;
    Ref<Button> m_LayoutCustomizingButton;

protected:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

private:
    void OnFrame() override;
    void ShowActiveContainer();
    void ShowValues();
    /// Options that the other way of moving doesn't have are hidden.
    void UpdateInputControl();

    OptionType m_OptionType = OptionType::GameSettings;
};
}
