#include "game/progression/weapon_texts.h"

#include "engine/core/text_format.h"
#include "game/equipment/equipment_helper.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/progression/item_info.h"
#include "game/weapons/weapon_table.h"

namespace Korvane::View::WeaponTexts {
using Weapon::WeaponAttachmentPosition;
using Weapon::WeaponData;
using Weapon::WeaponFireType;
using Weapon::WeaponType;

namespace {
using Texts = decltype(I18N::LanguageScheme::equipmentView);

const Texts& ViewTexts() { return LanguageManager::Data().equipmentView; }

std::string InBlue(const std::string& text) { return "<color=#40A9FF>" + text + "</color>"; }

/// Returns a text such as "36 (+6)": the upgraded value, and in brackets by how much the upgrade has changed it. Without an
/// upgrade, `bonus` is empty, and the result has no brackets.
std::string ValueAndBonus(const std::string& value, const std::string& bonus)
{
    return bonus.empty() ? InBlue(value) : InBlue(value) + " <color=#F5FF00>(" + bonus + ")</color>";
}

/// Rounds to two digits after the point.
double Rounded(float value) { return std::nearbyint(static_cast<double>(value) * 100) / 100; }

/// The player's upgrade of one value of a weapon, such as its damage.
struct Upgrade {
    int Level;
    float BonusShare;    // what all levels together add, as a share of the value without upgrades: 0.2 for 20%

    Upgrade(const WeaponData& weapon, WeaponUpgradeType type)
        : Level(PlayerDataManager::SavedData().GetWeaponUpgradeLevel(weapon.m_EquipmentType, type)),
          BonusShare(static_cast<float>(Level) * GameSettings::GetUpgradeRatio(type))
    {
    }
    /// Returns what the upgrade adds to `basicValue`. The result is a whole number, unless each level adds less than 1.
    double BonusOf(float basicValue) const
    {
        const double bonus = static_cast<double>(basicValue * BonusShare);
        const bool isLessThanOnePerLevel = bonus < Level;
        return isLessThanOnePerLevel ? std::nearbyint(bonus * 10) / 10 : std::floor(bonus);
    }
    /// Returns the formatted text for the bonus, or an empty text if the value isn't upgraded.
    template <class... T>
    std::string BonusText(std::string_view format, const T&... values) const
    {
        return Level > 0 ? FormatText(format, values...) : std::string();
    }
};

constexpr float LauncherRangeFactor = 2;    // a range upgrade adds this many times as much to launchers as to other weapons

bool IsLauncher(const WeaponData& weapon) { return Weapon::IsLauncher(weapon.m_WeaponType); }

/// Returns the accuracy, such as "90% (+5%)": 90% with the upgrade, which adds 5%. 100% means no spread, and 0% the greatest of all
/// weapons.
std::string AccuracyText(const WeaponData& weapon)
{
    constexpr float MaxSpread = 0.5f;
    const float spread = weapon.m_Accuracy;    // in spite of its name, a higher `m_Accuracy` means more spread
    const Upgrade upgrade(weapon, WeaponUpgradeType::Accuracy);
    const float spreadPercent = spread / MaxSpread * 100;
    const float reduction = spreadPercent * upgrade.BonusShare;
    const float accuracyPercent = 100 - (spreadPercent - reduction);
    return ValueAndBonus(FormatText("{0}%", Rounded(accuracyPercent)), upgrade.BonusText("+{0}%", Rounded(reduction)));
}

/// Returns the damage of a shot, such as "36 (+6)": 36 with the upgrade, which adds 6. The text of a weapon that fires in bursts is
/// "36 (3x burst) (+6)".
std::string DamageText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::Damage);
    const float basicDamage = std::trunc(weapon.m_Damage * static_cast<float>(weapon.m_Pellets));    // of all pellets together
    const double bonus = upgrade.BonusOf(basicDamage);
    std::string text = FormatText("{0}", static_cast<double>(basicDamage) + bonus);
    if (weapon.m_WeaponFireType == WeaponFireType::Burst)
        text += FormatText(" ({0}x {1})", weapon.m_BurstFireCount, ViewTexts().burst);
    return ValueAndBonus(text, upgrade.BonusText("+{0}", bonus));
}

std::string ExplosionRadiusText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::ExplosionRadius);
    const float bonus = weapon.m_ExplosionRadius * upgrade.BonusShare;
    const std::string radius = FormatText("{0} {1}", Rounded(weapon.m_ExplosionRadius + bonus), ViewTexts().unit);
    return ValueAndBonus(radius, upgrade.BonusText("+{0}", Rounded(bonus)));
}

std::string BurningDamageText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::BurningDamage);
    const double bonus = upgrade.BonusOf(weapon.m_BurningDamage);
    return ValueAndBonus(NumberText(weapon.m_BurningDamage + static_cast<float>(bonus)), upgrade.BonusText("+{0}", bonus));
}

std::string StoppingPowerText(const WeaponData& weapon) { return InBlue(FormatText("{0}%", weapon.m_StoppingPower)); }

