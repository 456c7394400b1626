#include "game/progression/purchase.h"

#include "engine/core/time.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/progression/shop_view.h"

namespace Korvane {
namespace {
// After a purchase, other buttons may appear in the same place. Clicks within this time may still be meant for the old ones.
constexpr double ReactionSeconds = 0.5;
double g_LastPaidAt = -ReactionSeconds;    // on the clock of `Time::RealNow`
bool g_WasLastPaidWithCash = false;

/// Asks whether to open the shop, because the player hasn't enough money.
void OfferShop(bool needsGold)
{
    const auto& texts = LanguageManager::Data().common;
    Dialog::Confirm({.message = needsGold ? texts.dialogInsufficientGold : texts.dialogInsufficientCash,
                     .okText = texts.dialogRedirectShopOk,
                     .closeText = texts.dialogRedirectShopClose,
                     .OnClose = [](bool isConfirmed) {
                         if (isConfirmed)
                             View::ShopView::Open();
                     }});
}
}

Price Price::FromCash(int cash, bool inGold)
{
    constexpr int MinGold = 1;
    return {inGold ? GameSettings::GetCashToGold(cash, MinGold) : cash, inGold};
}

std::string Price::Text() const { return GroupedNumber(Amount) + (IsGold ? "G" : "$"); }

/// Takes the amount from the profile, gives the player what he has bought, and saves the profile. Returns whether the player has paid. If
/// the money isn't enough, does what `ifTooExpensive` says.
bool Price::TryPay(TransactionType cause, const std::function<void(PlayerData&)>& give, InsufficientFunds ifTooExpensive) const
{
    // A player who clicks quickly to buy several things with cash must not pay with gold by accident: after a purchase, a gold button may
    // stand where the cash button was.
    const bool hasJustPaidWithCash = WasJustPaid() && g_WasLastPaidWithCash;
    if (IsGold && hasJustPaidWithCash)
        return false;
    auto& profile = PlayerDataManager::SavedData();
    const int available = IsGold ? profile.gold : profile.cash;
    if (available >= Amount) {
        AudioManager::PlayPurchasedSound();
        g_LastPaidAt = Time::RealNow();
        g_WasLastPaidWithCash = !IsGold;
        const bool isPaid = IsGold ? profile.SpendGold(cause, Amount) : profile.SpendCash(cause, Amount);
        if (isPaid) {
            give(profile);
            PlayerDataManager::Instance().Save();
        }
        return isPaid;
    }
    AudioManager::PlayErrorSound();
    if (ifTooExpensive == InsufficientFunds::OfferShop)
        OfferShop(IsGold);
    else
        Dialog::Alert(IsGold ? LanguageManager::Data().common.NotEnoughGold : LanguageManager::Data().common.NotEnoughCash);
    return false;
}

bool Price::WasJustPaid() { return Time::RealNow() < g_LastPaidAt + ReactionSeconds; }

void Price::Credit(TransactionType cause) const
{
    auto& profile = PlayerDataManager::SavedData();
    if (IsGold)
        profile.AddGold(cause, Amount);
    else
        profile.AddCash(cause, Amount);
}
}
