#pragma once

#include "game/menus/options_base.h"

namespace Korvane::View {
/// The options in a paused battle.
class InGameOptionsView : public OptionsBase {};
}
