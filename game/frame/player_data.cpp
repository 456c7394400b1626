#include "game/frame/player_data.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "engine/core/log.h"
#include "engine/storage/digest.h"
#include "game/frame/game_settings.h"
#include "game/frame/ledgers.h"

#include <algorithm>

namespace Korvane {
namespace {
template <class List, class Value>
bool Holds(const List& list, const Value& value)
{
    return std::find(list.begin(), list.end(), value) != list.end();
}

/// The first entry whose member has this value, or null.
template <class List, class Member, class Value>
auto* FindBy(List& list, Member member, Value value)
{
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.*member == value; });
    return found == list.end() ? nullptr : &*found;
}

template <class Entry, class Value>
Entry& Required(Entry* entry, const char* kind, Value value)
{
    if (!entry)
        throw Error(std::string("Invalid ") + kind + " Type: " + EnumName(value));
    return *entry;
}
}

// Money.

bool PlayerData::ChangeMoney(int& balance, int& spent, const char* operation, TransactionType cause, int amount, int balanceSign,
                             int spentSign)
{
    if (amount < 1) {
        Log::Error(std::string("Invalid Amount of ") + operation + ": " + std::to_string(amount));
        return false;
    }
    balance = AccountBook::Sum(balance, balanceSign * amount);
    spent = AccountBook::Sum(spent, spentSign * amount);
    auto& book = AccountBookManager::AccountBook();
    if (&balance == &cash)
        book.CreateCashTransaction(cause, balanceSign * amount, balance);
    else
        book.CreateGoldTransaction(cause, balanceSign * amount, balance);
    return true;
}

bool PlayerData::AddCash(TransactionType cause, int amount) { return ChangeMoney(cash, spentCash, "AddCash", cause, amount, 1, 0); }
bool PlayerData::SpendCash(TransactionType cause, int amount) { return ChangeMoney(cash, spentCash, "SpendCash", cause, amount, -1, 1); }
bool PlayerData::RefundSpentCash(TransactionType cause, int amount)
{
    return ChangeMoney(cash, spentCash, "RefundSpentCash", cause, amount, 1, -1);
}
bool PlayerData::AddGold(TransactionType cause, int amount) { return ChangeMoney(gold, spentGold, "AddGold", cause, amount, 1, 0); }
bool PlayerData::SpendGold(TransactionType cause, int amount) { return ChangeMoney(gold, spentGold, "SpendGold", cause, amount, -1, 1); }
bool PlayerData::RefundSpentGold(TransactionType cause, int amount)
{
    return ChangeMoney(gold, spentGold, "RefundSpentGold", cause, amount, 1, -1);
}

bool PlayerData::ForceSetCash(TransactionType cause, int amount)
{
    cash = amount;
    AccountBookManager::AccountBook().CreateCashTransaction(cause, amount, amount);
    return true;
}

bool PlayerData::ForceSetGold(TransactionType cause, int amount)
{
    gold = amount;
    AccountBookManager::AccountBook().CreateGoldTransaction(cause, amount, amount);
    return true;
}

// Possessions.

bool PlayerData::HasAbility(AbilityType type) const { return Holds(abilities, type); }

void PlayerData::GiveAbility(AbilityType type, int paidCash, int paidGold)
{
    if (abilities.empty())
        TakeAbilities();    // an older version uses them up, but not what they have cost
    abilities.push_back(type);
    abilitiesCash = AccountBook::Sum(abilitiesCash, paidCash);
    abilitiesGold = AccountBook::Sum(abilitiesGold, paidGold);
}

std::vector<AbilityType> PlayerData::TakeAbilities()
{
    abilitiesCash = abilitiesGold = 0;
    return std::exchange(abilities, {});
}

void PlayerData::RefundAbilities()
{
    AccountBook::Payment paid{abilitiesCash, abilitiesGold};
    if (paid.Cash == 0 && paid.Gold == 0)    // an older version has sold them, on this machine
        paid = AccountBookManager::AccountBook().PaidForNewest(TransactionType::PurchaseAbility, abilities.size());
    TakeAbilities();
    if (paid.Cash > 0)
        RefundSpentCash(TransactionType::RefundAbility, paid.Cash);
    if (paid.Gold > 0)
        RefundSpentGold(TransactionType::RefundAbility, paid.Gold);
}

bool PlayerData::HasEquipment(Equipment item) const { return Holds(ownedEquipment, item); }

