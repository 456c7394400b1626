#pragma once

#include "game/menus/view_base.h"

namespace Korvane::View {
/// What is new in this version. It stands on the screen.
class PatchNotesView : public ViewBase {};
}
