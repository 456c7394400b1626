#pragma once

#include "game/frame/playable_content.h"
#include "game/menus/view_base.h"

#include <optional>

class Button;
class ScrollView;

namespace Korvane {
class ChoiceCard;
}

namespace Korvane::View {
/// Base of the screens on which the player chooses one setting of the next match. Each value of the setting has a card.
class ChoiceView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<ScrollView> m_ScrollRect;
    std::function<Ref<ChoiceCard>(std::string name)> m_AddCard;
    std::function<void(Button& button, bool isDefault)> m_SetReturnKeyButton;    // sets whether the Return key presses this button

protected:
    void OnShow() override;

    void AddChoice(std::string name, std::optional<Content> requiredContent, std::function<void()> onChosen);
    /// Chooses the card that the Return key presses: the one with this name, or the first card if the named one is locked.
    void SetDefaultCard(const std::string& name);

    std::vector<Ref<ChoiceCard>> m_Cards;    // in the order of adding
};
}
