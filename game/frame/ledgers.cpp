#include "game/frame/ledgers.h"

#include "engine/core/time.h"
#include "game/frame/local_time.h"

using Korvane::LocalTime::Text;

void AccountBook::Add(std::vector<Transaction>& rows, TransactionType cause, int amount, int balance)
{
    rows.push_back({Text(Time::UnixSeconds()), cause, amount, balance});
    AccountBookManager::Instance().Save();
}

void XPLog::CreateXPTransaction(XPTransactionType cause, Korvane::PerkType perk, int xp)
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
