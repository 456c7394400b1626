#pragma once

#include "engine/input/key.h"
#include "engine/scene/component.h"

#include <functional>
#include <vector>

class Button;
class Label;

namespace Korvane {
/// What the player is told while he learns.
class LessonPanel : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_Canvas, m_Panel;    // the canvas hides all of it during a pause
    Ref<Label> m_Text, m_KeysText, m_TipText;
    Ref<Button> m_CloseButton;

    std::function<Ref<Component>(SceneObject& control)> m_AddRing;

    /// Something to do. It stays until something else is shown. The controls for it are ringed, and their keys named:
    /// of a stick, which has several, only this one if it is given.
    void Instruct(const std::string& text, const std::string& tip = "", const std::vector<Ref<SceneObject>>& controls = {},
                  Key stickKey = Key::None);
    /// Something to know. Ends when the player has closed it, which he can't in the first moment.
    Routine CoInform(std::string text);
    bool IsInforming() const { return m_IsInforming; }
    void Hide();
    void Close();
    /// The player may have chosen other controls meanwhile.
    void PointAnew() { PointAt(std::exchange(m_Controls, {})); }

    /// Whether the back key closes it.
    bool ShouldHandleEscape() const { return m_MayClose; }

private:
    void OnStart() override;
    void PointAt(std::vector<Ref<SceneObject>> controls);

    std::vector<Ref<SceneObject>> m_Controls;    // those in question, with the ones that he doesn't use
    std::vector<Ref<Component>> m_Rings;
    Key m_StickKey = Key::None;
    bool m_IsInforming = false, m_MayClose = false;
};
}
