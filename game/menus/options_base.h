#pragma once

#include "game/menus/options.h"
#include "game/menus/view_base.h"

class Button;
class Slider;

namespace Korvane::CustomUI {
class HorizontalSelector;
}

namespace Korvane::View {
/// The options that the menu and a battle share: pages with selectors, and sliders for the volumes. Changes take effect and are saved
/// without a confirmation.
class OptionsBase : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<ViewBase> m_LayoutCustomizeView;
    Ref<CustomUI::HorizontalSelector> m_TypeSelector;
    std::vector<Ref<SceneObject>> m_Pages;                         // index: `OptionType`
    std::vector<Ref<CustomUI::HorizontalSelector>> m_Selectors;    // one for each option, in the order of `PlayerOptions`
    Ref<Slider> m_MusicVolumeSlider, m_SFXVolumeSlider;
    Ref<Button> m_LayoutCustomizingButton;

protected:
    void OnInitialized() override;
    void OnShow() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

private:
    void OnFrame() override;
    void InitializeSelectors();
    void ShowChosenPage();
    void UpdateSelectors();
    /// Hides the options that don't apply to the current movement control.
    void UpdateInputControl();

    OptionType m_OptionType = OptionType::GameSettings;
};
}
