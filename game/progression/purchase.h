#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace Korvane {
class PlayerData;
enum class TransactionType : int32_t;

/// What `Price::TryPay` does if the player hasn't enough money. `OfferShop` asks whether to open the shop, which only works in the menus;
/// `ShowMessage` only says that the money isn't enough.
enum class InsufficientFunds : uint8_t { OfferShop, ShowMessage };

enum class Currency : uint8_t { Cash, Gold };

/// An amount of cash or gold: the price of something, or a reward.
struct Price {
    int Amount;
    bool IsGold;    // false: cash

    /// Returns the price for `cash`. With `inGold`, the cash is converted to gold, and the price is at least 1.
    static Price FromCash(int cash, bool inGold);
    /// Returns the amount with its currency, such as "250$" or "5G".
    std::string Text() const;
    /// Takes the amount from the profile, calls `give`, which adds what the player has bought, and saves the profile. Returns false, and
    /// changes nothing, if the player hasn't enough money. Also refuses gold if the player has paid with cash only a moment ago: the click
    /// was probably meant for the cash button, which has just been replaced by a gold button.
    bool TryPay(TransactionType cause, const std::function<void(PlayerData& profile)>& give,
                InsufficientFunds ifTooExpensive = InsufficientFunds::OfferShop) const;
    /// Whether the player has paid only a moment ago. The next click may be meant for a button that has disappeared since.
    static bool WasJustPaid();
    /// Adds the amount to the profile, as a reward. The caller saves the profile.
    void Credit(TransactionType cause) const;
};
}
