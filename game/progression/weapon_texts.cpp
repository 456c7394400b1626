#include "game/progression/weapon_texts.h"

#include "engine/core/text_format.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/equipment_helper.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/weapons/weapon_table.h"

namespace Korvane::View::WeaponTexts {
using Weapon::WeaponAttachmentPosition;
using Weapon::WeaponData;
using Weapon::WeaponFireType;
using Weapon::WeaponType;

namespace {
using Texts = decltype(I18N::LanguageScheme::equipmentView);

const Texts& Words() { return LanguageManager::Data().equipmentView; }

std::string Shown(const std::string& value, const std::string& bonus = {})
{
    const std::string blue = "<color=#40A9FF>" + value + "</color>";
    return bonus.empty() ? blue : blue + " <color=#F5FF00>(" + bonus + ")</color>";
}

double Rounded(float value) { return std::nearbyint(static_cast<double>(value) * 100) / 100; }

/// How far the player has raised one value of a weapon.
struct Upgrade {
    int Level;
    float Share;    // of the raw value, all levels together

    Upgrade(const WeaponData& weapon, WeaponUpgradeType type)
        : Level(PlayerDataManager::SavedData().GetWeaponUpgradeLevel(weapon.m_EquipmentType, type)),
          Share(static_cast<float>(Level) * GameSettings::GetUpgradeRatio(type))
    {
    }
    /// What it adds, in whole points unless a level is worth less than one.
    double PointsOf(float raw) const
    {
        const double points = static_cast<double>(raw * Share);
        return points < Level ? std::nearbyint(points * 10) / 10 : std::floor(points);
    }
    /// None without an upgrade.
    template <class... T>
    std::string Text(std::string_view format, const T&... values) const
    {
        return Level > 0 ? FormatText(format, values...) : std::string();
    }
};

bool IsLauncher(const WeaponData& weapon) { return Weapon::IsLauncher(weapon.m_WeaponType); }

std::string Accuracy(const WeaponData& weapon)
{
    constexpr float Worst = 0.5f;    // spread
    const Upgrade upgrade(weapon, WeaponUpgradeType::Accuracy);
    const float spread = weapon.m_Accuracy / Worst * 100, bonus = spread * upgrade.Share;
    return Shown(FormatText("{0}%", Rounded(100 - (spread - bonus))), upgrade.Text("+{0}%", Rounded(bonus)));
}

std::string Damage(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::Damage);
    const int raw = static_cast<int>(weapon.m_Damage * static_cast<float>(weapon.m_Pellets));
    const double bonus = upgrade.PointsOf(static_cast<float>(raw));
    std::string shown = FormatText("{0}", raw + bonus);
    if (weapon.m_WeaponFireType == WeaponFireType::Burst)
        shown += FormatText(" ({0}x {1})", weapon.m_BurstFireCount, Words().burst);
    return Shown(shown, upgrade.Text("+{0}", bonus));
}

std::string ExplosionRadius(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::ExplosionRadius);
    const float bonus = weapon.m_ExplosionRadius * upgrade.Share;
    return Shown(FormatText("{0} {1}", Rounded(weapon.m_ExplosionRadius + bonus), Words().unit), upgrade.Text("+{0}", Rounded(bonus)));
}

std::string BurningDamage(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::BurningDamage);
    const double bonus = upgrade.PointsOf(weapon.m_BurningDamage);
    return Shown(NumberText(weapon.m_BurningDamage + static_cast<float>(bonus)), upgrade.Text("+{0}", bonus));
}

std::string StoppingPower(const WeaponData& weapon) { return Shown(FormatText("{0}%", weapon.m_StoppingPower)); }

std::string Range(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::Range);
    const float bonus = weapon.m_Range * upgrade.Share * (IsLauncher(weapon) ? 2 : 1);
    return Shown(FormatText("{0} {1}", weapon.m_Range + bonus, Words().unit), upgrade.Text("+{0}", bonus));
}

std::string FireRate(const WeaponData& weapon)
{
    const auto perMinute = [](float seconds) { return static_cast<int>(std::nearbyint(60 / seconds)); };
    std::string shown = FormatText("{0} RPM", perMinute(weapon.m_FireRate));
    if (weapon.m_WeaponFireType == WeaponFireType::Burst)
        shown += FormatText(" ({0} {1} RPM)", Words().burst, perMinute(weapon.m_BurstFireRate));
    return Shown(shown);
}

std::string MaxAmmo(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::MaxAmmo);
    const int bonus = static_cast<int>(static_cast<float>(weapon.m_MaxAmmo) * upgrade.Share);
    return Shown(FormatText("{0} / {1}", weapon.m_ClipSize, weapon.m_MaxAmmo + bonus), upgrade.Text("{0}", bonus));
}

