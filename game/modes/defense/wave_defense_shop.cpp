#include "game/modes/defense/wave_defense_shop.h"

#include "engine/core/text_format.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/defense/wave_defense.h"
#include "game/player/interactor.h"

namespace Korvane::WaveDefenseShop {
std::string WaveDefenseShopBase::GetRefusalReason() const
{
    const std::string unavailableReason = GetUnavailableReason();
    if (!unavailableReason.empty())
        return unavailableReason;
    const bool canPay = WaveDefense::Instance().DefensePoints() >= Cost();
    return canPay ? "" : LanguageManager::Data().game.notEnoughDP;
}

void WaveDefenseShopBase::OnInteract()
{
    if (Cost() != 0) {    // the weapon shop costs nothing: players pay for the weapons in its panel
        AudioManager::PlayPurchasedSound();
        WaveDefense::Instance().SpendDefensePoints(Cost());    // those of the local player
    }
    Deliver();
}

void SharedGoodsShop::OnCreate() { ReceiveOnMaster(m_PurchaseCall, &SharedGoodsShop::Sell, FromUsersOf(*this)); }

void SharedGoodsShop::OnInteract()
{
    AudioManager::PlayPurchasedSound();
    Deliver();
}

/// Handles a purchase on the master. If the price isn't the one on the buyer's display any more, the buyer gets nothing and pays nothing.
void SharedGoodsShop::Sell(int priceOnDisplay)
{
    if (priceOnDisplay != Cost() || !GetUnavailableReason().empty())
        return;
    const int buyer = Caller();    // the player whose machine has sent the purchase
    const bool isPaid = WaveDefense::Instance().TryCharge(buyer, Cost());
    if (isPaid)
        Provide();
}

std::string WaveDefenseShopBase::GetOffer(const std::string& goods) const
{
    return FormatText("{0} <color=#008EFF>({1} DP)</color>", goods, Cost());
}
}
