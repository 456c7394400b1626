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

int AccountBook::Sum(int money, int change)
{
    constexpr int Most = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp<int64_t>(int64_t{money} + change, -Most, Most));
}

AccountBook::Payment AccountBook::PaidForNewest(TransactionType purchase, size_t count) const
{
    Payment paid;
    auto cash = c.rbegin(), gold = g.rbegin();
    for (; count > 0; --count) {
        cash = std::find_if(cash, c.rend(), [&](const Transaction& row) { return row.y == purchase; });
        gold = std::find_if(gold, g.rend(), [&](const Transaction& row) { return row.y == purchase; });
        if (gold != g.rend() && (cash == c.rend() || gold->t > cash->t))
            paid.Gold = Sum(paid.Gold, -(gold++)->a);
        else if (cash != c.rend())
            paid.Cash = Sum(paid.Cash, -(cash++)->a);
    }
    return paid;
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
