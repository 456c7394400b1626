#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

class Animator;
class Button;
class Image;
class Label;

namespace Korvane::View {
/// Raises the active perk by a tier, and tells what its tiers have brought so far.
class PerkTierPanel : public Component {
public:
    // Set by the screen.
    Ref<Button> m_TierUpButton, m_ShowTierBonusButton;    // shown when there is something to do, or to tell
    Ref<SceneObject> m_Panel;
    Ref<Animator> m_TierUpAnimator;    // "Intro"
    Ref<Image> m_PerkIcon;
    Ref<Label> m_TitleText, m_TierText, m_BonusText, m_InfoText;
    Ref<Button> m_ConfirmButton, m_CloseButton;

    void Initialize();
    /// After another perk was chosen, or the language.
    void Refresh();
    void Close();
    bool IsOpen() const;
    Event<>& OnTierUp() { return m_OnTierUp; }

private:
    void Show(const std::string& title, const std::string& tier, const std::string& bonus, const std::string& info);
    void ShowTierUpConfirm();
    void ShowTierUp();
    void ShowTierExplanation();
    Routine CoAskTierUp();
    Routine CoPlayTierUpAnimation();

    RoutineHandle m_CoPlayTierUpAnimation;
    Event<> m_OnTierUp;
};
}
