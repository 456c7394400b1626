#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

#include <map>
#include <string_view>

class Button;

namespace Korvane {
class PreviewCharacter;

/// The colours that the player's soldier can have. Each is worn and saved at once.
class ColorPicker : public Component {
public:
    /// The player has finished; the back key doesn't count.
    Event<>& OnClosed() { return m_OnClosed; }

    // Set by the screen.
    Ref<SceneObject> m_Container;
    Ref<Button> m_ToggleButton;    // none if others open it
    Ref<PreviewCharacter> m_PreviewCharacter;
    struct Swatch {
        Ref<Button> Button;
        Ref<SceneObject> CheckMark;
    };
    std::function<Swatch(std::string_view color)> m_AddColor;

    /// Once the profile is there.
    void Initialize();
    bool IsShown() const { return m_Container->IsSelfActive(); }
    void Hide() { m_Container->SetActive(false); }
    void Toggle();

private:
    void Choose(std::string_view color);
    void Mark(std::string_view worn) const;

    Event<> m_OnClosed;
    std::map<std::string_view, Swatch> m_Swatches;
};
}
