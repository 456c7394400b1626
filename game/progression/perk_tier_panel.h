#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

class Animator;
class Button;
class Image;
class Label;

namespace Korvane::View {
/// Raises the current perk to the next tier, and shows the bonuses of the tiers.
class PerkTierPanel : public Component {
public:
    // Set in `content/screens`.
    Ref<Button> m_TierUpButton;           // visible if the perk can reach the next tier now
    Ref<Button> m_ShowTierBonusButton;    // visible if the perk has reached a tier
    Ref<SceneObject> m_Panel;
    Ref<Animator> m_TierUpAnimator;    // has the state "Intro"
    Ref<Image> m_PerkIcon;
    Ref<Label> m_TitleText, m_TierText, m_BonusText, m_InfoText;
    Ref<Button> m_ConfirmTierUpButton, m_CloseButton;

    void Initialize();
    /// Updates the buttons. Must be called when the player has chosen another perk.
    void Refresh();
    void Close();
    bool IsOpen() const;
    Event<>& OnTierUp() { return m_OnTierUp; }

private:
    void Show(const std::string& title, const std::string& tier, const std::string& bonus, const std::string& info);
    void ShowNextTier();
    void ShowTierUp();
    void ShowTierExplanation();
    Routine CoAskTierUp();
    Routine CoPlayTierUpAnimation();

    RoutineHandle m_CoPlayTierUpAnimation;
    Event<> m_OnTierUp;
};
}
