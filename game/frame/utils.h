#pragma once

#include "engine/core/math.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

class SceneObject;

namespace Extensions {
/// A whole number from 0 to below `count`, from a source of its own: shuffling doesn't disturb the shared one.
size_t DrawForShuffle(size_t count);

template <class List>
void Shuffle(List& list)
{
    for (size_t n = list.size(); n >= 2; --n) {
        using std::swap;
        swap(list[DrawForShuffle(n)], list[n - 1]);
    }
}
}

namespace Korvane {
namespace Utils {
/// Not clamped.
float Remap(float from, float fromMin, float fromMax, float toMin, float toMax);

void RemoveAllChildren(SceneObject& container);
void ShowAllChildren(SceneObject& container);
void HideAllChildren(SceneObject& container);
}

namespace ColorUtil {
/// Six or eight hexadecimal digits, with or without "#" or "0x"; anything else is an error.
Color HexToColor(std::string_view hexColor);
}
}
