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

int AccountBook::AddLimited(int money, int change)
{
    constexpr int Max = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp<int64_t>(int64_t{money} + change, -Max, Max));
}

/// Returns how much cash and gold the newest `count` purchases of this kind have cost together. `c` holds the rows for cash, `g` those for
/// gold. In a row, `y` is the cause, `t` the time and `a` the amount.
AccountBook::Payment AccountBook::PriceOfNewest(TransactionType purchase, size_t count) const
{
    const auto isPurchase = [&](const Transaction& row) { return row.y == purchase; };
    Payment price;
    auto cash = c.rbegin();
    auto gold = g.rbegin();
    for (size_t i = 0; i < count; ++i) {
        cash = std::find_if(cash, c.rend(), isPurchase);
        gold = std::find_if(gold, g.rend(), isPurchase);
        // Each purchase was paid either in cash or in gold, so the newer of the two rows is the next purchase.
        const bool isGoldNewer = gold != g.rend() && (cash == c.rend() || gold->t > cash->t);
        if (isGoldNewer) {
            price.Gold = AddLimited(price.Gold, -gold->a);    // the amount of a purchase is negative
            ++gold;
        } else if (cash != c.rend()) {
            price.Cash = AddLimited(price.Cash, -cash->a);
            ++cash;
        }
    }
    return price;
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
