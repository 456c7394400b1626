#pragma once

#include "engine/scene/component.h"
#include "game/frame/playable_content.h"

#include <optional>

class Button;
class Image;
class Label;

namespace Korvane {
/// A button with which the player chooses a mode, a difficulty or another setting of the next match. It is locked until the player has
/// unlocked the content that it requires.
class ChoiceCard : public Component {
public:
    // Set in `content/screens`.
    Ref<Button> m_Button;
    Ref<Label> m_Name, m_Description, m_LockedText;
    Ref<SceneObject> m_Locked;    // covers the card while it is locked
    Ref<Image> m_Stripe;          // `DifficultyView` colors it; null on the cards of `GameModeView`

    /// `onChosen` is called when the player clicks the unlocked card.
    void Initialize(std::optional<Content> requiredContent, std::function<void()> onChosen);
    bool IsUnlocked() const;
    void SetTexts(std::string name, std::string description, std::string lockedText = {});

private:
    void OnEnable() override { UpdateLock(); }
    void UpdateLock();

    std::optional<Content> m_RequiredContent;
};
}
