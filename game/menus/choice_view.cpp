#include "game/menus/choice_view.h"

#include "engine/interface/scroll_view.h"
#include "game/menus/choice_card.h"

namespace Korvane::View {
void ChoiceView::AddChoice(std::string name, std::optional<Content> requiredContent, std::function<void()> onChosen)
{
    m_Cards.push_back(m_AddCard(name + "Button"));
    m_Cards.back()->Initialize(requiredContent, std::move(onChosen));
}

/// Chooses the card that the Return key presses: the card with this name or, if that one is locked, the first card.
void ChoiceView::SetDefaultCard(const std::string& name)
{
    auto defaultCard = m_Cards.front();
    for (const auto& card : m_Cards) {
        const bool hasName = card->Object().Name() == name + "Button";
        if (hasName && card->IsUnlocked())
            defaultCard = card;
    }
    for (const auto& card : m_Cards)
        m_SetReturnKeyButton(*card->m_Button, card == defaultCard);
}

void ChoiceView::OnShow()
{
    m_ScrollRect->SetPosition({0, 1});    // the top
}
}
