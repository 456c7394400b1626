#include "content/places/places.h"

#include "content/places/drift.h"
#include "content/places/landmarks.h"
#include "content/places/lightning.h"
#include "content/places/lit_sprite.h"
#include "content/places/mist.h"
#include "content/places/orb.h"
#include "content/places/sky.h"
#include "content/places/weather.h"
#include "engine/drawing/backdrop.h"

namespace Korvane {
namespace {
/// `Headwind` is the air that rushes past a moving train.
enum class WeatherKind : uint8_t { None, Rain, Drizzle, DryLightning, RainWithLightning, Snow, Ash, Dust, Headwind, SnowInHeadwind };

constexpr const char* Outside = "OutsideAmbientSound";
constexpr const char* City = "CityAmbientSound";
constexpr const char* Factory = "FactoryAmbientSound";
constexpr const char* Train = "TrainAmbientSound";
constexpr const char* ByMode = nullptr;    // the game mode changes the sound when the player enters or leaves a building

/// One place at one time of day. Places with the same landscape share its drawings, but differ in sky, light and weather.
struct Place {
    /// The names of the landscape's drawings begin with `Drawings`: "city" means `places/city_far`, `city_middle`, `city_near`
    /// and `city_ground`.
    std::string_view Name, Drawings;
    const char* Ambience;                            // background sound
    uint32_t HorizonColor, MiddleColor, TopColor;    // of the sky
    uint32_t LightColor;
    float LightStrength;                // 0 to 1
    Vec2 LightPosition;                 // shares of the screen's width and height, from its lower left corner
    float LightSize;                    // radius of the light's glow; the screen is 1080 units high
    float Mist;                         // how opaque the mist between the layers of the landscape is, 0 to 1
    std::string_view Clouds;            // the drawing `places/clouds_...`, or "none"
    std::string_view Orb = {};          // sun or moon: the drawing `places/orb_...`
    uint32_t SceneryTint = 0xffffff;    // multiplies the colors of the scenery, but not of its lamps
    WeatherKind Weather = WeatherKind::None;
    std::string_view ExtraLayer = {};               // the drawing `places/...` in front of the nearest layer of the landscape; empty: none
    float TrainSpeed = 0;                           // units a second at which the landscape passes the train; 0: there is no moving train
    std::string_view ShiningPartName = "lights";    // "lights", or "emergency" during a power failure
};
// clang-format off
constexpr Place Table[] = {
    {"city", "city", City, 0xd9c39a, 0x6d8791, 0x2f4d66, 0xffdf9a, 0.75f, {0.72f, 0.5f}, 520, 0.7f, "bars"},
    {"city_evening", "city", City, 0xd98a6a, 0x6b4a72, 0x1f2048, 0xff9a62, 0.6f, {0.2f, 0.34f}, 560, 0.55f, "streaks", "", 0x8f83b0, WeatherKind::None, "city_signals"},
    {"city_storm", "city", City, 0x9aa3a0, 0x4b5560, 0x1a2028, 0xc9d2d0, 0.25f, {0.5f, 0.3f}, 600, 0.5f, "storm", "", 0x8d9aa6, WeatherKind::RainWithLightning},
    {"city_christmas", "city", City, 0xf3c9b4, 0x2f5488, 0x10244a, 0xffe0a0, 0.6f, {0.4f, 0.3f}, 520, 0.7f, "bars", "", 0x9fb0dc, WeatherKind::Snow, "city_snowdrifts"},
    {"city_halloween", "city", City, 0xffa24a, 0x8f3340, 0x1a0f28, 0xffb45c, 0.8f, {0.5f, 0.22f}, 620, 0.7f, "bars", "", 0xd88a78, WeatherKind::Ash},
    {"harbour", "harbour", City, 0xe6e2cf, 0x8fb7b9, 0x3c7286, 0xfff3cf, 0.55f, {0.22f, 0.62f}, 460, 0.55f, "heaps", "sun"},
    {"desert", "desert", Outside, 0xf4ddb0, 0xdcb98a, 0x7a9cb0, 0xfff0c4, 0.6f, {0.6f, 0.86f}, 560, 0.4f, "none", "sun"},
    {"desert_evening", "desert", Outside, 0xff9a58, 0xc8566a, 0x3f2f6a, 0xffc070, 0.8f, {0.8f, 0.3f}, 560, 0.55f, "streaks", "sunset", 0xd08a80, WeatherKind::Dust},
    {"forest", "forest", Outside, 0xe2efb8, 0x9ccfb0, 0x4a9aa8, 0xfffbd0, 0.65f, {0.35f, 0.8f}, 620, 0.5f, "heaps", "", 0xf4ffd8},
    {"forest_fog", "forest", Outside, 0xd3d8d4, 0xb4bfbf, 0x8b9a9e, 0xffffff, 0.4f, {0.6f, 0.55f}, 700, 1.0f, "none", "", 0xb8c4c4, WeatherKind::None, "forest_torches"},
    {"forest_night", "forest", Outside, 0x4f8a5c, 0x1c4038, 0x081a1c, 0xc8ffb0, 0.5f, {0.7f, 0.74f}, 460, 0.6f, "veil", "moon_green", 0x4a7468},
    {"factory", "factory", Factory, 0xe9a565, 0xa8776a, 0x4b4759, 0xffb066, 0.7f, {0.4f, 0.42f}, 560, 0.6f, "bars"},
    {"factory_snow", "factory", ByMode, 0x6a5a6e, 0x2f3350, 0x12162c, 0xff8a4a, 0.55f, {0.3f, 0.24f}, 520, 0.5f, "veil", "", 0x6f7ca6, WeatherKind::Snow, "factory_snowdrifts"},
    {"factory_night", "factory", Factory, 0x3f6470, 0x1b3442, 0x0a1620, 0x9fe0e0, 0.3f, {0.84f, 0.6f}, 420, 0.5f, "stars", "", 0x4f7688, WeatherKind::None, "factory_lamps"},
    {"train", "train", Outside, 0xf0b7a0, 0x9c83a8, 0x3f4672, 0xffd2b0, 0.6f, {0.82f, 0.44f}, 520, 0.6f, "streaks"},
    {"bunkers", "bunkers", Outside, 0xc9cbc2, 0x9aa3a4, 0x65727a, 0xf2f3e6, 0.4f, {0.55f, 0.75f}, 700, 0.6f, "veil", "", 0xffffff, WeatherKind::Rain},
    {"rooftop", "rooftop", City, 0xe3eef2, 0x8fc0da, 0x3a7fb0, 0xffffff, 0.5f, {0.75f, 0.8f}, 420, 0.75f, "heaps", "sun"},
    {"night", "night", City, 0x3c4468, 0x1f2742, 0x0e1426, 0xdfe8ff, 0.35f, {0.78f, 0.82f}, 240, 0.8f, "stars", "moon"},
    {"night_rain", "night", City, 0x5a3458, 0x2c1a3a, 0x120c1e, 0xff8ad0, 0.22f, {0.3f, 0.3f}, 560, 0.8f, "veil", "", 0x9a8ab4, WeatherKind::RainWithLightning},
    {"night_drizzle", "night", City, 0x6f93a0, 0x34566c, 0x14283c, 0xbfe8f0, 0.3f, {0.16f, 0.32f}, 620, 0.9f, "streaks", "", 0x8fb0c0, WeatherKind::Drizzle},
    {"snow", "snow", Outside, 0xdfe4e6, 0xb9c6ce, 0x8a9caa, 0xffffff, 0.35f, {0.62f, 0.7f}, 560, 0.6f, "veil", "", 0xdde6ee, WeatherKind::Snow},
    {"quay", "quay", City, 0xa8c6c2, 0x3f7088, 0x14263d, 0xff9a45, 0.75f, {0.84f, 0.3f}, 640, 0.6f, "streaks", "", 0xffffff, WeatherKind::Ash},
    {"causeway", "causeway", Outside, 0x93acae, 0x2c4856, 0x0b1420, 0xe4f2f0, 0.5f, {0.3f, 0.76f}, 520, 0.9f, "veil", "moon_white"},
    {"wheat", "wheat", Outside, 0xffdf98, 0x9a9784, 0x28323e, 0xffd67a, 0.8f, {0.46f, 0.36f}, 640, 0.45f, "storm", "sunset", 0xffffff, WeatherKind::DryLightning},
    {"beach", "beach", Outside, 0x70788e, 0x24384e, 0x0a1222, 0xff5a48, 0.5f, {0.8f, 0.24f}, 520, 0.8f, "veil"},
    {"valley", "valley", Outside, 0x2f7468, 0x103634, 0x040a0c, 0xe8ffe6, 0.08f, {0.2f, 0.56f}, 520, 0.6f, "storm", "", 0xffffff, WeatherKind::Rain},
    {"coast", "coast", Outside, 0xf5e2b8, 0x8fb5b2, 0x2f6478, 0xffefb8, 0.8f, {0.32f, 0.46f}, 640, 0.6f, "bars", "sunset"},
    {"coast_night", "coast", Outside, 0x5f7f88, 0x1d3a4a, 0x08121e, 0xd0e8ee, 0.4f, {0.62f, 0.72f}, 460, 0.9f, "veil", "moon", 0x5c7a90},
    {"rails", "rails", Train, 0xd98a90, 0x5a4384, 0x0b0f26, 0xffb89a, 0.6f, {0.74f, 0.28f}, 560, 0.5f, "stars", "", 0xffffff, WeatherKind::Headwind, "", 24},
    {"rails_snow", "rails_snow", Train, 0xf0eeea, 0xb8ccd8, 0x7898b0, 0xffe8c8, 0.6f, {0.24f, 0.3f}, 600, 0.8f, "veil", "", 0xffffff, WeatherKind::SnowInHeadwind, "", 9},
    {"estate", "estate", ByMode, 0x44557a, 0x1c2745, 0x0a1020, 0x9fc0ff, 0.22f, {0.6f, 0.3f}, 620, 0.5f, "storm", "", 0xffffff, WeatherKind::Rain},
    {"estate_dawn", "estate", ByMode, 0x8f5a5a, 0x3a2c44, 0x100c1a, 0xff6a52, 0.4f, {0.3f, 0.24f}, 560, 0.7f, "streaks", "", 0x8a7488, WeatherKind::None, "", 0, "emergency"},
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

/// Returns the number, the look and the speed of the drops, flakes or grains. The screen is 1080 units high.
WeatherStyle StyleOf(WeatherKind weather)
{
    // clang-format off
    switch (weather) {
    case WeatherKind::Rain:
        return {.Count = 130, .Speed = {-260, -1500}, .Length = 90, .Width = 3, .Tint = Color::Hex(0xe6eef0, 0.4f)};
    case WeatherKind::Drizzle:
        return {.Count = 90, .Speed = {-60, -900}, .Length = 40, .Width = 2, .Tint = Color::Hex(0xdfeef4, 0.35f)};
    case WeatherKind::RainWithLightning:
        return {.Count = 190, .Speed = {-520, -1700}, .Length = 120, .Width = 3, .Tint = Color::Hex(0xdfe6f4, 0.34f)};
    case WeatherKind::Snow:
        return {.Count = 150, .Speed = {-40, -110}, .Width = 4, .Tint = Color::Hex(0xffffff, 0.65f), .Sway = 26};
    case WeatherKind::Ash:
        return {.Count = 60, .Speed = {60, 70}, .Width = 2.6f, .Tint = Color::Hex(0xffb060, 0.9f), .Sway = 34};
    case WeatherKind::Dust:
        return {.Count = 46, .Speed = {-420, -14}, .Length = 70, .Width = 2.5f, .Tint = Color::Hex(0xffe2b8, 0.4f), .Sway = 10};
    case WeatherKind::Headwind:
        return {.Count = 36, .Speed = {-2600, 0}, .Length = 200, .Width = 2.5f, .Tint = Color::Hex(0xffd9c8, 0.25f)};
    case WeatherKind::SnowInHeadwind:
        return {.Count = 170, .Speed = {-820, -170}, .Width = 4, .Tint = Color::Hex(0xffffff, 0.65f), .Sway = 18};
    case WeatherKind::None:
    case WeatherKind::DryLightning:
        break;
    }
    // clang-format on
    return {};
}

/// A layer of the landscape.
struct Layer {
    const char* Suffix;    // end of the name of its drawing
    float Distance;        // 0 moves with the level, 1 stands still like the sky
    float Haze;            // 0 to 1; how much of its color is replaced by that of the horizon
    float Mist;            // strength of the mist in front of this layer; multiplies that of the place
    DrawOrder Order;
};
constexpr Layer Layers[] = {{"_far", 0.88f, 0.45f, 0.8f, DrawOrder::FarScenery},
                            {"_middle", 0.6f, 0.16f, 0.5f, DrawOrder::FarScenery},
                            {"_near", 0.12f, 0, 0, DrawOrder::Scenery}};

constexpr float StripWidth = 32;          // units; width of each landscape drawing
constexpr float Margin = 16;              // units that the landscape continues beyond both ends of the level
constexpr float CloudDistance = 0.95f;    // 0 would move with the level, 1 would stand still like the sky
constexpr float CloudSpeed = -0.04f;      // units a second; negative: to the left
constexpr int GroundLevel = 2;            // drawing level of the ground within `DrawOrder::Scenery`
constexpr SceneryLight OwnColors{};       // changes no colors; for drawings that are made for one time of day

/// Repeats a drawing side by side over the whole width of the level. With a `speed`, in units a second, the drawings move to the right
/// without end, or to the left if it is negative.
void AddStrips(SceneObject& parent, const std::string& drawing, float width, DrawOrder order, int drawLevel, const SceneryLight& light,
               float speed = 0)
{
    if (speed != 0)
        parent.Add<Drift>(speed, StripWidth);
    const float extraWidth = speed < 0 ? StripWidth : 0;    // fills the gap at the right end when the strips move to the left
    const float end = width + Margin + extraWidth;
    for (float x = -Margin; x < end; x += StripWidth) {
        auto& strip = parent.AddChild("Strip");
        strip.SetLocalPosition({x, 0});
        AddLitSprite(strip, drawing, order, drawLevel, light);
    }
}

/// Adds the sky with its sun or moon, and rain, snow or lightning.
Ref<Sky> AddSkyAndWeather(SceneBuilder& scene, const Place& place)
{
    auto& object = scene.Add("Sky");
    const auto sky = object.Add<Sky>();
    sky->m_HorizonColor = Color::Hex(place.HorizonColor);
    sky->m_MiddleColor = Color::Hex(place.MiddleColor);
    sky->m_TopColor = Color::Hex(place.TopColor);
    sky->m_LightColor = Color::Hex(place.LightColor, place.LightStrength);
    sky->m_LightPosition = place.LightPosition;
    sky->m_LightSize = place.LightSize;
    if (!place.Orb.empty())
        object.Add<Orb>(*sky, Drawing("places/orb_" + std::string(place.Orb)));
    constexpr int behindLandmarks = Landmarks::DrawLevel - 1;    // so that it doesn't rain inside buildings
    if (place.Weather != WeatherKind::None)
        object.Add<Weather>(StyleOf(place.Weather), DrawOrder::Scenery, behindLandmarks);
    if (place.Weather == WeatherKind::DryLightning || place.Weather == WeatherKind::RainWithLightning)
        object.Add<Lightning>(Drawing("places/bolt"));
    return sky;
}

/// Adds the layers of the landscape from back to front, with mist between them.
void AddLandscape(SceneBuilder& scene, const Place& place, Sky& sky, float width, const SceneryLight& light)
{
    const std::string drawings = "places/" + std::string(place.Drawings);
    int drawLevel = 0;
    for (const auto& layer : Layers) {
        const float nearness = 1 - layer.Distance;
        const float layerWidth = width * nearness;                // distant layers move less, so they needn't be as wide as the level
        const float layerSpeed = -place.TrainSpeed * nearness;    // to the left, past the train
        auto& object = scene.Add(std::string(place.Name) + layer.Suffix);
        object.Add<Backdrop>(layer.Distance, sky.m_HorizonColor, layer.Haze);
        AddStrips(object, drawings + layer.Suffix, layerWidth, layer.Order, drawLevel, light, layerSpeed);
        // Distant layers have mist in front of them. In front of the nearest one, some places have an extra drawing.
        const int levelInFront = drawLevel + 1;
        if (layer.Mist > 0) {
            scene.Add("Mist").Add<Mist>(sky, layer.Mist * place.Mist, layer.Order, levelInFront);
        } else if (!place.ExtraLayer.empty()) {
            const std::string extraDrawing = "places/" + std::string(place.ExtraLayer);
            // Needs no speed, because it moves with its parent.
            AddStrips(object.AddChild("ExtraLayer"), extraDrawing, layerWidth, layer.Order, levelInFront, OwnColors);
        }
        drawLevel = levelInFront + 1;
    }
    AddStrips(scene.Add("GroundStrips"), drawings + "_ground", width, DrawOrder::Scenery, GroundLevel, light, -place.TrainSpeed);
}

/// Adds a row of clouds that drift slowly. `width` is the width of the level.
void AddClouds(SceneBuilder& scene, const Place& place, const Sky& sky, float width)
{
    auto& clouds = scene.Add("Clouds");
    constexpr float haze = 0;
    clouds.Add<Backdrop>(CloudDistance, sky.m_HorizonColor, haze);
    constexpr int drawLevel = 1;
    // Distant clouds hardly move on the screen, so their row needn't be as wide as the level.
    const float cloudsWidth = width * (1 - CloudDistance);
    AddStrips(clouds, "places/clouds_" + std::string(place.Clouds), cloudsWidth, DrawOrder::Sky, drawLevel, OwnColors, CloudSpeed);
}
}

const char* Places::AmbienceOf(std::string_view name) { return Find(name).Ambience; }

/// Adds the sky, the landscape and the landmarks of a place. The ground is `width` units long.
void Places::Add(SceneBuilder& scene, std::string_view name, float width)
{
    const Place& place = Find(name);
    const SceneryLight light{Color::Hex(place.SceneryTint), place.ShiningPartName};
    const auto sky = AddSkyAndWeather(scene, place);
    const bool hasClouds = place.Clouds != "none";
    if (hasClouds)
        AddClouds(scene, place, *sky, width);
    AddLandscape(scene, place, *sky, width, light);
    Landmarks::Add(scene, name, light);
}

std::vector<std::string> Places::Names()
{
    std::vector<std::string> names;
    for (const auto& place : Table)
        names.emplace_back(place.Name);
    return names;
}
}
