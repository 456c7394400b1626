#pragma once

#include "game/frame/language_scheme.h"

#include <span>

namespace Korvane {
// clang-format off
/// What the slot machine of `TotallyRandomMess` (TRM) can choose for a wave: the enemies, and rules that change the match. The master sends
/// the values to all machines.
enum class TRMMutation : int {
    Unknown = -1,
    Enemy_Zombies = 0, Enemy_Classic, Enemy_Skynet, Enemy_Soldiers, Enemy_Gangsters, Enemy_BigGameHunters, Enemy_Demolitionists,
    Enemy_AntiTankSquad, Enemy_ZombieHorde, Enemy_HouseCleaners,
    Rule_Bombardment = 100, Rule_InfinitePower, Rule_MegaHeal, Rule_Bomberman, Rule_OnTheMoon, Rule_GottaGoFast, Rule_QuadDamage,
    Rule_Matrix, Rule_ZeroingFire, Rule_CloseAirSupport, Rule_AirSupport, Rule_HyperSpeed, Rule_Invisibility, Rule_RainingRockets
};
// clang-format on

/// How a reel of the slot machine shows a mutation.
struct MutationInfo {
    TRMMutation Mutation;
    std::string decltype(I18N::LanguageScheme::TotallyRandomMess)::* Name;
    const char* Icon;
    bool IsOnlyForSinglePlay = false;
};
namespace MutationInfos {
/// Returns the kinds of enemies. Each wave has one of them, chosen at random. The phase with the same index in `ArenaMode::Phases`
/// describes it.
std::span<const MutationInfo> Enemies();
std::span<const MutationInfo> Rules();
/// Returns the info of the mutation with this number. Raises an error if `infos` doesn't contain it.
const MutationInfo& Find(std::span<const MutationInfo> infos, int mutation);
}
}
