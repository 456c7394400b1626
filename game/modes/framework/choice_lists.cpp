#include "game/modes/framework/choice_lists.h"

#include "engine/core/log.h"
#include "game/frame/mode_table.h"
#include "game/kinds/modes.h"

#include <algorithm>

namespace Korvane {
namespace {
constexpr Difficulty Difficulties[] = {Difficulty::Easy,      Difficulty::Normal,         Difficulty::Hard,        Difficulty::Extreme,
                                       Difficulty::Nightmare, Difficulty::UltraNightmare, Difficulty::HellsHighway};

/// Those that a room can play, in the order of the menus.
const std::vector<GameMode>& RoomModes()
{
    static const auto modes = [] {
        std::vector<GameMode> all;
        for (const auto& facts : Modes()) {
            if (facts.Tab != GameModeType::Others)
                all.push_back(facts.Mode);
        }
        return all;
    }();
    return modes;
}

template <class E>
E At(std::span<const E> list, int index, const char* complaint)
{
    if (index >= 0 && index < std::ssize(list))
        return list[static_cast<size_t>(index)];
    Log::Error(complaint + std::to_string(index));
    return E::None;
}

template <class E>
int IndexOf(std::span<const E> list, E value, const char* complaint)
{
    const auto found = std::ranges::find(list, value);
    if (found != list.end())
        return static_cast<int>(found - list.begin());
    Log::Error(complaint + EnumName(value));
    return 0;
}
}

Difficulty DifficultyUtil::GetDifficultyByIndex(int index) { return At<Difficulty>(Difficulties, index, "Invalid Difficulty Index: "); }
int DifficultyUtil::GetDifficultyIndex(Difficulty difficulty)
{
    return IndexOf<Difficulty>(Difficulties, difficulty, "Invalid Difficulty: ");
}
GameMode GameModeUtil::GetGameModeByIndex(int index) { return At<GameMode>(RoomModes(), index, "Invalid Game Mode Index: "); }
int GameModeUtil::GetGameModeIndex(GameMode mode) { return IndexOf<GameMode>(RoomModes(), mode, "Invalid Game Mode: "); }
}
