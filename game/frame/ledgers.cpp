#include "game/frame/ledgers.h"

#include "engine/core/time.h"
#include "game/frame/local_time.h"

namespace Korvane {
using LocalTime::Text;

void AccountBook::Add(std::vector<Transaction>& rows, TransactionType cause, int amount, int balance)
{
    rows.push_back({Text(Time::UnixSeconds()), cause, amount, balance});
    AccountBookManager::Instance().Save();
}

int AddWithoutOverflow(int money, int change)
{
    constexpr int Max = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp<int64_t>(int64_t{money} + change, -Max, Max));
}

/// Returns how much cash and gold the newest `count` purchases of this kind have cost together.
AccountBook::Payment AccountBook::PriceOfNewest(TransactionType purchase, size_t count) const
{
    const auto& cashRows = c;
    const auto& goldRows = g;
    const auto isPurchase = [&](const Transaction& row) { return row.y == purchase; };
    const auto priceOf = [](const Transaction& row) { return -row.a; };    // a purchase has a negative amount
    const auto isNewer = [](const Transaction& row, const Transaction& other) { return row.t > other.t; };

    Payment total;
    auto cash = cashRows.rbegin();
    auto gold = goldRows.rbegin();
    // Goes back in time through both lists. Each round adds the newest purchase that isn't counted yet, whether it was paid with cash or
    // gold.
    for (size_t i = 0; i < count; ++i) {
        cash = std::find_if(cash, cashRows.rend(), isPurchase);
        gold = std::find_if(gold, goldRows.rend(), isPurchase);
        const bool hasCash = cash != cashRows.rend();
        const bool hasGold = gold != goldRows.rend();
        const bool isGoldNext = hasGold && (!hasCash || isNewer(*gold, *cash));
        if (isGoldNext) {
            total.Gold = AddWithoutOverflow(total.Gold, priceOf(*gold));
            ++gold;
        } else if (hasCash) {
            total.Cash = AddWithoutOverflow(total.Cash, priceOf(*cash));
            ++cash;
        }
    }
    return total;
}

void XPLog::CreateXPTransaction(XPTransactionType cause, PerkType perk, int xp)
{
    t.push_back({Text(Time::UnixSeconds()), cause, perk, xp});
    XPLogManager::Instance().Save();
}

void AccountBookManager::OnSetUp()
{
    m_Record.Open();
    Log::Line("Account Book Loaded from Disk.");
}

void XPLogManager::OnSetUp()
{
    m_Record.Open();
    Log::Line("XP Log Loaded from Disk.");
}
}
