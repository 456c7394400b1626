/*
 * Checks that a wall is found where its drawing is seen, not where its object stands: the fixture
 * places a camera, hangs crates in layers that lag behind it and asks Wall::Behind about points in
 * front of them.
 */
#include "engine/drawing/wall.h"

#include "engine/drawing/backdrop.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "tests/scene_test.h"

namespace {
class WallTest : public SceneTest {
protected:
    WallTest()
    {
        m_Camera.Add<Camera>();
        m_Camera.SetPosition({10, 5});
    }
    /// A crate in a layer that lags behind the camera, with its middle there.
    SceneObject& AddCrate(float distance, Vec2 middle)
    {
        auto& layer = CreateObject("Layer");
        layer.Add<Backdrop>(distance, Color{}, 0.0f);
        auto& crate = layer.AddChild("Crate");
        crate.SetLocalPosition(middle - Drawing("props/ammo_crate").Bounds().Center());
        crate.Add<Sprite>(Drawing("props/ammo_crate"), DrawOrder::Scenery);
        Frames(1);
        return crate;
    }

    SceneObject& m_Camera = CreateObject("Camera");
};
}

TEST_F(WallTest, MarksStickToWhatIsSeenCloseBehindThem)
{
    auto& crate = AddCrate(0.1f, {7, 1});    // seen a tenth of the camera's way farther on
    // With the camera at x 10, the crate at 7 is seen at 7 + 0.1 * 10 = 8, so 8 hits it, 7 misses
    // it, and Place gives the 7 back.
    const auto wall = Wall::Behind({8, 1}, 0.1f);
    ASSERT_TRUE(wall);
    EXPECT_EQ(wall->Object, &crate);
    EXPECT_NEAR(wall->Place.x, 7, 0.001f);
    EXPECT_FALSE(Wall::Behind({7, 1}, 0.1f)) << "beside it";
    EXPECT_FALSE(Wall::Behind({8, 1}, 2)) << "larger than it";
    // This crate is seen at 14 + 0.6 * 10 = 20, right at the point asked for, so only its distance
    // can rule it out.
    AddCrate(0.6f, {14, 1});
    EXPECT_FALSE(Wall::Behind({20, 1}, 0.1f)) << "across the street";
}
