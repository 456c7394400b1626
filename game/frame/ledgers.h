#pragma once

#include "game/frame/singletons.h"
#include "game/frame/stored_record.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
// clang-format off
/// Why money came or went. Stored as a number.
enum class TransactionType : int32_t {
    Unknown = 0, Rollback = 1, DataRecovery = 2, Migration = 5,
    GameClearReward = 50, LevelupReward, ExtraLevelupRewardByAd, DailyMission, TierUpReward, RewardCodePromotion, RewardCode,
    SocialMediaShareReward, WatchAdvertisement,
    RefundAbility = 60, GameEventReward, GameEventQuestReward,
    PurchaseAbility = 100, PurchaseCharacterUpgrade, PurchaseEquipment, PurchaseWeaponUpgrade, PurchaseDiscountedWeapon, PurchaseSkill,
};
// clang-format on

struct Transaction {
    std::string t;    // local date and time; later ones are greater texts
    TransactionType y = TransactionType::Unknown;
    int a = 0;    // the change; of a forced balance, the balance
    int b = 0;    // the balance after it
    static constexpr auto Fields =
        FieldTable(Field{"t", &Transaction::t}, Field{"y", &Transaction::y}, Field{"a", &Transaction::a}, Field{"b", &Transaction::b});
};

/// Every change of the player's money. Rows are only added.
struct AccountBook {
    std::vector<Transaction> c, g;    // cash and gold, oldest first
    static constexpr auto Fields = FieldTable(Field{"c", &AccountBook::c}, Field{"g", &AccountBook::g});

    void CreateCashTransaction(TransactionType cause, int amount, int balance) { Add(c, cause, amount, balance); }
    void CreateGoldTransaction(TransactionType cause, int amount, int balance) { Add(g, cause, amount, balance); }

    /// Nobody gets so rich that he is poor again.
    static int Sum(int money, int change);

    struct Payment {
        int Cash = 0, Gold = 0;
    };
    /// What the newest purchases of a kind have cost.
    Payment PaidForNewest(TransactionType purchase, size_t count) const;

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

struct XPTransaction {
    std::string t;
    XPTransactionType y = XPTransactionType::Unknown;
    PerkType p = PerkType::Gunslinger;
    int x = 0;    // experience, credited or used up
    static constexpr auto Fields = FieldTable(Field{"t", &XPTransaction::t}, Field{"y", &XPTransaction::y}, Field{"p", &XPTransaction::p},
                                              Field{"x", &XPTransaction::x});
};

/// Every change of a perk's experience.
struct XPLog {
    std::vector<XPTransaction> t;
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
