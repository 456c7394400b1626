#include "game/menus/choice_card.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
#include "game/frame/player_data_manager.h"

namespace Korvane {
void ChoiceCard::Offer(std::optional<Content> needs, std::function<void()> choose)
{
    const bool isOpen = !needs || PlayerDataManager::SavedData().playableContent.IsUnlocked(*needs);
    m_Locked->SetActive(!isOpen);
    m_Button->OnClick().Add(this, isOpen ? std::move(choose) : AudioManager::PlayErrorSound);
}

void ChoiceCard::SetTexts(std::string name, std::string description, std::string lockedText)
{
    m_Name->SetText(std::move(name));
    m_Description->SetText(std::move(description));
    m_LockedText->SetText(std::move(lockedText));
}
}
