#include "game/frame/utils.h"

#include "engine/core/error.h"
#include "engine/scene/scene_object.h"

#include <charconv>

namespace Korvane {
float Utils::Remap(float from, float fromMin, float fromMax, float toMin, float toMax)
{
    return toMin + (from - fromMin) / (fromMax - fromMin) * (toMax - toMin);
}

void Utils::RemoveAllChildren(SceneObject& container)
{
    for (const auto& child : container.Children())
        child->Destroy();
}

void Utils::HideAllChildren(SceneObject& container)
{
    for (const auto& child : container.Children())
        child->SetActive(false);
}

/// Reads a color like "RRGGBB" or "RRGGBBAA". Ignores "#" and "0x" anywhere in the text. Throws an `Error` if one of the channels isn't a
/// hexadecimal number.
Color ColorUtil::HexToColor(std::string_view hexColor)
{
    std::string digits(hexColor);
    for (const std::string_view prefix : {"0x", "#"}) {
        for (size_t at = digits.find(prefix); at != digits.npos; at = digits.find(prefix))
            digits.erase(at, prefix.size());
    }
    const auto readChannel = [&](size_t position) {
        constexpr int Hexadecimal = 16;
        int value = 0;
        const char* end = digits.data() + position + 2;
        const bool isValid = digits.size() >= position + 2 && std::from_chars(digits.data() + position, end, value, Hexadecimal).ptr == end;
        if (!isValid)
            throw Error("Not a color: \"" + std::string(hexColor) + "\"");
        return static_cast<float>(value) / 255.0f;
    };
    const float alpha = digits.size() == 8 ? readChannel(6) : 1.0f;
    return {readChannel(0), readChannel(2), readChannel(4), alpha};
}
}
