#include "game/frame/game_settings.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "game/kinds/weapon_upgrade_type.h"

#include <algorithm>
#include <chrono>

namespace Korvane {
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

int64_t GameEvent::GetStartDate(int year) const { return SecondsAtStartOf(year, Month, Day) - StartDateOffset * DaySeconds; }

int64_t GameEvent::GetEndDate(int year) const { return SecondsAtStartOf(year, Month, Day) + DaySeconds - 1; }

std::string ColorOrDefault(std::string_view color)
{
    return std::string(std::ranges::count(PlayerColors, color) > 0 ? color : PlayerDefaultColor);
}

int GetREXP(int level, int tier) { return InitialPerkREXP + level * LevelupREXP + tier * (level + 1) * TierExtraREXP; }

int GetCashToGold(int cash)
{
    constexpr int CashForOneGold = GoldPerCash;    // not the gold for one cash
    return cash / CashForOneGold;
}

int GetCashToGold(int cash, int minGold) { return std::max(GetCashToGold(cash), minGold); }

/// Returns how much each level of an upgrade improves the weapon's property, as a share of the original value: 0.05 is 5 %, 1 is 100 %.
float GetUpgradeRatio(WeaponUpgradeType upgradeType)
{
    using enum WeaponUpgradeType;
    constexpr std::pair<WeaponUpgradeType, float> ratios[] = {
        {Accuracy, 0.05f},    {Damage, 0.05f},  {Range, 0.05f},           {PenetrationPower, 1}, {PenetrationDamageFallOff, 0.05f},
        {ReloadSpeed, 0.05f}, {MaxAmmo, 0.05f}, {ExplosionRadius, 0.05f}, {BurningDamage, 0.1f},
    };
    for (const auto& [type, ratio] : ratios) {
        if (type == upgradeType)
            return ratio;
    }
    throw Error("Invalid Weapon Upgrade Type: " + EnumName(upgradeType));
}
}
}
