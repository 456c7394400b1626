#include "game/frame/game_settings.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "game/kinds/weapon_upgrade_type.h"

#include <chrono>

namespace GameSettings {
namespace {
int64_t SecondsAtStartOf(int year, int month, int day)
{
    const std::chrono::year_month_day date(std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day)));
    return std::chrono::seconds(std::chrono::sys_days(date).time_since_epoch()).count();
}
constexpr int64_t DaySeconds = 24 * 60 * 60;
}

int64_t GameEvent::GetStartDate(int year) const
{
    return SecondsAtStartOf(year, Month, Day) - StartDateOffset * DaySeconds;
}

int64_t GameEvent::GetEndDate(int year) const { return SecondsAtStartOf(year, Month, Day) + DaySeconds - 1; }

int GetREXP(int level, int tier) { return InitialPerkREXP + level * LevelupREXP + tier * (level + 1) * TierExtraREXP; }

int GetCashToGold(int cash) { return cash / GoldPerCash; }
int GetCashToGold(int cash, int minGold) { return std::max(GetCashToGold(cash), minGold); }
int GetGoldToCash(int gold) { return gold * GoldPerCash; }

float GetUpgradeRatio(Korvane::WeaponUpgradeType upgradeType)
{
    using enum Korvane::WeaponUpgradeType;
    switch (upgradeType) {
    case Accuracy:
        return WeaponUpgradeAccuracyValue;
    case Damage:
        return WeaponUpgradeDamageValue;
    case Range:
        return WeaponUpgradeRangeValue;
    case PenetrationPower:
        return WeaponUpgradePenetrationValue;
    case PenetrationDamageFallOff:
        return WeaponUpgradePenetrationDamageFallOffValue;
    case ReloadSpeed:
        return WeaponUpgradeReloadSpeedValue;
    case MaxAmmo:
        return WeaponUpgradeMaxAmmoValue;
    case ExplosionRadius:
        return WeaponUpgradeExplosionRadius;
    case BurningDamage:
        return WeaponUpgradeBurningDamage;
    case None:
        break;
    }
    throw Error("Invalid WeaponUpgradeType: " + EnumName(upgradeType));
}
}
