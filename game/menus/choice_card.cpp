#include "game/menus/choice_card.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/player_data_manager.h"

namespace Korvane {
void ChoiceCard::Offer(std::optional<Content> needs, std::function<void()> choose)
{
    m_Needs = needs;
    m_Button->OnClick().Add(this, [this, choose = std::move(choose)] { IsOpen() ? choose() : AudioManager::PlayErrorSound(); });
    OnEnable();
}

bool ChoiceCard::IsOpen() const { return !m_Needs || PlayerDataManager::SavedData().playableContent.IsUnlocked(*m_Needs); }

/// Each time its screen is shown: another profile may have come from the cloud.
void ChoiceCard::OnEnable()
{
    if (m_Locked)    // not yet while the card is made
        m_Locked->SetActive(!IsOpen());
}

void ChoiceCard::SetTexts(std::string name, std::string description, std::string lockedText)
{
    m_Name->SetText(std::move(name));
    m_Description->SetText(std::move(description));
    m_LockedText->SetText(std::move(lockedText));
}
}
