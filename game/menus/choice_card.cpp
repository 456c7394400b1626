#include "game/menus/choice_card.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/player_data_manager.h"

namespace Korvane {
/// `onChosen` is called when the player clicks the card while it isn't locked. A card with `requiredContent` is locked until the player has
/// unlocked this content.
void ChoiceCard::Initialize(std::optional<Content> requiredContent, std::function<void()> onChosen)
{
    m_RequiredContent = requiredContent;
    m_Button->OnClick().Add(this, [this, onChosen = std::move(onChosen)] {
        if (IsUnlocked())
            onChosen();
        else
            AudioManager::PlayErrorSound();
    });
    UpdateLock();
}

bool ChoiceCard::IsUnlocked() const
{
    return !m_RequiredContent || PlayerDataManager::SavedData().playableContent.IsUnlocked(*m_RequiredContent);
}

/// Called each time the card is shown, since the profile may have changed.
void ChoiceCard::UpdateLock()
{
    if (m_Locked)    // null while the card is being created
        m_Locked->SetActive(!IsUnlocked());
}

void ChoiceCard::SetTexts(std::string name, std::string description, std::string lockedText)
{
    m_Name->SetText(std::move(name));
    m_Description->SetText(std::move(description));
    m_LockedText->SetText(std::move(lockedText));
}
}
