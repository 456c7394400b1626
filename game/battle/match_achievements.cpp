#include "game/battle/match_achievements.h"

#include "engine/core/enum_name.h"
#include "game/frame/mode_table.h"

namespace Korvane {
namespace {
constexpr std::pair<Difficulty, Achievement> DifficultyHonours[] = {
    {Difficulty::Hard, Achievement::Hardcore},
    {Difficulty::Extreme, Achievement::Extreme},
    {Difficulty::Nightmare, Achievement::Nightmare},
    {Difficulty::UltraNightmare, Achievement::UltraNightmare},
    {Difficulty::HellsHighway, Achievement::HellsHighway},
};

struct KillHonour {
    int PlayerData::*Kills;
    int Needed;
    Achievement Earned;
};
constexpr KillHonour KillHonours[] = {
    {&PlayerData::totalZombieKills, 250, Achievement::ZombieSlayer1},
    {&PlayerData::totalZombieKills, 500, Achievement::ZombieSlayer2},
    {&PlayerData::totalZombieKills, 1000, Achievement::ZombieSlayer3},
    {&PlayerData::totalZombieKills, 2000, Achievement::ZombieSlayer4},
    {&PlayerData::totalZombieKills, 5000, Achievement::ZombieSlayer5},
    {&PlayerData::totalHumanKills, 250, Achievement::Massacre1},
    {&PlayerData::totalHumanKills, 500, Achievement::Massacre2},
    {&PlayerData::totalHumanKills, 1000, Achievement::Massacre3},
    {&PlayerData::totalHumanKills, 2000, Achievement::Massacre4},
    {&PlayerData::totalHumanKills, 5000, Achievement::Massacre5},
    {&PlayerData::killedPistol, 500, Achievement::HandgunExpert},
    {&PlayerData::killedPistol, 1000, Achievement::HandgunMaster},
    {&PlayerData::killedSMG, 500, Achievement::SMGExpert},
    {&PlayerData::killedSMG, 1000, Achievement::SMGMaster},
    {&PlayerData::killedShotgun, 500, Achievement::ShotgunExpert},
    {&PlayerData::killedShotgun, 1000, Achievement::ShotgunMaster},
    {&PlayerData::killedAssaultRifle, 500, Achievement::AssaultRifleExpert},
    {&PlayerData::killedAssaultRifle, 1000, Achievement::AssaultRifleMaster},
    {&PlayerData::killedLMG, 500, Achievement::LMGExpert},
    {&PlayerData::killedLMG, 1000, Achievement::LMGMaster},
    {&PlayerData::killedDMR, 500, Achievement::DMRExpert},
    {&PlayerData::killedDMR, 1000, Achievement::DMRMaster},
    {&PlayerData::killedSniperRifle, 500, Achievement::SniperRifleExpert},
    {&PlayerData::killedSniperRifle, 1000, Achievement::SniperRifleMaster},
    {&PlayerData::killedGrenadeLauncher, 500, Achievement::GrenadeLauncherExpert},
    {&PlayerData::killedGrenadeLauncher, 1000, Achievement::GrenadeLauncherMaster},
    {&PlayerData::killedRocketLauncher, 500, Achievement::RocketLauncherExpert},
    {&PlayerData::killedRocketLauncher, 1000, Achievement::RocketLauncherMaster},
    {&PlayerData::killedHeavyWeapon, 500, Achievement::HeavyWeaponExpert},
    {&PlayerData::killedHeavyWeapon, 1000, Achievement::HeavyWeaponMaster},
    {&PlayerData::killedFlameWeapon, 500, Achievement::FlameWeaponExpert},
    {&PlayerData::killedFlameWeapon, 1000, Achievement::FlameWeaponMaster},
    {&PlayerData::killedHandGrenade, 100, Achievement::PineAppleSuprise},
    {&PlayerData::killedSentryGun, 500, Achievement::AintThatACuteLittle},
};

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
    const auto mastery = EnumValue<Achievement>("PerkMaster" + EnumName(perk.perkType));    // each perk has its own
    if (mastery && perk.level >= GameSettings::MaxPerkLevel)
        earned.push_back(*mastery);
    if (match.IsCleared)
        AddClearHonours(earned, match);
    for (const auto& honour : KillHonours) {
        if (profile.*honour.Kills >= honour.Needed)
            earned.push_back(honour.Earned);
    }
    if (perk.HasPrivilege())
        earned.push_back(Achievement::Privilege);
    return earned;
}
}