std::string ReloadTime(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::ReloadSpeed);
    const float cut = weapon.m_ReloadTime * upgrade.Share;
    const bool isShellByShell = weapon.m_WeaponReloadType == Weapon::WeaponReloadType::Insert;
    const float time = (weapon.m_ReloadTime - cut) * static_cast<float>(isShellByShell ? weapon.m_ClipSize + 1 : 1);
    const auto& second = LanguageManager::Data().Time.second;
    return Shown(FormatText("{0}{1}", Rounded(time), second), upgrade.Text("-{0}{1}", Rounded(cut), second));
}

std::string Penetration(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::PenetrationPower);
    return Shown(std::to_string(weapon.m_PenetrationCount + upgrade.Level), upgrade.Text("+{0}", upgrade.Level));
}

std::string PenetrationFallOff(const WeaponData& weapon)
{
    const Upgrade upgrade(weapon, WeaponUpgradeType::PenetrationDamageFallOff);
    const float lost = weapon.m_PenetrationDamageFalloff * 100, cut = lost * upgrade.Share;
    return Shown(FormatText("{0}%", Rounded(lost - cut)), upgrade.Text("-{0}%", Rounded(cut)));
}

// Which weapons a line is for.
constexpr int Ballistic = 1, Explosive = 2, Flame = 4, Healing = 8, Deadly = Ballistic | Explosive | Flame, All = Deadly | Healing;

int SheetOf(const WeaponData& weapon)
{
    if (weapon.m_WeaponType == WeaponType::FlameWeapon)
        return Flame;
    if (weapon.m_WeaponType == WeaponType::HealingWeapon)
        return Healing;
    return IsLauncher(weapon) ? Explosive : Ballistic;
}

struct Line {
    std::string Texts::* Label;
    std::string (*Value)(const WeaponData&);
    int Sheets;
};
constexpr Line Lines[] = {
    {&Texts::accuracy, Accuracy, All},
    {&Texts::damage, Damage, Deadly},
    {&Texts::HealingAmount, Damage, Healing},
    {&Texts::ExplosionRadius, ExplosionRadius, Explosive},
    {&Texts::BurningDamage, BurningDamage, Flame},
    {&Texts::StoppingPower, StoppingPower, Deadly},
    {&Texts::range, Range, All},
    {&Texts::FireRate, FireRate, All},
    {&Texts::MaxAmmo, MaxAmmo, All},
    {&Texts::reloadSpeed, ReloadTime, All},
    {&Texts::penetrationPower, Penetration, All},
    {&Texts::penetrationDamageFallOff, PenetrationFallOff, Deadly},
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
const std::map<WeaponAttachmentPosition, std::string Texts::*> Places = {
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

std::string GetWeaponStatsText(Equipment weapon)
{
    const auto& data = Weapon::WeaponTable::Instance().Named(EnumName(weapon));
    std::string text;
    for (const auto& line : Lines) {
        if (line.Sheets & SheetOf(data))
            text += (text.empty() ? "" : "\n") + Words().*line.Label + ": " + line.Value(data);
    }
    return text;
}

const std::string& GetUpgradeName(Equipment weapon, WeaponUpgradeType type)
{
    const bool heals = type == WeaponUpgradeType::Damage && EquipmentHelper::IsHealingWeapon(weapon);
    return heals ? Words().HealingAmount : Words().*UpgradeNames.at(type);
}

std::string GetUpgradeText(Equipment weapon, WeaponUpgradeType type, int level)
{
    const auto& data = Weapon::WeaponTable::Instance().Named(EnumName(weapon));
    const float percent = GameSettings::GetUpgradeRatio(type) * static_cast<float>(level) * 100;
    return FormatText("{0} <color=#40A9FF>({1}/{2})</color>\n<color=#40A9FF>+{3}%</color>", GetUpgradeName(weapon, type), level,
                      GameSettings::MaxWeaponUpgradeLevel, type == WeaponUpgradeType::Range && IsLauncher(data) ? percent * 2 : percent);
}

std::string GetWeaponNameText(Equipment weapon)
{
    int levels = 0;
    for (const auto& group : PlayerDataManager::SavedData().weaponUpgrades) {
        if (group.Equipment != weapon)
            continue;
        for (const auto& upgrade : group.Upgrades)
            levels += upgrade.Level;
    }
    const std::string name = EquipmentCatalogue(LanguageManager::GetItemText).GetEquipmentInfo(weapon).name;
    return levels > 0 ? FormatText("{0} <color=#00FFC7>+{1}</color>", name, levels) : name;
}

const std::string& GetWeaponCategoryText(WeaponType type)
{
    const auto category = Categories.find(type);
    if (category == Categories.end())
        throw Error("Invalid Weapon Type: " + EnumName(type));
    return Words().*category->second;
}

const std::string& GetWeaponAttachmentCategoryText(WeaponAttachmentPosition place)
{
    const auto text = Places.find(place);
    if (text == Places.end())
        throw Error("Invalid Weapon Attachment Position: " + EnumName(place));
    return Words().*text->second;
}
}
