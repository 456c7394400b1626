#pragma once

#include <cstdint>
#include <string>

enum class TransactionType : int32_t;

namespace Korvane {
/// What something costs, in one of the two currencies.
struct Price {
    int Amount;
    bool IsGold;

    /// "250$" or "5G"
    std::string Text() const;
    /// Takes it from the profile, which the caller saves with what he has bought. Who can't pay hears it, and is shown the way
    /// to the shop.
    bool Pay(TransactionType cause) const;
};
}
