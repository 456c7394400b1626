#pragma once

#include "engine/drawing/drawing.h"

#include <string>

namespace Korvane {
struct ItemEntry;

/// Returns the name in lower case, as the files of drawings are named: "glock17" for "Glock17".
std::string DrawingName(std::string_view name);

/// Returns the drawing of an item that a figure wears, for example "gear/hat_cowboy".
Drawing WornDrawing(const ItemEntry& item);
/// Returns the drawing for lists and slots. For weapons, gear, and gadgets that are visible on a weapon, this is the same drawing as in
/// battle. All other items have one in "icons".
Drawing ItemIcon(const ItemEntry& item);
/// Returns the name of the drawing of an item in a figure's hand, for example "weapons/glock17" or "icons/frag".
std::string InHandDrawingName(const ItemEntry& item);
Drawing InHandDrawing(const ItemEntry& item);
}