bool PlayerData::HasPerk(PerkType perk) const { return FindBy(perks, &PerkData::perkType, perk) != nullptr; }
PerkData& PlayerData::GetPerkData(PerkType perk) { return Required(FindBy(perks, &PerkData::perkType, perk), "Perk", perk); }
bool PlayerData::HasPerkEquipment(PerkType perk) const { return FindBy(perkEquipment, &PerkEquipment::PerkType, perk) != nullptr; }
PerkEquipment& PlayerData::GetPerkEquipment(PerkType perk)
{
    return Required(FindBy(perkEquipment, &PerkEquipment::PerkType, perk), "Perk", perk);
}
bool PlayerData::HasCharacterUpgrade(CharacterUpgradeType type) const
{
    return FindBy(characterUpgrades, &CharacterUpgrade::UpgradeType, type) != nullptr;
}
CharacterUpgrade& PlayerData::GetCharacterUpgrade(CharacterUpgradeType type)
{
    return Required(FindBy(characterUpgrades, &CharacterUpgrade::UpgradeType, type), "Character Upgrade", type);
}

const std::vector<WeaponUpgradeType>& WeaponUpgradeTypes()
{
    static const auto types = [] {
        auto all = EnumValues<WeaponUpgradeType>();
        std::erase(all, WeaponUpgradeType::None);
        return all;
    }();
    return types;
}

bool WeaponUpgradeGroup::HasUpgrade(WeaponUpgradeType type) const { return FindBy(Upgrades, &WeaponUpgrade::UpgradeType, type) != nullptr; }

void WeaponUpgradeGroup::AddMissing()
{
    for (const auto type : WeaponUpgradeTypes()) {
        if (!HasUpgrade(type))
            Upgrades.push_back({type, 0});
    }
}

WeaponUpgradeGroup& PlayerData::GetWeaponUpgradeGroup(Equipment weapon)
{
    if (auto* group = FindBy(weaponUpgrades, &WeaponUpgradeGroup::Equipment, weapon))
        return *group;
    auto& group = weaponUpgrades.emplace_back();
    group.Equipment = weapon;
    group.AddMissing();
    return group;
}

WeaponUpgrade& PlayerData::GetWeaponUpgrade(Equipment weapon, WeaponUpgradeType type)
{
    auto* upgrade = FindBy(GetWeaponUpgradeGroup(weapon).Upgrades, &WeaponUpgrade::UpgradeType, type);
    if (!upgrade)
        throw Error("WeaponUpgrade " + EnumName(type) + " of weapon " + EnumName(weapon) + " not exists.");
    return *upgrade;
}

int PlayerData::GetWeaponUpgradeLevel(Equipment weapon, WeaponUpgradeType type) const
{
    const auto* group = FindBy(weaponUpgrades, &WeaponUpgradeGroup::Equipment, weapon);
    const auto* upgrade = group ? FindBy(group->Upgrades, &WeaponUpgrade::UpgradeType, type) : nullptr;
    return upgrade ? upgrade->Level : 0;
}

void PlayerData::IncreaseWeaponUpgradeLevel(Equipment weapon, WeaponUpgradeType type)
{
    auto& upgrade = GetWeaponUpgrade(weapon, type);
    if (upgrade.Level >= GameSettings::MaxWeaponUpgradeLevel)
        throw Error("Max Level Reached of " + EnumName(weapon) + ", " + EnumName(type));
    ++upgrade.Level;
}

// Banned users.

namespace {
/// Older lists hold the shorter ids themselves, not what is told of them.
std::string PublicId(std::string_view device)
{
    constexpr size_t DigestLength = 64;
    return device.size() < DigestLength ? Digest(device) : std::string(device);
}

/// It stands behind the nickname.
std::string DeviceOf(std::string_view bannedUser) { return PublicId(bannedUser.substr(bannedUser.rfind('|') + 1)); }
}

void PlayerData::BanUser(std::string nickname, const std::string& device)
{
    UnbanUser(device);
    std::erase(nickname, '|');
    BannedUsers.push_back(nickname + "|" + device);
}

void PlayerData::UnbanUser(std::string_view device)
{
    std::erase_if(BannedUsers, [&](const std::string& user) { return DeviceOf(user) == PublicId(device); });
}

std::vector<std::string> PlayerData::BannedDevices() const
{
    std::vector<std::string> devices;
    for (const auto& user : BannedUsers)
        devices.push_back(DeviceOf(user));
    return devices;
}
}
