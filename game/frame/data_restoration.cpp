#include "game/frame/data_restoration.h"

#include "engine/platform/device.h"
#include "engine/platform/games_service.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"
#include "game/frame/ledgers.h"
#include "game/frame/platform_settings.h"
#include "game/frame/social_manager.h"
#include "game/kinds/items.h"

#include <algorithm>

namespace Korvane::DataRestoration {
namespace {
int ClampLevel(int level, int maxLevel) { return std::clamp(level, 0, maxLevel); }

bool IsKnown(Skill skill) { return skill != Skill::None && EnumValue<Skill>(EnumName(skill)); }

bool IsForSale(Equipment item) { return IsSold(item) && item != Equipment::None; }

constexpr auto RestorationCause = TransactionType::DataRecovery;

/// Adds rows to the account book that show when progress was restored. The balances stay the same.
void LogRestoration(PlayerData& profile)
{
    constexpr int Amount = 1;    // the smallest amount that these functions accept
    profile.AddCash(RestorationCause, Amount);
    profile.SpendCash(RestorationCause, Amount);
    profile.AddGold(RestorationCause, Amount);
    profile.SpendGold(RestorationCause, Amount);
}

void RestorePerk(const DataRestorationPerk& restored, PlayerData& profile)
{
    if (!profile.HasPerk(restored.perkType))
        return;
    auto& perk = profile.GetPerkData(restored.perkType);
    perk.level = ClampLevel(restored.level, GameSettings::MaxPerkLevel);
    perk.tier = ClampLevel(restored.tier, GameSettings::MaxTierLevel);
}

/// Sets the restored levels of a weapon's upgrades. Skips weapons that players can't buy, and upgrades that the
/// weapon doesn't have.
void RestoreWeaponUpgrades(const DataRestorationWeaponUpgrade& restored, PlayerData& profile)
{
    const auto& [weapon, upgrades] = restored;
    if (!IsForSale(weapon) || FindItem(weapon)->Kind != ItemKind::Weapon)
        return;
    const auto& group = profile.GetWeaponUpgradeGroup(weapon);
    for (const auto& [type, level] : upgrades) {
        if (group.HasUpgrade(type))
            profile.GetWeaponUpgrade(weapon, type).Level = ClampLevel(level, GameSettings::MaxWeaponUpgradeLevel);
    }
}
}

bool HttpDataRestorationResponse::IsValidDevice() const
{
    const auto& account = GamesService::Current();
    return deviceModel == Device::Model() && deviceType == Device::Kind() && deviceUID == Device::Id() &&
           operatingSystem == Device::OperatingSystem() && userName == account.Nickname() && userId == account.UserId() &&
           (!PlatformSettings::DataRestorationEmailAccessRequired || userEmail == SocialManager::GetGamesServiceEmail());
}

/// Writes the restored progress into the profile. Restored levels also replace higher ones, but no item is removed, and cash and gold of 0
/// change nothing. Skips what this version of the game doesn't know.
void DataRestorationData::Apply(PlayerData& profile) const
{
    LogRestoration(profile);
    if (cash > 0)
        profile.ForceSetCash(RestorationCause, cash);
    if (gold > 0)
        profile.ForceSetGold(RestorationCause, gold);
    for (const auto& [skill, level] : skills) {
        if (IsKnown(skill))
            profile.SetSkillLevel(skill, ClampLevel(level, GameSettings::MaxSkillLevel));
    }
    for (const auto& perk : perks)
        RestorePerk(perk, profile);
    for (const auto& [type, level] : characterUpgrades) {
        if (profile.HasCharacterUpgrade(type))
            profile.GetCharacterUpgrade(type).Level = ClampLevel(level, GameSettings::MaxCharacterUpgradeLevel);
    }
    for (const auto item : ownedEquipment) {
        if (IsForSale(item) && !profile.HasEquipment(item))
            profile.AddEquipment(item);
    }
    for (const auto& weapon : weaponUpgrades)
        RestoreWeaponUpgrades(weapon, profile);
}
}
