#pragma once

#include "game/menus/view_base.h"

namespace Korvane::View {
/// The list of changes in each version. Its texts are part of the screen, so there is nothing to do here.
class PatchNotesView : public ViewBase {};
}
