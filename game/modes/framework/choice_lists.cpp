#include "game/modes/framework/choice_lists.h"

#include "engine/core/log.h"
#include "engine/scene/scenes.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/kinds/modes.h"

#include <algorithm>

namespace Korvane {
namespace {
constexpr Difficulty AllDifficulties[] = {Difficulty::Easy,      Difficulty::Normal,         Difficulty::Hard,        Difficulty::Extreme,
                                          Difficulty::Nightmare, Difficulty::UltraNightmare, Difficulty::HellsHighway};

template <class E>
E ValueAt(std::span<const E> list, int index, const char* errorText)
{
    if (index >= 0 && index < std::ssize(list))
        return list[static_cast<size_t>(index)];
    Log::Error(errorText + std::to_string(index));
    return E::None;
}

template <class E>
int IndexOf(std::span<const E> list, E value, const char* errorText)
{
    const auto found = std::ranges::find(list, value);
    if (found != list.end())
        return static_cast<int>(found - list.begin());
    Log::Error(errorText + EnumName(value));
    return 0;
}
}

std::span<const Difficulty> DifficultyUtil::Difficulties() { return AllDifficulties; }
Difficulty DifficultyUtil::GetDifficultyByIndex(int index)
{
    return ValueAt<Difficulty>(AllDifficulties, index, "Invalid Difficulty Index: ");
}
int DifficultyUtil::GetDifficultyIndex(Difficulty difficulty)
{
    return IndexOf<Difficulty>(AllDifficulties, difficulty, "Invalid Difficulty: ");
}

/// Returns the modes that can be played in a room: all that have a scene, except those of the tab `Others`.
std::span<const GameMode> GameModeUtil::RoomModes()
{
    static const auto roomModes = [] {
        std::vector<GameMode> modes;
        for (const auto& facts : Modes()) {
            const bool hasScene = Scenes::Exists(GlobalData::GetSceneNameByGameMode(facts.Mode));
            if (facts.Tab != GameModeType::Others && hasScene)
                modes.push_back(facts.Mode);
        }
        return modes;
    }();
    return roomModes;
}
GameMode GameModeUtil::GetGameModeByIndex(int index) { return ValueAt<GameMode>(RoomModes(), index, "Invalid Game Mode Index: "); }
int GameModeUtil::GetGameModeIndex(GameMode mode) { return IndexOf<GameMode>(RoomModes(), mode, "Invalid Game Mode: "); }
}
