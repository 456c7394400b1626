#pragma once

#include "engine/scene/component.h"
#include "game/frame/playable_content.h"

#include <optional>

class Button;
class Image;
class Label;

namespace Korvane {
/// Something to choose on the way into a match. What the player hasn't earned yet is locked.
class ChoiceCard : public Component {
public:
    // Set by the screen.
    Ref<Button> m_Button;
    Ref<Label> m_Name, m_Description, m_LockedText;
    Ref<SceneObject> m_Locked;    // lies over the card
    Ref<Image> m_Stripe;          // along the side of those in a list

    void Offer(std::optional<Content> needs, std::function<void()> choose);
    bool IsOpen() const;
    void SetTexts(std::string name, std::string description, std::string lockedText = {});

private:
    void OnEnable() override;

    std::optional<Content> m_Needs;
};
}
