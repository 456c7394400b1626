#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

#include <map>
#include <string_view>

class Button;

namespace Korvane {
class PreviewCharacter;

/// A panel with the colors that the player's soldier can have. A click on a color applies and saves it.
class ColorPicker : public Component {
public:
    /// Raised after the player's new color was saved.
    Event<>& OnColorChosen() { return m_OnColorChosen; }

    // Set in `content/screens`.
    Ref<SceneObject> m_Container;
    Ref<Button> m_ToggleButton;    // null if another control opens the panel
    Ref<PreviewCharacter> m_PreviewCharacter;
    struct Swatch {
        Ref<Button> Button;
        Ref<SceneObject> CheckMark;
    };
    std::function<Swatch(std::string_view color)> m_AddColor;

    void Initialize();
    bool IsShown() const { return m_Container->IsSelfActive(); }
    void Hide() { m_Container->SetActive(false); }
    void Toggle();

private:
    void ApplyColor(std::string_view color);
    void ShowCheckMark(std::string_view currentColor) const;

    Event<> m_OnColorChosen;
    std::map<std::string_view, Swatch> m_Swatches;
};
}
