#include "game/menus/choice_view.h"

#include "engine/interface/scroll_view.h"
#include "game/menus/choice_card.h"

namespace Korvane::View {
void ChoiceView::AddChoice(std::string name, std::optional<Content> needs, std::function<void()> choose)
{
    m_Cards.push_back(m_AddCard(name + "Button"));
    m_Cards.back()->Offer(needs, std::move(choose));
}

void ChoiceView::Propose(const std::string& name)
{
    const auto usual =
        std::ranges::find_if(m_Cards, [&](const auto& card) { return card->IsOpen() && card->Object().Name() == name + "Button"; });
    for (const auto& card : m_Cards)
        m_Propose(*card->m_Button, card == (usual == m_Cards.end() ? m_Cards.front() : *usual));
}

void ChoiceView::OnShow() { m_ScrollRect->SetPosition({0, 1}); }
}
