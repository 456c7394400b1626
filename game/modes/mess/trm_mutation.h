#pragma once

#include "game/frame/language_scheme.h"

#include <span>

namespace Korvane {
// clang-format off
/// What a wave draws: who comes, and how it is played. Players in a room tell each other the numbers.
enum class TRMMutation : int {
    Unknown = -1,
    Enemy_Zombies = 0, Enemy_Classic, Enemy_Skynet, Enemy_Soldiers, Enemy_Gangsters, Enemy_BigGameHunters, Enemy_Demolitionists,
    Enemy_AntiTankSquad, Enemy_ZombieHorde, Enemy_HouseCleaners,
    Rule_Bombardment = 100, Rule_InfinitePower, Rule_MegaHeal, Rule_Bomberman, Rule_OnTheMoon, Rule_GottaGoFast, Rule_QuadDamage, Rule_Matrix,
    Rule_ZeroingFire, Rule_CloseAirSupport, Rule_AirSupport, Rule_HyperSpeed, Rule_Invisibility, Rule_RainingRockets
};
// clang-format on

struct MutationFace {
    TRMMutation Mutation;
    std::string decltype(I18N::LanguageScheme::TotallyRandomMess)::* Name;
    const char* Icon;
    bool IsForOneAlone = false;
};
namespace MutationFaces {
/// In the order of the mode's phases.
std::span<const MutationFace> Enemies();
std::span<const MutationFace> Rules();
/// Raises an error if none of these has the number.
const MutationFace& Find(std::span<const MutationFace> faces, int mutation);
}
}
