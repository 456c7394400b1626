#pragma once

#include "game/frame/options.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Korvane::View {
/// The pages of the options screens.
enum class OptionType : int { GameSettings, Graphics, VolumeControl, InputControl, GameData };

/// An option for which the player chooses one of a few values.
struct PlayerOption {
    struct Value {
        const char* Key;
        const std::string* Text;
    };

    OptionType Page;
    const char* Name;
    const std::string* Label;
    std::vector<Value> Values;
    std::function<int()> Get;                                             // returns the index of the current value
    std::function<void(int)> Set;                                         // applies and saves the value with this index
    std::optional<Control::MovementControl> RequiredMovementControl{};    // if set, shown only with this movement control
};

/// Returns all options in the order in which their pages show them, in the menu and in a battle.
const std::vector<PlayerOption>& PlayerOptions();
}
