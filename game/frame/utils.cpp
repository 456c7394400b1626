#include "game/frame/utils.h"

#include "engine/core/error.h"
#include "engine/scene/scene_object.h"

#include <charconv>
#include <optional>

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

namespace {
void RemoveAll(std::string& text, std::string_view part)
{
    for (size_t at = text.find(part); at != text.npos; at = text.find(part))
        text.erase(at, part.size());
}

/// Reads the two hexadecimal digits at `position`. Returns nullopt if they are missing or invalid.
std::optional<int> ReadHexByte(std::string_view text, size_t position)
{
    if (text.size() < position + 2)
        return std::nullopt;
    const char* begin = text.data() + position;
    const char* end = begin + 2;
    constexpr int Hexadecimal = 16;
    unsigned value = 0;    // not signed, because `from_chars` would then accept "-f"
    const bool isValid = std::from_chars(begin, end, value, Hexadecimal).ptr == end;
    return isValid ? std::optional(static_cast<int>(value)) : std::nullopt;
}
}

/// Reads a color like "#RRGGBB", "0xRRGGBB" or "RRGGBBAA". Throws an `Error` if one of the channels isn't a hexadecimal number.
Color ColorUtil::HexToColor(std::string_view hexColor)
{
    std::string digits(hexColor);
    RemoveAll(digits, "0x");
    RemoveAll(digits, "#");
    const auto readChannel = [&](size_t position) {
        const auto value = ReadHexByte(digits, position);
        if (!value)
            throw Error("Not a color: \"" + std::string(hexColor) + "\"");
        return static_cast<float>(*value) / 255.0f;
    };
    const float alpha = digits.size() == 8 ? readChannel(6) : 1.0f;
    return {readChannel(0), readChannel(2), readChannel(4), alpha};
}
}
