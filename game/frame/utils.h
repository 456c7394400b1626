#pragma once

#include "engine/core/math.h"

#include <string>
#include <string_view>

class SceneObject;

namespace Korvane {
namespace Utils {
/// Not clamped.
float Remap(float from, float fromMin, float fromMax, float toMin, float toMax);

void RemoveAllChildren(SceneObject& container);
void HideAllChildren(SceneObject& container);
}

namespace ColorUtil {
/// Six or eight hexadecimal digits, with or without "#" or "0x"; anything else is an error.
Color HexToColor(std::string_view hexColor);
}
}
