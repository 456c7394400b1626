#pragma once

#include "game/menus/options_base.h"

namespace Korvane::View {
/// The options in the pause menu of a battle.
class InGameOptionsView : public OptionsBase {};
}
