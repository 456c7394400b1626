#pragma once

#include "engine/scene/component.h"

class Animator;
class Button;
class Image;
class Label;

namespace Korvane::View {
/// Presents the privilege that a perk has just reached, with a word of what it can do now. It stays on an object that is
/// always active.
class GameResultPrivilegeView : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_CanvasObject;      // holds all of it
    Ref<Animator> m_PrivilegeAnimator;    // "Play"
    Ref<Label> m_PrivilegeTitleText, m_PrivilegeSkillNameText, m_PrivilegeSkillDescriptionText;
    Ref<Image> m_PerkIcon;
    Ref<Button> m_CloseButton;

    /// For the active perk.
    void Show();
    /// And the music comes back.
    void Hide();

private:
    void OnStart() override;
    void UpdateTexts();
    Routine CoPlayAnimation();
};
}
