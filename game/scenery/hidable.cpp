#include "game/scenery/hidable.h"

#include "engine/drawing/world_label.h"
#include "game/frame/language_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"

namespace Korvane::Interaction {
std::string Hidable::InteractMessage() const { return LanguageManager::Data().game.Hide; }
void Hidable::ShowHideIndicator() const { m_Indicator->SetText(LanguageManager::Data().game.Hide); }
void Hidable::ShowExitIndicator() const { m_Indicator->SetText(LanguageManager::Data().game.Exit); }

void Hidable::OnInteract() { GameModeBase::Instance()->As<StealthModeBase>()->Hide(*this); }
}