std::string RangeText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::Range);
    const float bonus = weapon.m_Range * upgrade.BonusShare * (IsLauncher(weapon) ? LauncherRangeFactor : 1);
    return ValueAndBonus(FormatText("{0} {1}", weapon.m_Range + bonus, ViewTexts().unit), upgrade.BonusText("+{0}", bonus));
}

std::string FireRateText(const WeaponData& weapon)
{
    const auto roundsPerMinute = [](float secondsPerShot) { return static_cast<int>(std::nearbyint(60 / secondsPerShot)); };
    std::string text = FormatText("{0} RPM", roundsPerMinute(weapon.m_FireRate));
    if (weapon.m_WeaponFireType == WeaponFireType::Burst)
        text += FormatText(" ({0} {1} RPM)", ViewTexts().burst, roundsPerMinute(weapon.m_BurstFireRate));
    return InBlue(text);
}

std::string MaxAmmoText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::MaxAmmo);
    const int bonus = static_cast<int>(static_cast<float>(weapon.m_MaxAmmo) * upgrade.BonusShare);
    return ValueAndBonus(FormatText("{0} / {1}", weapon.m_ClipSize, weapon.m_MaxAmmo + bonus), upgrade.BonusText("{0}", bonus));
}

/// Returns the time that a full reload takes, and in brackets by how much the upgrade shortens each step of the reload.
std::string ReloadTimeText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::ReloadSpeed);
    // Most weapons change the whole magazine in one step. The others load each round in a step of its own, and need one more step for the
    // beginning and the end of the reload together.
    const bool isLoadedByRound = weapon.m_WeaponReloadType == Weapon::WeaponReloadType::Insert;
    const int steps = isLoadedByRound ? weapon.m_ClipSize + 1 : 1;
    const float basicSecondsPerStep = weapon.m_ReloadTime;
    const float secondsSaved = basicSecondsPerStep * upgrade.BonusShare;
    const float secondsPerStep = basicSecondsPerStep - secondsSaved;
    const float fullReload = secondsPerStep * static_cast<float>(steps);
    const auto& unit = LanguageManager::Data().Time.second;
    return ValueAndBonus(FormatText("{0}{1}", Rounded(fullReload), unit), upgrade.BonusText("-{0}{1}", Rounded(secondsSaved), unit));
}

std::string PenetrationText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::PenetrationPower);
    return ValueAndBonus(std::to_string(weapon.m_PenetrationCount + upgrade.Level), upgrade.BonusText("+{0}", upgrade.Level));
}

std::string PenetrationFallOffText(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::PenetrationDamageFallOff);
    const float lossPercent = weapon.m_PenetrationDamageFalloff * 100;
    const float reduction = lossPercent * upgrade.BonusShare;
    return ValueAndBonus(FormatText("{0}%", Rounded(lossPercent - reduction)), upgrade.BonusText("-{0}%", Rounded(reduction)));
}

// The kinds of weapons, with a bit for each. `Line::Kinds` combines several.
constexpr int Ballistic = 1, Explosive = 2, Flame = 4, Healing = 8;
constexpr int Deadly = Ballistic | Explosive | Flame, All = Deadly | Healing;

int KindOf(const WeaponData& weapon)
{
    if (weapon.m_WeaponType == WeaponType::FlameWeapon)
        return Flame;
    if (weapon.m_WeaponType == WeaponType::HealingWeapon)
        return Healing;
    return IsLauncher(weapon) ? Explosive : Ballistic;
}

/// A line of the text about a weapon, such as "Damage: 30".
struct Line {
    std::string Texts::* Label;
    std::string (*GetValue)(const WeaponData&);
    int Kinds;    // a bit for each kind of weapon that has this value

    bool IsFor(const WeaponData& weapon) const { return (Kinds & KindOf(weapon)) != 0; }
    std::string TextFor(const WeaponData& weapon) const { return ViewTexts().*Label + ": " + GetValue(weapon); }
};
constexpr Line Lines[] = {
    {&Texts::accuracy, AccuracyText, All},
    {&Texts::damage, DamageText, Deadly},
    {&Texts::HealingAmount, DamageText, Healing},
    {&Texts::ExplosionRadius, ExplosionRadiusText, Explosive},
    {&Texts::BurningDamage, BurningDamageText, Flame},
    {&Texts::StoppingPower, StoppingPowerText, Deadly},
    {&Texts::range, RangeText, All},
    {&Texts::FireRate, FireRateText, All},
    {&Texts::MaxAmmo, MaxAmmoText, All},
    {&Texts::reloadSpeed, ReloadTimeText, All},
    {&Texts::penetrationPower, PenetrationText, All},
    {&Texts::penetrationDamageFallOff, PenetrationFallOffText, Deadly},
};

