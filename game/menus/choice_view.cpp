#include "game/menus/choice_view.h"

#include "engine/interface/scroll_view.h"
#include "game/menus/choice_card.h"

namespace Korvane::View {
void ChoiceView::AddChoice(std::string name, std::optional<Content> requiredContent, std::function<void()> onChosen)
{
    m_Cards.push_back(m_AddCard(name + "Button"));
    m_Cards.back()->Initialize(requiredContent, std::move(onChosen));
}

/// Chooses the card that the Return key presses: the one with this name, or the first card if the named one is locked.
void ChoiceView::SetDefaultCard(const std::string& name)
{
    const std::string objectName = name + "Button";    // as `AddChoice` has named the card
    const auto named =
        std::ranges::find_if(m_Cards, [&](const auto& card) { return card->IsUnlocked() && card->Object().Name() == objectName; });
    const auto& defaultCard = named == m_Cards.end() ? m_Cards.front() : *named;
    for (const auto& card : m_Cards)
        m_SetDefault(*card->m_Button, card == defaultCard);
}

void ChoiceView::OnShow()
{
    m_ScrollRect->SetPosition({0, 1});    // the top
}
}
