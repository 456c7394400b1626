#pragma once

#include "engine/core/math.h"

#include <string>
#include <string_view>

class SceneObject;

namespace Korvane {
namespace Utils {
/// Maps `from` linearly from one range to another. The result isn't clamped to `toMin` and `toMax`.
float Remap(float from, float fromMin, float fromMax, float toMin, float toMax);

void RemoveAllChildren(SceneObject& container);
void HideAllChildren(SceneObject& container);
}

namespace ColorUtil {
/// Reads a color with six or eight hexadecimal digits, with or without "#" or "0x". Throws an `Error` if the text isn't a color.
Color HexToColor(std::string_view hexColor);
}
}