const std::map<WeaponType, std::string Texts::*> Categories = {
    {WeaponType::Pistol, &Texts::pistol},
    {WeaponType::Revolver, &Texts::revolver},
    {WeaponType::MachinePistol, &Texts::machinePistol},
    {WeaponType::SMG, &Texts::smg},
    {WeaponType::AssaultRifle, &Texts::assaultRifle},
    {WeaponType::LMG, &Texts::lmg},
    {WeaponType::Shotgun, &Texts::shotgun},
    {WeaponType::DMR, &Texts::dmr},
    {WeaponType::SniperRifle, &Texts::sniperRifle},
    {WeaponType::GrenadeLauncher, &Texts::grenadeLauncher},
    {WeaponType::RocketLauncher, &Texts::rocketLauncher},
    {WeaponType::HeavyWeapon, &Texts::heavyWeapon},
    {WeaponType::HealingWeapon, &Texts::HealingWeapon},
    {WeaponType::FlameWeapon, &Texts::flameWeapon},
};
const std::map<WeaponUpgradeType, std::string Texts::*> UpgradeNames = {
    {WeaponUpgradeType::Accuracy, &Texts::accuracy},
    {WeaponUpgradeType::Damage, &Texts::damage},
    {WeaponUpgradeType::Range, &Texts::range},
    {WeaponUpgradeType::PenetrationPower, &Texts::penetrationPower},
    {WeaponUpgradeType::PenetrationDamageFallOff, &Texts::penetrationDamageFallOff},
    {WeaponUpgradeType::ReloadSpeed, &Texts::reloadSpeed},
    {WeaponUpgradeType::MaxAmmo, &Texts::MaxAmmo},
    {WeaponUpgradeType::ExplosionRadius, &Texts::ExplosionRadius},
    {WeaponUpgradeType::BurningDamage, &Texts::BurningDamage},
};
const std::map<WeaponAttachmentPosition, std::string Texts::*> AttachmentCategories = {
    {WeaponAttachmentPosition::Sight, &Texts::Optics},
    {WeaponAttachmentPosition::Grip, &Texts::Grips},
    {WeaponAttachmentPosition::Muzzle, &Texts::Muzzles},
    {WeaponAttachmentPosition::HandGuard, &Texts::Handguards},
    {WeaponAttachmentPosition::Magazine, &Texts::MagazineGadgets},
    {WeaponAttachmentPosition::Stock, &Texts::StockGadgets},
    {WeaponAttachmentPosition::Ammo, &Texts::Ammunition},
    {WeaponAttachmentPosition::Body, &Texts::GunBody},
};
}

/// Returns the values of the weapon, one a line, such as "Damage: 30".
std::string GetWeaponStatsText(Equipment weapon)
{
    const auto& data = Weapon::WeaponTable::Instance().Named(EnumName(weapon));
    std::string text;
    for (const auto& line : Lines) {
        if (!line.IsFor(data))
            continue;
        if (!text.empty())
            text += "\n";
        text += line.TextFor(data);
    }
    return text;
}

const std::string& GetUpgradeName(Equipment weapon, WeaponUpgradeType type)
{
    const bool isHealingAmount = type == WeaponUpgradeType::Damage && EquipmentHelper::IsHealingWeapon(weapon);
    return isHealingAmount ? ViewTexts().HealingAmount : ViewTexts().*UpgradeNames.at(type);
}

/// Returns the name of the upgrade, its level, and on a second line what the levels up to this one add together, in percent.
std::string GetUpgradeText(Equipment weapon, WeaponUpgradeType type, int level)
{
    const auto& data = Weapon::WeaponTable::Instance().Named(EnumName(weapon));
    float percent = GameSettings::GetUpgradeRatio(type) * static_cast<float>(level) * 100;
    if (type == WeaponUpgradeType::Range && IsLauncher(data))
        percent *= LauncherRangeFactor;
    return FormatText("{0} <color=#40A9FF>({1}/{2})</color>\n<color=#40A9FF>+{3}%</color>", GetUpgradeName(weapon, type), level,
                      GameSettings::MaxWeaponUpgradeLevel, percent);
}

/// Returns the name of the weapon. If it has upgrades, the sum of their levels follows, such as "+5".
std::string GetWeaponNameText(Equipment weapon)
{
    int upgradeCount = 0;
    for (const auto& group : PlayerDataManager::SavedData().weaponUpgrades) {
        if (group.Equipment != weapon)
            continue;
        for (const auto& upgrade : group.Upgrades)
            upgradeCount += upgrade.Level;
    }
    const std::string name = InfoOf(weapon).name;
    return upgradeCount > 0 ? FormatText("{0} <color=#00FFC7>+{1}</color>", name, upgradeCount) : name;
}

const std::string& GetWeaponCategoryText(WeaponType type)
{
    const auto category = Categories.find(type);
    if (category == Categories.end())
        throw Error("Invalid Weapon Type: " + EnumName(type));
    return ViewTexts().*category->second;
}

const std::string& GetWeaponAttachmentCategoryText(WeaponAttachmentPosition position)
{
    const auto category = AttachmentCategories.find(position);
    if (category == AttachmentCategories.end())
        throw Error("Invalid Weapon Attachment Position: " + EnumName(position));
    return ViewTexts().*category->second;
}
}
