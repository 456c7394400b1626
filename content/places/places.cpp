#include "content/places/places.h"

#include "engine/drawing/air.h"
#include "engine/drawing/backdrop.h"
#include "engine/drawing/sky.h"
#include "engine/drawing/sprite.h"

namespace {
/// Each place has its drawings, `places/NAME_far`, `_middle`, `_near` and `_ground`, and its own hour of the day.
struct Place {
    std::string_view Name;
    uint32_t Horizon, Middle, Top;    // the sky, from the ground up
    uint32_t Light;
    float LightStrength;
    Vec2 LightPlace;                  // in parts of the screen
    float LightSize;                  // screen units
    float Mist;                       // between the layers, 0 to 1
};
constexpr Place Table[] = {
    {"city", 0xd9c39a, 0x6d8791, 0x2f4d66, 0xffdf9a, 0.75f, {0.72f, 0.5f}, 520, 0.7f},
    {"harbour", 0xe6e2cf, 0x8fb7b9, 0x3c7286, 0xfff3cf, 0.55f, {0.22f, 0.62f}, 460, 0.55f},
    {"desert", 0xf4ddb0, 0xdcb98a, 0x7a9cb0, 0xfff0c4, 0.6f, {0.6f, 0.86f}, 560, 0.4f},
    {"forest", 0xd7e0cc, 0x9db9a8, 0x587f80, 0xf6ffe0, 0.55f, {0.35f, 0.58f}, 620, 0.85f},
    {"factory", 0xe9a565, 0xa8776a, 0x4b4759, 0xffb066, 0.7f, {0.4f, 0.42f}, 560, 0.6f},
    {"train", 0xf0b7a0, 0x9c83a8, 0x3f4672, 0xffd2b0, 0.6f, {0.82f, 0.44f}, 520, 0.6f},
    {"bunkers", 0xc9cbc2, 0x9aa3a4, 0x65727a, 0xf2f3e6, 0.4f, {0.55f, 0.75f}, 700, 0.6f},
    {"rooftop", 0xe3eef2, 0x8fc0da, 0x3a7fb0, 0xffffff, 0.5f, {0.75f, 0.8f}, 420, 0.75f},
    {"night", 0x3c4468, 0x1f2742, 0x0e1426, 0xdfe8ff, 0.35f, {0.78f, 0.82f}, 240, 0.8f},
    {"snow", 0xeadfe4, 0xa9bfd6, 0x5b7ba0, 0xffe9d6, 0.55f, {0.3f, 0.5f}, 520, 0.45f},
};

struct Layer {
    const char* Name;
    float Distance;    // as `Backdrop` has it
    float Haze;
    float Mist;        // before it, as part of the place's
    DrawOrder Order;
};
constexpr Layer Layers[] = {{"_far", 0.88f, 0.45f, 0.8f, DrawOrder::FarScenery},
                            {"_middle", 0.6f, 0.16f, 0.5f, DrawOrder::FarScenery},
                            {"_near", 0.12f, 0, 0, DrawOrder::Scenery}};

constexpr float StripWidth = 32, Margin = 16;    // units

/// The same drawing again and again, as far as the camera comes.
void AddStrips(SceneObject& on, const Drawing& drawing, float width, DrawOrder order, int level)
{
    for (float x = -Margin; x < width + Margin; x += StripWidth) {
        auto& strip = on.AddChild("Strip");
        strip.SetLocalPosition({x, 0});
        strip.Add<Sprite>(drawing, order, level);
    }
}
}

void Places::Add(SceneBuilder& scene, std::string_view name, float width)
{
    const auto place = std::find_if(std::begin(Table), std::end(Table), [&](const Place& known) { return known.Name == name; });
    if (place == std::end(Table))
        throw Error("There is no place \"" + std::string(name) + "\"");
    const auto sky = scene.Add("Sky").Add<Sky>();
    sky->m_Horizon = Color::Hex(place->Horizon);
    sky->m_Middle = Color::Hex(place->Middle);
    sky->m_Top = Color::Hex(place->Top);
    sky->m_Light = Color::Hex(place->Light, place->LightStrength);
    sky->m_LightPlace = place->LightPlace;
    sky->m_LightSize = place->LightSize;

    auto& clouds = scene.Add("Clouds");
    clouds.Add<Backdrop>(0.95f, sky->m_Horizon, 0.0f);
    AddStrips(clouds, Drawing("places/clouds"), width * 0.05f, DrawOrder::Sky, 1);
    int level = 0;
    for (const auto& layer : Layers) {
        auto& behind = scene.Add(std::string(name) + layer.Name);
        behind.Add<Backdrop>(layer.Distance, sky->m_Horizon, layer.Haze);
        AddStrips(behind, Drawing("places/" + behind.Name()), width * (1 - layer.Distance), layer.Order, level++);
        if (layer.Mist > 0)
            scene.Add("Air").Add<Air>(*sky, layer.Mist * place->Mist, layer.Order, level++);
    }
    AddStrips(scene.Add("GroundStrips"), Drawing("places/" + std::string(name) + "_ground"), width, DrawOrder::Scenery, 2);
}

std::vector<std::string> Places::Names()
{
    std::vector<std::string> names;
    for (const auto& place : Table)
        names.emplace_back(place.Name);
    return names;
}
