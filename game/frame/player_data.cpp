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
bool Contains(const List& list, const Value& value)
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

/// Whether the amount of money is positive. If not, writes an error to the log; `operation` is the name of the called function.
bool IsValidAmount(int amount, const char* operation)
{
    if (amount >= 1)
        return true;
    Log::Error(std::string("Invalid Amount of ") + operation + ": " + std::to_string(amount));
    return false;
}
}

void PlayerData::ChangeCash(TransactionType cause, int change)
{
    cash = AddWithoutOverflow(cash, change);
    AccountBookManager::AccountBook().CreateCashTransaction(cause, change, cash);
}

void PlayerData::ChangeGold(TransactionType cause, int change)
{
    gold = AddWithoutOverflow(gold, change);
    AccountBookManager::AccountBook().CreateGoldTransaction(cause, change, gold);
}

bool PlayerData::AddCash(TransactionType cause, int amount)
{
    if (!IsValidAmount(amount, "AddCash"))
        return false;
    ChangeCash(cause, amount);
    return true;
}

bool PlayerData::SpendCash(TransactionType cause, int amount)
{
    if (!IsValidAmount(amount, "SpendCash"))
        return false;
    spentCash = AddWithoutOverflow(spentCash, amount);
    ChangeCash(cause, -amount);
    return true;
}

bool PlayerData::RefundSpentCash(TransactionType cause, int amount)
{
    if (!IsValidAmount(amount, "RefundSpentCash"))
        return false;
    spentCash = AddWithoutOverflow(spentCash, -amount);
    ChangeCash(cause, amount);
    return true;
}

bool PlayerData::AddGold(TransactionType cause, int amount)
{
    if (!IsValidAmount(amount, "AddGold"))
        return false;
    ChangeGold(cause, amount);
    return true;
}

bool PlayerData::SpendGold(TransactionType cause, int amount)
{
    if (!IsValidAmount(amount, "SpendGold"))
        return false;
    spentGold = AddWithoutOverflow(spentGold, amount);
    ChangeGold(cause, -amount);
    return true;
}

bool PlayerData::RefundSpentGold(TransactionType cause, int amount)
{
    if (!IsValidAmount(amount, "RefundSpentGold"))
        return false;
    spentGold = AddWithoutOverflow(spentGold, -amount);
    ChangeGold(cause, amount);
    return true;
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

bool PlayerData::HasAbility(AbilityType type) const { return Contains(abilities, type); }

void PlayerData::GiveAbility(AbilityType type, int paidCash, int paidGold)
{
    if (abilities.empty())
        abilitiesCash = abilitiesGold = 0;    // an old version of the game may have left the price of used abilities
    abilities.push_back(type);
    abilitiesCash = AddWithoutOverflow(abilitiesCash, paidCash);
    abilitiesGold = AddWithoutOverflow(abilitiesGold, paidGold);
}

std::vector<AbilityType> PlayerData::TakeAbilities()
{
    auto taken = std::move(abilities);
    abilities.clear();
    abilitiesCash = abilitiesGold = 0;
    return taken;
}

/// Removes all abilities from the profile and gives back the cash and gold that the player has paid for them.
void PlayerData::RefundAbilities()
{
    AccountBook::Payment price{abilitiesCash, abilitiesGold};
    // An older version of the game may not have stored the price. Then it is added up from the account book, which lists the purchase of
    // each ability.
    const bool isPriceMissing = price.Cash == 0 && price.Gold == 0;
    if (isPriceMissing)
        price = AccountBookManager::AccountBook().PriceOfNewest(TransactionType::PurchaseAbility, abilities.size());
    abilities.clear();
    abilitiesCash = abilitiesGold = 0;
    if (price.Cash > 0)
        RefundSpentCash(TransactionType::RefundAbility, price.Cash);
    if (price.Gold > 0)
        RefundSpentGold(TransactionType::RefundAbility, price.Gold);
}

bool PlayerData::HasEquipment(Equipment item) const { return Contains(ownedEquipment, item); }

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

/// Returns the upgrades of a weapon. Adds them to the profile if it has none yet.
WeaponUpgradeGroup& PlayerData::GetWeaponUpgradeGroup(Equipment weapon)
{
    if (auto* group = FindBy(weaponUpgrades, &WeaponUpgradeGroup::Equipment, weapon))
        return *group;
    auto& group = weaponUpgrades.emplace_back();
    group.Equipment = weapon;
    group.AddMissing();    // all upgrades, at level 0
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

namespace {
/// Servers identify a device by the digest of its id. Older lists of banned users hold the id itself, which is shorter.
std::string PublicIdOf(std::string_view device)
{
    constexpr size_t DigestLength = 64;
    return device.size() < DigestLength ? Digest(device) : std::string(device);
}

/// `bannedUser` is an entry of `BannedUsers`: "nickname|device".
std::string DeviceOf(std::string_view bannedUser)
{
    const auto separator = bannedUser.rfind('|');
    return PublicIdOf(bannedUser.substr(separator + 1));
}
}

void PlayerData::BanUser(std::string nickname, const std::string& device)
{
    UnbanUser(device);
    std::erase(nickname, '|');
    BannedUsers.push_back(nickname + "|" + device);
}

void PlayerData::UnbanUser(std::string_view device)
{
    std::erase_if(BannedUsers, [&](const std::string& user) { return DeviceOf(user) == PublicIdOf(device); });
}

std::vector<std::string> PlayerData::BannedDevices() const
{
    std::vector<std::string> devices;
    for (const auto& user : BannedUsers)
        devices.push_back(DeviceOf(user));
    return devices;
}
}
