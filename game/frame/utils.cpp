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

Color ColorUtil::HexToColor(std::string_view hexColor)
{
    std::string digits(hexColor);
    for (const std::string_view prefix : {"0x", "#"}) {
        for (size_t at = digits.find(prefix); at != digits.npos; at = digits.find(prefix))
            digits.erase(at, prefix.size());
    }
    const auto part = [&](size_t at) {
        int value = 0;
        const char* end = digits.data() + at + 2;
        if (digits.size() < at + 2 || std::from_chars(digits.data() + at, end, value, 16).ptr != end)
            throw Error("Not a colour: \"" + std::string(hexColor) + "\"");
        return static_cast<float>(value) / 255.0f;
    };
    return {part(0), part(2), part(4), digits.size() == 8 ? part(6) : 1.0f};
}
}
