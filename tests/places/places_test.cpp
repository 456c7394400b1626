#include "content/places/places.h"

#include "engine/core/log.h"
#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/drift.h"
#include "engine/drawing/weather.h"
#include "tests/scene_test.h"

class PlacesTest : public SceneTest {};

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
    const float ground = Screen::Height / 2;    // without a camera
    ASSERT_EQ(canvas.Vertices().size(), 600u);
    for (const auto& vertex : canvas.Vertices())
        EXPECT_GE(vertex.y, ground - 2);
}
