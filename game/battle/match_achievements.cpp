#include "game/battle/match_achievements.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"
#include "game/progression/weapon_texts.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::achievements);
using Weapon::WeaponType;

struct DifficultyAchievement {
    Korvane::Difficulty Difficulty;
    Korvane::Achievement Achievement;
};
constexpr DifficultyAchievement DifficultyAchievements[] = {
    {Difficulty::Hard, Achievement::Hardcore},
    {Difficulty::Extreme, Achievement::Extreme},
    {Difficulty::Nightmare, Achievement::Nightmare},
    {Difficulty::UltraNightmare, Achievement::UltraNightmare},
    {Difficulty::HellsHighway, Achievement::HellsHighway},
};

/// A series of achievements for the total of one kind of kills. They follow each other in the enumeration, one for each number of kills.
struct KillAchievements {
    int PlayerData::* Total;
    std::span<const int> RequiredKills;
    Achievement First;
    std::string Texts::* Text;
    WeaponType Weapon = WeaponType::Uncategorized;    // only if the text contains the name of a weapon type

    /// Returns the achievement for `RequiredKills[index]`.
    Achievement At(size_t index) const { return static_cast<Achievement>(static_cast<size_t>(First) + index); }
};
constexpr int TotalKillSteps[] = {250, 500, 1000, 2000, 5000};
constexpr int WeaponKillSteps[] = {500, 1000};
constexpr int GrenadeKillSteps[] = {100};
constexpr int SentryGunKillSteps[] = {500};
const KillAchievements KillSeries[] = {
    {&PlayerData::totalZombieKills, TotalKillSteps, Achievement::ZombieSlayer1, &Texts::KillZombies},
    {&PlayerData::totalHumanKills, TotalKillSteps, Achievement::Massacre1, &Texts::KillSoldiers},
    {&PlayerData::killedPistol, WeaponKillSteps, Achievement::HandgunExpert, &Texts::KillWith, WeaponType::Pistol},
    {&PlayerData::killedSMG, WeaponKillSteps, Achievement::SMGExpert, &Texts::KillWith, WeaponType::SMG},
    {&PlayerData::killedShotgun, WeaponKillSteps, Achievement::ShotgunExpert, &Texts::KillWith, WeaponType::Shotgun},
    {&PlayerData::killedAssaultRifle, WeaponKillSteps, Achievement::AssaultRifleExpert, &Texts::KillWith, WeaponType::AssaultRifle},
    {&PlayerData::killedLMG, WeaponKillSteps, Achievement::LMGExpert, &Texts::KillWith, WeaponType::LMG},
    {&PlayerData::killedDMR, WeaponKillSteps, Achievement::DMRExpert, &Texts::KillWith, WeaponType::DMR},
    {&PlayerData::killedSniperRifle, WeaponKillSteps, Achievement::SniperRifleExpert, &Texts::KillWith, WeaponType::SniperRifle},
    {&PlayerData::killedGrenadeLauncher, WeaponKillSteps, Achievement::GrenadeLauncherExpert, &Texts::KillWith,
     WeaponType::GrenadeLauncher},
    {&PlayerData::killedRocketLauncher, WeaponKillSteps, Achievement::RocketLauncherExpert, &Texts::KillWith, WeaponType::RocketLauncher},
    {&PlayerData::killedHeavyWeapon, WeaponKillSteps, Achievement::HeavyWeaponExpert, &Texts::KillWith, WeaponType::HeavyWeapon},
    {&PlayerData::killedFlameWeapon, WeaponKillSteps, Achievement::FlameWeaponExpert, &Texts::KillWith, WeaponType::FlameWeapon},
    {&PlayerData::killedHandGrenade, GrenadeKillSteps, Achievement::PineAppleSuprise, &Texts::KillWithGrenades},
    {&PlayerData::killedSentryGun, SentryGunKillSteps, Achievement::AintThatACuteLittle, &Texts::KillWithSentryGuns},
};

/// Describes an achievement that isn't in the tables above.
struct Description {
    Korvane::Achievement Achievement;
    std::string Texts::* Text;
    int Number = 0;    // only if the text contains a number
};
const Description Descriptions[] = {
    {Achievement::LevelUp, &Texts::LevelUp},
    {Achievement::NewWeapon, &Texts::BuyWeapon},
    {Achievement::FullyPrepared, &Texts::BuyAbilities},
    {Achievement::DoubleKill, &Texts::KillAtOnce, 2},
    {Achievement::TripleKill, &Texts::KillAtOnce, 3},
    {Achievement::WaitASec, &Texts::DieReloading},
    {Achievement::NoTodayDude, &Texts::KillWithReactiveArmor},
    {Achievement::FirstUpgrade, &Texts::UpgradeWeapon},
    {Achievement::FullyUpgraded, &Texts::FinishUpgrade},
    {Achievement::BigBadaBoom, &Texts::KillWithOneBlast, 5},
    {Achievement::Tier1, &Texts::Tier, 1},
    {Achievement::Tier2, &Texts::Tier, 2},
    {Achievement::Tier3, &Texts::Tier, 3},
    {Achievement::Tier4, &Texts::Tier, 4},
    {Achievement::Tier5, &Texts::Tier, 5},
    {Achievement::Privilege, &Texts::Privilege},
    {Achievement::StealthIsAnOption, &Texts::WinLoud},
};

