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
/// A step on the way into a match that sets one value of it: a card for each.
class ChoiceView : public ViewBase {
public:
    // Set by the screen.
    Ref<ScrollView> m_ScrollRect;
    std::function<Ref<ChoiceCard>(std::string name)> m_AddCard;
    std::function<void(Button& button, bool proposed)> m_Propose;

protected:
    void OnShow() override;

    void AddChoice(std::string name, std::optional<Content> needs, std::function<void()> choose);
    /// Return takes this one, or the first if it is locked.
    void Propose(const std::string& name);

    std::vector<Ref<ChoiceCard>> m_Cards;    // in the order of adding
};
}
