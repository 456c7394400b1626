#pragma once

#include "engine/scene/component.h"

class Animator;
class Button;
class Image;
class Label;

namespace Korvane::View {
/// The popup of the result screen that presents the privilege which the active perk has just reached. This component is on an object
/// that is always active.
class GameResultPrivilegeView : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_CanvasObject;      // contains all controls of the popup
    Ref<Animator> m_PrivilegeAnimator;    // plays "Play"
    Ref<Label> m_PrivilegeTitleText, m_PrivilegeSkillNameText, m_PrivilegeSkillDescriptionText;
    Ref<Image> m_PerkIcon;
    Ref<Button> m_CloseButton;

    void Show();
    /// Closes the popup and starts the music again.
    void Hide();

private:
    void OnStart() override;
    void UpdateTexts();
    Routine CoPlayAnimation();
};
}
