#include "engine/drawing/scenery_point.h"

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
    /// Adds a crate to a layer that scrolls more slowly than the level. `parallax`
    /// is that of `Backdrop`, `middle` is the crate's center in the layer.
    SceneObject& AddCrate(float parallax, Vec2 middle)
    {
        auto& layer = CreateObject("Layer");
        layer.Add<Backdrop>(parallax, Color{}, 0.0f);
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
    auto& crate = AddCrate(0.1f, {7, 1});    // the camera stands at 10, so the layer is seen one unit farther to the right
    const auto wall = SceneryPoint::FindBehind({8, 1}, 0.1f);
    ASSERT_TRUE(wall);
    EXPECT_EQ(wall->Object, &crate);
    EXPECT_NEAR(wall->Position.x, 7, 0.001f);
    EXPECT_FALSE(SceneryPoint::FindBehind({7, 1}, 0.1f)) << "the point lies beside the crate";
    EXPECT_FALSE(SceneryPoint::FindBehind({8, 1}, 2)) << "the mark is larger than the crate";
    AddCrate(0.6f, {14, 1});
    EXPECT_FALSE(SceneryPoint::FindBehind({20, 1}, 0.1f)) << "the crate is too far behind the mark";
}
