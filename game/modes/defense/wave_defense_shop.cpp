#include "game/modes/defense/wave_defense_shop.h"

#include "engine/core/text_format.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/defense/wave_defense.h"
#include "game/player/interactor.h"

namespace Korvane::WaveDefenseShop {
std::string WaveDefenseShopBase::GetRefusal() const
{
    const std::string objection = GetObjection();
    const bool isPoor = WaveDefense::Instance().DefensePoints() < Cost();
    return objection.empty() && isPoor ? LanguageManager::Data().game.notEnoughDP : objection;
}

void WaveDefenseShopBase::OnInteract()
{
    if (Cost() != 0) {
        AudioManager::PlayPurchasedSound();
        WaveDefense::Instance().SpendDefensePoints(Cost());
    }
    Deliver();
}

void SharedGoodsShop::OnCreate() { ReceiveOnMaster(m_Order, &SharedGoodsShop::Sell, FromUsersOf(*this)); }

void SharedGoodsShop::OnInteract()
{
    AudioManager::PlayPurchasedSound();
    Deliver();
}

/// `price` is what the buyer has read. If another purchase has changed it since, he gets nothing and pays nothing.
void SharedGoodsShop::Sell(int price)
{
    if (price == Cost() && GetObjection().empty() && WaveDefense::Instance().Charge(Caller(), price))
        Provide();
}

std::string WaveDefenseShopBase::GetOffer(const std::string& what) const
{
    return FormatText("{0} <color=#008EFF>({1} DP)</color>", what, Cost());
}
}
