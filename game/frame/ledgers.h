#pragma once

#include "game/frame/singletons.h"
#include "game/frame/stored_record.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
// clang-format off
/// Why the player's money has changed. The account book stores the number.
enum class TransactionType : int32_t {
    Unknown = 0, Rollback = 1, DataRecovery = 2, Migration = 5,
    GameClearReward = 50, LevelupReward, ExtraLevelupRewardByAd, DailyMission, TierUpReward, RewardCodePromotion, RewardCode,
    SocialMediaShareReward, WatchAdvertisement,
    RefundAbility = 60, GameEventReward, GameEventQuestReward,
    PurchaseAbility = 100, PurchaseCharacterUpgrade, PurchaseEquipment, PurchaseWeaponUpgrade, PurchaseDiscountedWeapon, PurchaseSkill,
};
// clang-format on

/// One change of the player's cash or gold.
struct Transaction {
    std::string t;                                   // local date and time, in a format that sorts by time
    TransactionType y = TransactionType::Unknown;    // the cause
    int a = 0;                                       // the change; if the balance was set directly, the new balance
    int b = 0;                                       // the balance after the change
    static constexpr auto Fields =
        FieldTable(Field{"t", &Transaction::t}, Field{"y", &Transaction::y}, Field{"a", &Transaction::a}, Field{"b", &Transaction::b});
};

/// Returns `money + change`, or the nearest possible value if the sum would overflow.
int AddWithoutOverflow(int money, int change);

/// All changes of the player's money, except daily rewards. Rows are never removed.
struct AccountBook {
    std::vector<Transaction> c;    // changes of the cash, oldest first
    std::vector<Transaction> g;    // changes of the gold, oldest first
    static constexpr auto Fields = FieldTable(Field{"c", &AccountBook::c}, Field{"g", &AccountBook::g});

    void CreateCashTransaction(TransactionType cause, int amount, int balance) { Add(c, cause, amount, balance); }
    void CreateGoldTransaction(TransactionType cause, int amount, int balance) { Add(g, cause, amount, balance); }

    struct Payment {
        int Cash = 0, Gold = 0;
    };
    /// Returns the total price of the newest `count` purchases of one kind.
    Payment PriceOfNewest(TransactionType purchase, size_t count) const;

private:
    static void Add(std::vector<Transaction>& rows, TransactionType cause, int amount, int balance);
};

enum class XPTransactionType : int32_t {
    Unknown = 0,
    Rollback = 1,
    DataRecovery = 2,
    Migration = 5,
    GameClearReward = 50,
    LevelUpReset = 60,
    TierUpReset = 61,
};

/// One change of a perk's experience.
struct XPTransaction {
    std::string t;    // local date and time
    XPTransactionType y = XPTransactionType::Unknown;
    PerkType p = PerkType::Gunslinger;
    int x = 0;    // gained EXP; for `LevelUpReset` and `TierUpReset`, the EXP that the perk has lost, without a minus sign
    static constexpr auto Fields = FieldTable(Field{"t", &XPTransaction::t}, Field{"y", &XPTransaction::y}, Field{"p", &XPTransaction::p},
                                              Field{"x", &XPTransaction::x});
};

/// All changes of the experience of all perks.
struct XPLog {
    std::vector<XPTransaction> t;    // oldest first
    static constexpr auto Fields = FieldTable(Field{"t", &XPLog::t});

    void CreateXPTransaction(XPTransactionType cause, PerkType perk, int xp);
};

class AccountBookManager : public PersistentManager<AccountBookManager> {
public:
    static Korvane::AccountBook& AccountBook() { return Instance().m_Record.Value(); }
    void Save() const { m_Record.Save(); }

private:
    void OnSetUp() override;
    StoredRecord<Korvane::AccountBook> m_Record{"ab", [] { return Korvane::AccountBook(); }};
};

class XPLogManager : public PersistentManager<XPLogManager> {
public:
    static Korvane::XPLog& XPLog() { return Instance().m_Record.Value(); }
    void Save() const { m_Record.Save(); }

private:
    void OnSetUp() override;
    StoredRecord<Korvane::XPLog> m_Record{"xlog", [] { return Korvane::XPLog(); }};
};
}
