#include "game/modes/mess/trm_mutation.h"

#include "engine/core/error.h"

namespace Korvane::MutationInfos {
namespace {
using Texts = decltype(I18N::LanguageScheme::TotallyRandomMess);
using enum TRMMutation;

constexpr MutationInfo AllEnemies[] = {
    {Enemy_Classic, &Texts::EnemyClassic, "icons/rifleman"},
    {Enemy_Skynet, &Texts::EnemySkynet, "icons/machinegunner"},
    {Enemy_Soldiers, &Texts::EnemySoldiers, "gear/hat_tacticalhelmet"},
    {Enemy_Gangsters, &Texts::EnemyGangsters, "gear/chest_moneybag"},
    {Enemy_BigGameHunters, &Texts::EnemyBigGameHunters, "gear/hat_cowboy"},
    {Enemy_Demolitionists, &Texts::EnemyDemolitionists, "icons/grenadier"},
    {Enemy_AntiTankSquad, &Texts::EnemyAntiTankSquad, "icons/antitank"},
    {Enemy_HouseCleaners, &Texts::EnemyHouseCleaners, "icons/ammorifleflame"},
    {Enemy_Zombies, &Texts::EnemyZombies, "icons/youaredead"},
    {Enemy_ZombieHorde, &Texts::EnemyZombieHorde, "icons/youaredead"},
};
constexpr bool OnlyForSinglePlay = true;
constexpr MutationInfo AllRules[] = {
    {Rule_Bombardment, &Texts::RuleBombardment, "icons/he"},
    {Rule_InfinitePower, &Texts::RuleInfinitePower, "icons/extraammo", OnlyForSinglePlay},
    {Rule_MegaHeal, &Texts::RuleMegaHeal, "icons/healthregeneration"},
    {Rule_Bomberman, &Texts::RuleBomberman, "icons/extragrenade", OnlyForSinglePlay},
    {Rule_OnTheMoon, &Texts::RuleOnTheMoon, "icons/moon"},
    {Rule_GottaGoFast, &Texts::RuleGottaGoFast, "icons/reconboots"},
    {Rule_QuadDamage, &Texts::RuleQuadDamage, "icons/extradamage"},
    {Rule_Matrix, &Texts::RuleMatrix, "icons/fasterrespawn"},
    {Rule_ZeroingFire, &Texts::RuleZeroingFire, "icons/extraaccuracy"},
    {Rule_CloseAirSupport, &Texts::RuleCloseAirSupport, "vehicles/attack_plane"},
    {Rule_AirSupport, &Texts::RuleAirSupport, "vehicles/light_gunship"},
    {Rule_HyperSpeed, &Texts::RuleHyperSpeed, "icons/reloadboost"},
    {Rule_Invisibility, &Texts::RuleInvisibility, "icons/lessvisibility"},
    {Rule_RainingRockets, &Texts::RuleRainingRockets, "icons/ammorockethe"},
};
}

std::span<const MutationInfo> Enemies() { return AllEnemies; }
std::span<const MutationInfo> Rules() { return AllRules; }

const MutationInfo& Find(std::span<const MutationInfo> infos, int mutation)
{
    const auto found = std::ranges::find(infos, static_cast<TRMMutation>(mutation), &MutationInfo::Mutation);
    if (found == infos.end())
        throw Error("Invalid TRMMutation: " + std::to_string(mutation));
    return *found;
}
}
