#pragma once

#include "engine/drawing/drawing.h"

#include <string>

namespace Korvane {
struct ItemEntry;

/// What the drawings of a value with this name are called: "glock17".
std::string DrawingName(std::string_view name);

/// What a figure wears: "gear/hat_cowboy".
Drawing ItemWorn(const ItemEntry& item);
/// For lists and slots. Weapons, mounted gadgets and gear are shown as they are; everything else has a picture in
/// "icons".
Drawing ItemIcon(const ItemEntry& item);
/// As a figure holds it: "weapons/glock17", "icons/frag".
std::string InHandDrawingName(const ItemEntry& item);
Drawing ItemInHand(const ItemEntry& item);
}
