#include "content/places/places.h"

#include "content/places/drift.h"
#include "content/places/weather.h"
#include "engine/core/log.h"
#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"
#include "engine/scene/level_map.h"
#include "tests/scene_test.h"

using namespace Korvane;

namespace {
constexpr std::string_view Map = R"({"height": 10, "tileheight": 10, "tilewidth": 10, "layers": [{"type": "objectgroup", "objects": [
    {"id": 1, "type": "Landmark", "x": 50, "y": 100, "width": 0, "height": 0,
     "properties": [{"name": "Drawing", "value": "floor_flats"}]}]}]})";
Ref<SceneObject> g_Flat;
const SceneContent Tower("PlacesTest", [](SceneBuilder& scene) {
    LevelMap::Parse("test.json", Map).PlaceInto(scene);
    g_Flat = scene.All("Landmark").at(0);
});

class PlacesTest : public SceneTest {};
}

TEST_F(PlacesTest, ARoomOfALevelIsSeenInItsFirstLook)
{
    Scenes::Load("PlacesTest");
    Frames(1);
    EXPECT_EQ(g_Flat->Position(), (Vec2{5, 0}));
    EXPECT_TRUE(g_Flat->Child("look_1").IsActive());
    EXPECT_FALSE(g_Flat->Child("look_2").IsActive());
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(PlacesTest, EveryPlaceHasAllItsDrawings)
{
    for (const auto& name : Places::Names()) {
        Scenes::Load("Place_" + name);
        Frames(2);
        EXPECT_EQ(Log::ErrorCount(), 0) << name;
    }
}

TEST_F(PlacesTest, PassingLandComesBackWhereItBegan)
{
    auto& land = CreateObject("Land");
    land.Add<Drift>(-8.0f, 32.0f);
    Frames(1);
    const float start = land.Position().x;
    Advance(1);
    EXPECT_NEAR(land.Position().x, start - 8, 0.1f);
    Advance(3);
    EXPECT_NEAR(land.Position().x, start, 0.1f);
}

TEST_F(PlacesTest, RainEndsAtTheGround)
{
    auto& air = CreateObject("Air");
    air.Add<Weather>(WeatherStyle{.Count = 200, .Speed = {-300, -1500}, .Length = 90, .Tint = {}});
    Frames(1);
    Canvas canvas;
    canvas.Begin(1);
    Visible::DrawAll(canvas);
    const float ground = Screen::Height / 2;    // the middle of the screen, because there is no camera
    ASSERT_EQ(canvas.Vertices().size(), 600u);
    for (const auto& vertex : canvas.Vertices())
        EXPECT_GE(vertex.y, ground - 2);
}
