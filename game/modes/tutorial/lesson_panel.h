#pragma once

#include "engine/input/key.h"
#include "engine/scene/component.h"

#include <functional>
#include <vector>

class Button;
class Label;

namespace Korvane {
/// The panel in which the tutorials show their tasks and explanations.
class LessonPanel : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_Canvas;    // contains `m_Panel`; inactive during a pause
    Ref<SceneObject> m_Panel;
    Ref<Label> m_Text, m_KeysText, m_TipText;
    Ref<Button> m_CloseButton;
    std::function<Ref<Component>(SceneObject& control)> m_AddRing;

    /// Shows a task until something else is shown or the panel is hidden. Marks the controls that the player needs for it, and names their
    /// keys. A joystick has several, one for each direction: the panel names only `shownJoystickKey`, or all of them if it is `Key::None`.
    void ShowTask(const std::string& text, const std::string& tip = "", const std::vector<Ref<SceneObject>>& controls = {},
                  Key shownJoystickKey = Key::None);
    /// Shows an explanation and waits until the player closes it. The close button is disabled for the first `ReadingSeconds`.
    Routine CoShowExplanation(std::string text);
    bool IsExplaining() const { return m_IsExplaining; }
    void Hide();
    void Close();
    /// Marks the controls of the task again, because the player may have changed the options for the controls.
    void UpdateMarkedControls() { MarkControls(m_Controls); }

    /// Whether the player can close the explanation now, also with the back key.
    bool ShouldHandleEscape() const { return m_CanClose; }

private:
    void OnStart() override;
    void MarkControls(std::vector<Ref<SceneObject>> controls);

    std::vector<Ref<SceneObject>> m_Controls;    // for the current task, including controls that the options hide
    std::vector<Ref<Component>> m_Rings;
    Key m_ShownJoystickKey = Key::None;
    bool m_IsExplaining = false, m_CanClose = false;
};
}