constexpr std::string_view PerkMasterPrefix = "PerkMaster";    // the names of these achievements end with the name of the perk

void AddAchievementsForWinning(std::vector<Achievement>& earned, const MatchEnd& match)
{
    const auto* mode = FindModeFacts(match.GameMode);
    if (mode && mode->ClearAchievement)
        earned.push_back(*mode->ClearAchievement);
    if (match.WentLoud)
        earned.push_back(Achievement::StealthIsAnOption);    // for winning a stealth mission after an alarm
    for (const auto& [difficulty, achievement] : DifficultyAchievements) {
        if (difficulty == match.Difficulty)
            earned.push_back(achievement);
    }
}

/// Adds an achievement for each number of kills that the totals in the profile have reached.
void AddKillAchievements(std::vector<Achievement>& earned, const PlayerData& profile)
{
    for (const auto& series : KillSeries) {
        const auto totalMember = series.Total;
        const int kills = profile.*totalMember;
        for (size_t i = 0; i < series.RequiredKills.size(); ++i) {
            if (kills >= series.RequiredKills[i])
                earned.push_back(series.At(i));
        }
    }
}

/// Returns what the player has to do for an achievement of `KillSeries`, or nothing for other achievements.
std::optional<std::string> DescribeKillAchievement(Achievement achievement)
{
    for (const auto& series : KillSeries) {
        for (size_t i = 0; i < series.RequiredKills.size(); ++i) {
            if (series.At(i) != achievement)
                continue;
            const auto textMember = series.Text;
            const std::string& text = LanguageManager::Data().achievements.*textMember;
            const bool namesWeapon = series.Weapon != WeaponType::Uncategorized;
            const std::string weapon = namesWeapon ? View::WeaponTexts::GetWeaponCategoryText(series.Weapon) : "";
            return FormatText(text, series.RequiredKills[i], weapon);
        }
    }
    return std::nullopt;
}
}

/// Returns the achievements for this match and for the totals in the profile. Some of them may be unlocked already.
std::vector<Achievement> EarnedAchievements(const MatchEnd& match, const PlayerData& profile, const PerkData& perk)
{
    std::vector<Achievement> earned;
    if (match.HasReachedPaidLevel)    // a level that brings the player cash
        earned.push_back(Achievement::LevelUp);
    // The achievement for the highest level of this perk, such as `PerkMasterShield`.
    const auto maxLevelAchievement = EnumValue<Achievement>(std::string(PerkMasterPrefix) + EnumName(perk.perkType));
    if (maxLevelAchievement && perk.level >= GameSettings::MaxPerkLevel)
        earned.push_back(*maxLevelAchievement);
    if (match.IsCleared)
        AddAchievementsForWinning(earned, match);
    AddKillAchievements(earned, profile);
    if (perk.HasPrivilege())
        earned.push_back(Achievement::Privilege);
    return earned;
}

/// Returns a text that says what the player has to do for the achievement, or an empty text if no table in this file lists the achievement.
std::string HowToEarn(Achievement achievement)
{
    const auto& texts = LanguageManager::Data().achievements;
    const std::string name = EnumName(achievement);
    if (name.starts_with(PerkMasterPrefix)) {
        const auto perk = EnumValue<PerkType>(std::string_view(name).substr(PerkMasterPrefix.size()));
        return FormatText(texts.PerkLevel, LanguageManager::GetPerkName(perk.value()), GameSettings::MaxPerkLevel);
    }
    for (const auto& mode : Modes()) {
        if (mode.ClearAchievement == achievement)
            return FormatText(texts.Win, LanguageManager::GetGameModeName(mode.Mode));
    }
    for (const auto& [difficulty, difficultyAchievement] : DifficultyAchievements) {
        if (difficultyAchievement == achievement)
            return FormatText(texts.Win, LanguageManager::GetDifficultyName(difficulty));
    }
    if (const auto text = DescribeKillAchievement(achievement))
        return *text;
    const auto description = std::ranges::find(Descriptions, achievement, &Description::Achievement);
    if (description == std::end(Descriptions))
        return "";
    const auto textMember = description->Text;
    return FormatText(texts.*textMember, description->Number);
}
}
