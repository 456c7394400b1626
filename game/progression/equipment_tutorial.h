#pragma once

#include "engine/scene/component.h"

class Area;
class Button;
class Label;

namespace Korvane::View {
/// Walks the player through the equipment screen, the first time that he sees it.
class EquipmentTutorial : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_Container;
    Ref<Label> m_InfoText;
    Ref<Button> m_NextButton;
    std::function<void(size_t page)> m_PointAt;    // what a page speaks of

    void Initialize();
    void ShowOnce();
    void UpdateTexts();
    bool IsOpen() const { return m_Container->IsSelfActive(); }
    void Close() { m_Container->SetActive(false); }

private:
    void ShowPage(size_t page);

    size_t m_Page = 0;
};
}
