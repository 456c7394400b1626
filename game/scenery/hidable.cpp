#include "game/scenery/hidable.h"

#include "engine/drawing/world_label.h"
#include "game/frame/language_manager.h"

namespace Korvane::Interaction {
std::string Hidable::InteractMessage() const { return LanguageManager::Data().game.Hide; }

void Hidable::SetOccupied(bool isOccupied) const
{
    const auto& texts = LanguageManager::Data().game;
    m_Indicator->SetText(isOccupied ? texts.Exit : texts.Hide);
    m_Eyes->SetActive(isOccupied);
}
}
