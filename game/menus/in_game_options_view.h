#pragma once

#include "game/menus/options_base.h"

namespace Korvane::View {
class InGameOptionsView : public OptionsBase {};
}
