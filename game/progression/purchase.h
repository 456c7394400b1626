#pragma once

#include <cstdint>
#include <string>

namespace Korvane {
enum class TransactionType : int32_t;

/// What happens to whoever can't pay: he hears it, and may be shown the way to the shop. Not every scene has one.
enum class IfShort : uint8_t { OfferShop, Tell };

/// What something costs or brings, in one of the two currencies.
struct Price {
    int Amount;
    bool IsGold;

    /// "250$" or "5G"
    std::string Text() const;
    /// Takes it from the profile, which the caller saves with what he has bought. Gold isn't taken right after cash: a gold
    /// button may have come to lie where the player still clicks.
    bool Pay(TransactionType cause, IfShort ifShort = IfShort::OfferShop) const;
    /// The player has paid a moment ago: his next click may be meant for the button that was there before.
    static bool WasJustPaid();
    /// As a reward. The caller saves the profile.
    void Credit(TransactionType cause) const;
};
}
