#include "game/modes/defense/wave_defense_shop.h"

#include "engine/core/text_format.h"
#include "game/battle/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/defense/wave_defense_mode_base.h"

namespace Korvane::WaveDefenseShop {
std::string WaveDefenseShopBase::GetRefusal() const
{
    const std::string objection = GetObjection();
    const bool isPoor = WaveDefenseModeBase::Instance().DefensePoints() < Cost();
    return objection.empty() && isPoor ? LanguageManager::Data().game.notEnoughDP : objection;
}

void WaveDefenseShopBase::OnInteract()
{
    if (Cost() != 0) {
        AudioManager::PlayPurchasedSound();
        WaveDefenseModeBase::Instance().SpendDefensePoints(Cost());
    }
    Deliver();
}

std::string WaveDefenseShopBase::GetOffer(const std::string& what) const
{
    return FormatText("{0} <color=#008EFF>({1} DP)</color>", what, Cost());
}
}
