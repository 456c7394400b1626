#pragma once

#include "engine/scene/component.h"

class Button;
class Label;

namespace Korvane {
/// What the player is told while he learns.
class LessonPanel : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_Canvas, m_Panel;    // the canvas hides all of it during a pause
    Ref<Label> m_Text, m_TipText;
    Ref<Button> m_CloseButton;

    /// Something to do. It stays until something else is shown.
    void Instruct(const std::string& text, const std::string& tip = "");
    /// Something to know. Ends when the player has closed it, which he can't in the first moment.
    Routine CoInform(std::string text);
    void Hide() { m_Panel->SetActive(false); }

    /// Whether the back key closes it.
    bool ShouldHandleEscape() const { return m_MayClose; }

private:
    void OnStart() override;
    void Close();

    bool m_MayClose = false;
};
}
