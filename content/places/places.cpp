#include "content/places/places.h"

#include "content/places/air.h"
#include "content/places/drift.h"
#include "content/places/hour_sprite.h"
#include "content/places/landmarks.h"
#include "content/places/lightning.h"
#include "content/places/orb.h"
#include "content/places/sky.h"
#include "content/places/weather.h"
#include "engine/drawing/backdrop.h"

namespace Korvane {
namespace {
enum class Falls : uint8_t { Nothing, Rain, Drizzle, Thunder, Storm, Snow, Ash, Dust, Headwind, SnowInHeadwind };

constexpr const char *Outside = "OutsideAmbientSound", *City = "CityAmbientSound", *Factory = "FactoryAmbientSound",
                     *Train = "TrainAmbientSound", *ByMode = nullptr;    // where one goes in and out of houses

/// Each place has its own hour of the day. Several may share their drawings, `places/DRAWINGS_far`, `_middle`, `_near` and
/// `_ground`; then sky, light and weather tell them apart.
struct Place {
    std::string_view Name, Drawings;
    const char* Ambience;             // the sound that fills it
    uint32_t Horizon, Middle, Top;    // the sky, from the ground up
    uint32_t Light;
    float LightStrength;
    Vec2 LightPlace;              // in parts of the screen
    float LightSize;              // screen units
    float Mist;                   // between the layers, 0 to 1
    std::string_view Clouds;      // `places/clouds_...`
    std::string_view Orb = {};    // what stands in the light: `places/orb_...`
    uint32_t Hour = 0xffffff;     // falls on all scenery but on its parts "lights"
    Falls Weather = Falls::Nothing;
    std::string_view Also = {};            // one more layer before the near one, which only this hour has
    float Speed = 0;                       // units a second at which the land passes a train
    std::string_view Lights = "lights";    // as `Hour` has it
};
// clang-format off
constexpr Place Table[] = {
    {"city", "city", City, 0xd9c39a, 0x6d8791, 0x2f4d66, 0xffdf9a, 0.75f, {0.72f, 0.5f}, 520, 0.7f, "bars"},
    {"city_evening", "city", City, 0xd98a6a, 0x6b4a72, 0x1f2048, 0xff9a62, 0.6f, {0.2f, 0.34f}, 560, 0.55f, "streaks", "", 0x8f83b0, Falls::Nothing, "city_signals"},
    {"city_storm", "city", City, 0x9aa3a0, 0x4b5560, 0x1a2028, 0xc9d2d0, 0.25f, {0.5f, 0.3f}, 600, 0.5f, "storm", "", 0x8d9aa6, Falls::Storm},
    {"city_christmas", "city", City, 0xf3c9b4, 0x2f5488, 0x10244a, 0xffe0a0, 0.6f, {0.4f, 0.3f}, 520, 0.7f, "bars", "", 0x9fb0dc, Falls::Snow, "city_snowdrifts"},
    {"city_halloween", "city", City, 0xffa24a, 0x8f3340, 0x1a0f28, 0xffb45c, 0.8f, {0.5f, 0.22f}, 620, 0.7f, "bars", "", 0xd88a78, Falls::Ash},
    {"harbour", "harbour", City, 0xe6e2cf, 0x8fb7b9, 0x3c7286, 0xfff3cf, 0.55f, {0.22f, 0.62f}, 460, 0.55f, "heaps", "sun"},
    {"desert", "desert", Outside, 0xf4ddb0, 0xdcb98a, 0x7a9cb0, 0xfff0c4, 0.6f, {0.6f, 0.86f}, 560, 0.4f, "none", "sun"},
    {"desert_evening", "desert", Outside, 0xff9a58, 0xc8566a, 0x3f2f6a, 0xffc070, 0.8f, {0.8f, 0.3f}, 560, 0.55f, "streaks", "sunset", 0xd08a80, Falls::Dust},
    {"forest", "forest", Outside, 0xe2efb8, 0x9ccfb0, 0x4a9aa8, 0xfffbd0, 0.65f, {0.35f, 0.8f}, 620, 0.5f, "heaps", "", 0xf4ffd8},
    {"forest_fog", "forest", Outside, 0xd3d8d4, 0xb4bfbf, 0x8b9a9e, 0xffffff, 0.4f, {0.6f, 0.55f}, 700, 1.0f, "none", "", 0xb8c4c4, Falls::Nothing, "forest_torches"},
    {"forest_night", "forest", Outside, 0x4f8a5c, 0x1c4038, 0x081a1c, 0xc8ffb0, 0.5f, {0.7f, 0.74f}, 460, 0.6f, "veil", "moon_green", 0x4a7468},
    {"factory", "factory", Factory, 0xe9a565, 0xa8776a, 0x4b4759, 0xffb066, 0.7f, {0.4f, 0.42f}, 560, 0.6f, "bars"},
    {"factory_snow", "factory", ByMode, 0x6a5a6e, 0x2f3350, 0x12162c, 0xff8a4a, 0.55f, {0.3f, 0.24f}, 520, 0.5f, "veil", "", 0x6f7ca6, Falls::Snow, "factory_snowdrifts"},
    {"factory_night", "factory", Factory, 0x3f6470, 0x1b3442, 0x0a1620, 0x9fe0e0, 0.3f, {0.84f, 0.6f}, 420, 0.5f, "stars", "", 0x4f7688, Falls::Nothing, "factory_lamps"},
    {"train", "train", Outside, 0xf0b7a0, 0x9c83a8, 0x3f4672, 0xffd2b0, 0.6f, {0.82f, 0.44f}, 520, 0.6f, "streaks"},
    {"bunkers", "bunkers", Outside, 0xc9cbc2, 0x9aa3a4, 0x65727a, 0xf2f3e6, 0.4f, {0.55f, 0.75f}, 700, 0.6f, "veil", "", 0xffffff, Falls::Rain},
    {"rooftop", "rooftop", City, 0xe3eef2, 0x8fc0da, 0x3a7fb0, 0xffffff, 0.5f, {0.75f, 0.8f}, 420, 0.75f, "heaps", "sun"},
    {"night", "night", City, 0x3c4468, 0x1f2742, 0x0e1426, 0xdfe8ff, 0.35f, {0.78f, 0.82f}, 240, 0.8f, "stars", "moon"},
    {"night_rain", "night", City, 0x5a3458, 0x2c1a3a, 0x120c1e, 0xff8ad0, 0.22f, {0.3f, 0.3f}, 560, 0.8f, "veil", "", 0x9a8ab4, Falls::Storm},
    {"night_drizzle", "night", City, 0x6f93a0, 0x34566c, 0x14283c, 0xbfe8f0, 0.3f, {0.16f, 0.32f}, 620, 0.9f, "streaks", "", 0x8fb0c0, Falls::Drizzle},
    {"snow", "snow", Outside, 0xdfe4e6, 0xb9c6ce, 0x8a9caa, 0xffffff, 0.35f, {0.62f, 0.7f}, 560, 0.6f, "veil", "", 0xdde6ee, Falls::Snow},
    {"quay", "quay", City, 0xa8c6c2, 0x3f7088, 0x14263d, 0xff9a45, 0.75f, {0.84f, 0.3f}, 640, 0.6f, "streaks", "", 0xffffff, Falls::Ash},
    {"causeway", "causeway", Outside, 0x93acae, 0x2c4856, 0x0b1420, 0xe4f2f0, 0.5f, {0.3f, 0.76f}, 520, 0.9f, "veil", "moon_white"},
    {"wheat", "wheat", Outside, 0xffdf98, 0x9a9784, 0x28323e, 0xffd67a, 0.8f, {0.46f, 0.36f}, 640, 0.45f, "storm", "sunset", 0xffffff, Falls::Thunder},
    {"beach", "beach", Outside, 0x70788e, 0x24384e, 0x0a1222, 0xff5a48, 0.5f, {0.8f, 0.24f}, 520, 0.8f, "veil"},
    {"valley", "valley", Outside, 0x2f7468, 0x103634, 0x040a0c, 0xe8ffe6, 0.08f, {0.2f, 0.56f}, 520, 0.6f, "storm", "", 0xffffff, Falls::Rain},
    {"coast", "coast", Outside, 0xf5e2b8, 0x8fb5b2, 0x2f6478, 0xffefb8, 0.8f, {0.32f, 0.46f}, 640, 0.6f, "bars", "sunset"},
    {"coast_night", "coast", Outside, 0x5f7f88, 0x1d3a4a, 0x08121e, 0xd0e8ee, 0.4f, {0.62f, 0.72f}, 460, 0.9f, "veil", "moon", 0x5c7a90},
    {"rails", "rails", Train, 0xd98a90, 0x5a4384, 0x0b0f26, 0xffb89a, 0.6f, {0.74f, 0.28f}, 560, 0.5f, "stars", "", 0xffffff, Falls::Headwind, "", 24},
    {"rails_snow", "rails_snow", Train, 0xf0eeea, 0xb8ccd8, 0x7898b0, 0xffe8c8, 0.6f, {0.24f, 0.3f}, 600, 0.8f, "veil", "", 0xffffff, Falls::SnowInHeadwind, "", 9},
    {"estate", "estate", ByMode, 0x44557a, 0x1c2745, 0x0a1020, 0x9fc0ff, 0.22f, {0.6f, 0.3f}, 620, 0.5f, "storm", "", 0xffffff, Falls::Rain},
    {"estate_dawn", "estate", ByMode, 0x8f5a5a, 0x3a2c44, 0x100c1a, 0xff6a52, 0.4f, {0.3f, 0.24f}, 560, 0.7f, "streaks", "", 0x8a7488, Falls::Nothing, "", 0, "emergency"},
    {"canyon", "canyon", Outside, 0xfbe4b4, 0x6fb8cc, 0x174a86, 0xfff3c8, 0.65f, {0.29f, 0.7f}, 560, 0.5f, "heaps", "sun"},
    {"yard", "yard", Factory, 0xff9a52, 0xb0505a, 0x3a2448, 0xffb45a, 0.85f, {0.5f, 0.34f}, 620, 0.5f, "bars", "sunset"},
    {"sawmill", "sawmill", Factory, 0xa8c090, 0x6d8f7c, 0x2c4a48, 0xf0f4b0, 0.45f, {0.66f, 0.5f}, 520, 1.0f, "veil"},
    {"crossing", "crossing", City, 0xffdcc0, 0xe8949a, 0x8f5f83, 0xfff0d0, 0.6f, {0.5f, 0.34f}, 600, 0.25f, "streaks", "sunset"},
    {"avenue", "avenue", City, 0xd08a78, 0x5a2a44, 0x0d0a17, 0xf6b992, 0.6f, {0.72f, 0.5f}, 620, 0.7f, "bars", "moon_large"},
    {"pass", "snow", Outside, 0xeadfe4, 0xa9bfd6, 0x5b7ba0, 0xffb080, 0.8f, {0.86f, 0.36f}, 640, 0.45f, "bars", "sun"},
};
// clang-format on

const Place& Find(std::string_view name)
{
    const auto* place = std::ranges::find(Table, name, &Place::Name);
    if (place == std::end(Table))
        throw Error("There is no place \"" + std::string(name) + "\"");
    return *place;
}

const WeatherStyle& StyleOf(Falls weather)
{
    static const WeatherStyle styles[] = {
        {},
        {.Count = 130, .Speed = {-260, -1500}, .Length = 90, .Width = 3, .Tint = Color::Hex(0xe6eef0, 0.4f)},
        {.Count = 90, .Speed = {-60, -900}, .Length = 40, .Width = 2, .Tint = Color::Hex(0xdfeef4, 0.35f)},
        {},
        {.Count = 190, .Speed = {-520, -1700}, .Length = 120, .Width = 3, .Tint = Color::Hex(0xdfe6f4, 0.34f)},
        {.Count = 150, .Speed = {-40, -110}, .Width = 4, .Tint = Color::Hex(0xffffff, 0.65f), .Sway = 26},
        {.Count = 60, .Speed = {60, 70}, .Width = 2.6f, .Tint = Color::Hex(0xffb060, 0.9f), .Sway = 34},
        {.Count = 46, .Speed = {-420, -14}, .Length = 70, .Width = 2.5f, .Tint = Color::Hex(0xffe2b8, 0.4f), .Sway = 10},
        {.Count = 36, .Speed = {-2600, 0}, .Length = 200, .Width = 2.5f, .Tint = Color::Hex(0xffd9c8, 0.25f)},
        {.Count = 170, .Speed = {-820, -170}, .Width = 4, .Tint = Color::Hex(0xffffff, 0.65f), .Sway = 18},
    };
    return styles[static_cast<size_t>(weather)];
}

struct Layer {
    const char* Name;
    float Distance;    // as `Backdrop` has it
    float Haze;
    float Mist;    // before it, as part of the place's
    DrawOrder Order;
};
constexpr Layer Layers[] = {{"_far", 0.88f, 0.45f, 0.8f, DrawOrder::FarScenery},
                            {"_middle", 0.6f, 0.16f, 0.5f, DrawOrder::FarScenery},
                            {"_near", 0.12f, 0, 0, DrawOrder::Scenery}};

constexpr float StripWidth = 32, Margin = 16;    // units
constexpr float CloudDistance = 0.95f, Wind = -0.04f;

/// The same drawing again and again, as far as the camera comes.
void AddStrips(SceneObject& on, const std::string& name, float width, DrawOrder order, int level, const Hour& hour, float speed = 0)
{
    if (speed != 0)
        on.Add<Drift>(speed, StripWidth);
    const float end = width + Margin + (speed < 0 ? StripWidth : 0);    // it may move on by a whole strip
    for (float x = -Margin; x < end; x += StripWidth) {
        auto& strip = on.AddChild("Strip");
        strip.SetLocalPosition({x, 0});
        AddHourSprite(strip, name, order, level, hour);
    }
}
}

const char* Places::AmbienceOf(std::string_view name) { return Find(name).Ambience; }

void Places::Add(SceneBuilder& scene, std::string_view name, float width)
{
    const Place& place = Find(name);
    const std::string drawings = "places/" + std::string(place.Drawings);
    const Hour hour{Color::Hex(place.Hour), place.Lights}, ownColors;

    auto& above = scene.Add("Sky");
    const auto sky = above.Add<Sky>();
    sky->m_Horizon = Color::Hex(place.Horizon);
    sky->m_Middle = Color::Hex(place.Middle);
    sky->m_Top = Color::Hex(place.Top);
    sky->m_Light = Color::Hex(place.Light, place.LightStrength);
    sky->m_LightPlace = place.LightPlace;
    sky->m_LightSize = place.LightSize;
    if (!place.Orb.empty())
        above.Add<Orb>(*sky, Drawing("places/orb_" + std::string(place.Orb)));
    if (place.Weather != Falls::Nothing)
        above.Add<Weather>(StyleOf(place.Weather), DrawOrder::Scenery, Landmarks::Level - 1);    // no rain in a house
    if (place.Weather == Falls::Thunder || place.Weather == Falls::Storm)
        above.Add<Lightning>(Drawing("places/bolt"));

    if (place.Clouds != "none") {
        auto& clouds = scene.Add("Clouds");
        clouds.Add<Backdrop>(CloudDistance, sky->m_Horizon, 0.0f);
        AddStrips(clouds, "places/clouds_" + std::string(place.Clouds), width * (1 - CloudDistance), DrawOrder::Sky, 1, ownColors, Wind);
    }
    int level = 0;
    for (const auto& layer : Layers) {
        auto& behind = scene.Add(std::string(name) + layer.Name);
        behind.Add<Backdrop>(layer.Distance, sky->m_Horizon, layer.Haze);
        AddStrips(behind, drawings + layer.Name, width * (1 - layer.Distance), layer.Order, level++, hour,
                  -place.Speed * (1 - layer.Distance));
        if (layer.Mist > 0)
            scene.Add("Air").Add<Air>(*sky, layer.Mist * place.Mist, layer.Order, level++);
        else if (!place.Also.empty())
            AddStrips(behind.AddChild("Also"), "places/" + std::string(place.Also), width * (1 - layer.Distance), layer.Order, level++,
                      ownColors);
    }
    AddStrips(scene.Add("GroundStrips"), drawings + "_ground", width, DrawOrder::Scenery, 2, hour, -place.Speed);
    Landmarks::Add(scene, name, hour);
}

std::vector<std::string> Places::Names()
{
    std::vector<std::string> names;
    for (const auto& place : Table)
        names.emplace_back(place.Name);
    return names;
}
}
