#include "game/modes/framework/choice_lists.h"

#include "engine/core/log.h"

#include <algorithm>

namespace Korvane {
namespace {
constexpr Difficulty Difficulties[] = {Difficulty::Easy,      Difficulty::Normal,         Difficulty::Hard,        Difficulty::Extreme,
                                       Difficulty::Nightmare, Difficulty::UltraNightmare, Difficulty::HellsHighway};

/// Against soldiers first, then missions, then against the dead.
constexpr GameMode Modes[] = {
    GameMode::Bodycount,        GameMode::GunGame,           GameMode::Onslaught,        GameMode::Termination,
    GameMode::TotallyRandomMess, GameMode::PublicEnemy,      GameMode::EliteBodycount,   GameMode::PublicTermination,
    GameMode::KillingField,     GameMode::TrainAssault,      GameMode::WaveDefense,      GameMode::PilotRescue,
    GameMode::Siege,            GameMode::Pursuit,           GameMode::VIPEscort,        GameMode::FrontLine,
    GameMode::ArmoredStrike,    GameMode::Stronghold,        GameMode::Overlord,         GameMode::Extermination,
    GameMode::BaseInfiltration, GameMode::Assassination,     GameMode::Sabotage,         GameMode::SearchAndDestroy,
    GameMode::ZombieInvasion,   GameMode::ZombieGunGame,     GameMode::TrainAssaultZ,    GameMode::WaveDefenseZ,
    GameMode::FrontLineZ,       GameMode::PilotRescueZ,      GameMode::SiegeZ,           GameMode::ZombieStreet,
    GameMode::UrbanDefenseZ,
};

template <class E, size_t Count>
E At(const E (&list)[Count], int index, const char* complaint)
{
    if (index >= 0 && index < static_cast<int>(Count))
        return list[index];
    Log::Error(complaint + std::to_string(index));
    return E::None;
}

template <class E, size_t Count>
int IndexOf(const E (&list)[Count], E value, const char* complaint)
{
    const auto* found = std::ranges::find(list, value);
    if (found != std::end(list))
        return static_cast<int>(found - list);
    Log::Error(complaint + EnumName(value));
    return 0;
}
}

Difficulty DifficultyUtil::GetDifficultyByIndex(int index) { return At(Difficulties, index, "Invalid Difficulty Index: "); }
int DifficultyUtil::GetDifficultyIndex(Difficulty difficulty) { return IndexOf(Difficulties, difficulty, "Invalid Difficulty: "); }
GameMode GameModeUtil::GetGameModeByIndex(int index) { return At(Modes, index, "Invalid Game Mode Index: "); }
int GameModeUtil::GetGameModeIndex(GameMode mode) { return IndexOf(Modes, mode, "Invalid Game Mode: "); }
}
