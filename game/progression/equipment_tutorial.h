#pragma once

#include "engine/scene/component.h"

class Area;
class Button;
class Label;

namespace Korvane::View {
/// Explains the equipment screen page by page when the player opens it for the first time.
class EquipmentTutorial : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_Container;
    Ref<Label> m_InfoText;
    Ref<Button> m_NextButton;
    std::function<void(size_t page)> m_PointAt;    // points at the part of the screen that the page explains

    void Initialize();
    /// Shows the tutorial if this profile hasn't seen it yet.
    void ShowOnce();
    void UpdateTexts();
    bool IsOpen() const { return m_Container->IsSelfActive(); }
    void Close() { m_Container->SetActive(false); }

private:
    void ShowPage(size_t page);

    size_t m_Page = 0;
};
}
