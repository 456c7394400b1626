#pragma once

#include "game/frame/options.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Korvane::View {
/// The pages of the options.
enum class OptionType : int { GameSettings, Graphics, VolumeControl, InputControl, GameData };

/// An option that the player sets by choosing one of a few values. The index of the value is what is stored.
struct PlayerOption {
    struct Value {
        const char* Key;
        const std::string* Text;
    };

    OptionType Page;
    const char* Name;
    const std::string* Label;
    std::vector<Value> Values;
    std::function<int()> Get;
    std::function<void(int)> Set;                          // takes effect at once, and is kept for the next runs
    std::optional<Control::MovementControl> OnlyWith{};    // there is nothing to choose with the other one
};

/// All of them, in the order in which they stand on their pages. The menu and the battle show the same.
const std::vector<PlayerOption>& PlayerOptions();
}
