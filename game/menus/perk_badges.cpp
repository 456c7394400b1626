#include "game/menus/perk_badges.h"

#include "engine/core/text_format.h"
#include "engine/interface/label.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"

namespace Korvane {
void PerkBadges::Refresh()
{
    for (const auto& [perk, badge] : m_Badges) {
        const auto& progress = PlayerDataManager::SavedData().GetPerkData(perk);
        badge.Name->SetText(LanguageManager::GetPerkName(perk));
        badge.Level->SetText(FormatText("Lv{0}", progress.level));
        badge.Tier->SetText(FormatText("T{0}", progress.tier));
        badge.Tier->Object().SetActive(progress.tier >= 1);
        m_SetHighlighted(badge, perk == GlobalData::GetCurrentPerkType());
    }
}
}
