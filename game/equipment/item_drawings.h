#pragma once

#include "engine/drawing/drawing.h"

namespace Korvane {
struct Item;

/// Small, for lists and slots: "icons/glock17".
Drawing ItemIcon(const Item& item);
/// As a figure holds it: "weapons/glock17".
Drawing ItemInHand(const Item& item);
}
