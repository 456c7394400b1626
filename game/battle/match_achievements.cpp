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

constexpr std::pair<Difficulty, Achievement> DifficultyHonours[] = {
    {Difficulty::Hard, Achievement::Hardcore},
    {Difficulty::Extreme, Achievement::Extreme},
    {Difficulty::Nightmare, Achievement::Nightmare},
    {Difficulty::UltraNightmare, Achievement::UltraNightmare},
    {Difficulty::HellsHighway, Achievement::HellsHighway},
};

/// For the kills of a life: achievements that follow each other, one for each number.
struct KillHonour {
    int PlayerData::* Kills;
    std::span<const int> Needed;
    Achievement First;
    std::string Texts::* Text;
    WeaponType Weapon = WeaponType::Uncategorized;    // of `KillWith`
};
constexpr int Crowds[] = {250, 500, 1000, 2000, 5000}, Mastery[] = {500, 1000}, Grenades[] = {100}, SentryGuns[] = {500};
const KillHonour KillHonours[] = {
    {&PlayerData::totalZombieKills, Crowds, Achievement::ZombieSlayer1, &Texts::KillZombies},
    {&PlayerData::totalHumanKills, Crowds, Achievement::Massacre1, &Texts::KillSoldiers},
    {&PlayerData::killedPistol, Mastery, Achievement::HandgunExpert, &Texts::KillWith, WeaponType::Pistol},
    {&PlayerData::killedSMG, Mastery, Achievement::SMGExpert, &Texts::KillWith, WeaponType::SMG},
    {&PlayerData::killedShotgun, Mastery, Achievement::ShotgunExpert, &Texts::KillWith, WeaponType::Shotgun},
    {&PlayerData::killedAssaultRifle, Mastery, Achievement::AssaultRifleExpert, &Texts::KillWith, WeaponType::AssaultRifle},
    {&PlayerData::killedLMG, Mastery, Achievement::LMGExpert, &Texts::KillWith, WeaponType::LMG},
    {&PlayerData::killedDMR, Mastery, Achievement::DMRExpert, &Texts::KillWith, WeaponType::DMR},
    {&PlayerData::killedSniperRifle, Mastery, Achievement::SniperRifleExpert, &Texts::KillWith, WeaponType::SniperRifle},
    {&PlayerData::killedGrenadeLauncher, Mastery, Achievement::GrenadeLauncherExpert, &Texts::KillWith, WeaponType::GrenadeLauncher},
    {&PlayerData::killedRocketLauncher, Mastery, Achievement::RocketLauncherExpert, &Texts::KillWith, WeaponType::RocketLauncher},
    {&PlayerData::killedHeavyWeapon, Mastery, Achievement::HeavyWeaponExpert, &Texts::KillWith, WeaponType::HeavyWeapon},
    {&PlayerData::killedFlameWeapon, Mastery, Achievement::FlameWeaponExpert, &Texts::KillWith, WeaponType::FlameWeapon},
    {&PlayerData::killedHandGrenade, Grenades, Achievement::PineAppleSuprise, &Texts::KillWithGrenades},
    {&PlayerData::killedSentryGun, SentryGuns, Achievement::AintThatACuteLittle, &Texts::KillWithSentryGuns},
};

/// What is honoured where it is done. The texts of some name a number.
struct Deed {
    Achievement Honour;
    std::string Texts::* Text;
    int Number = 0;
};
const Deed Deeds[] = {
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

constexpr std::string_view PerkMaster = "PerkMaster";    // and the perk: each has its own

Achievement After(Achievement first, size_t steps) { return static_cast<Achievement>(static_cast<size_t>(first) + steps); }

void AddClearHonours(std::vector<Achievement>& earned, const MatchEnd& match)
{
    const auto* mode = FindFacts(match.GameMode);
    if (mode && mode->Honour)
        earned.push_back(*mode->Honour);
    if (match.WentLoud)
        earned.push_back(Achievement::StealthIsAnOption);
    for (const auto& [difficulty, honour] : DifficultyHonours) {
        if (difficulty == match.Difficulty)
            earned.push_back(honour);
    }
}
}

std::vector<Achievement> EarnedAchievements(const MatchEnd& match, const PlayerData& profile, const PerkData& perk)
{
    std::vector<Achievement> earned;
    if (match.HasLeveledUp)
        earned.push_back(Achievement::LevelUp);
    const auto mastery = EnumValue<Achievement>(std::string(PerkMaster) + EnumName(perk.perkType));
    if (mastery && perk.level >= GameSettings::MaxPerkLevel)
        earned.push_back(*mastery);
    if (match.IsCleared)
        AddClearHonours(earned, match);
    for (const auto& honour : KillHonours) {
        for (size_t i = 0; i < honour.Needed.size(); ++i) {
            if (profile.*honour.Kills >= honour.Needed[i])
                earned.push_back(After(honour.First, i));
        }
    }
    if (perk.HasPrivilege())
        earned.push_back(Achievement::Privilege);
    return earned;
}

std::string HowToEarn(Achievement achievement)
{
    const auto& texts = LanguageManager::Data().achievements;
    const std::string name = EnumName(achievement);
    if (name.starts_with(PerkMaster)) {
        const auto perk = EnumValue<PerkType>(std::string_view(name).substr(PerkMaster.size()));
        return FormatText(texts.PerkLevel, LanguageManager::GetPerkName(perk.value()), GameSettings::MaxPerkLevel);
    }
    for (const auto& mode : Modes()) {
        if (mode.Honour == achievement)
            return FormatText(texts.Win, LanguageManager::GetGameModeName(mode.Mode));
    }
    for (const auto& [difficulty, honour] : DifficultyHonours) {
        if (honour == achievement)
            return FormatText(texts.Win, LanguageManager::GetDifficultyName(difficulty));
    }
    for (const auto& honour : KillHonours) {
        const auto step = static_cast<size_t>(achievement) - static_cast<size_t>(honour.First);    // huge for those before it
        if (step < honour.Needed.size()) {
            const bool isWithWeapon = honour.Weapon != WeaponType::Uncategorized;
            return FormatText(texts.*honour.Text, honour.Needed[step],
                              isWithWeapon ? View::WeaponTexts::GetWeaponCategoryText(honour.Weapon) : "");
        }
    }
    const auto deed = std::ranges::find(Deeds, achievement, &Deed::Honour);
    return deed == std::end(Deeds) ? "" : FormatText(texts.*deed->Text, deed->Number);
}
}
