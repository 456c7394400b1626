#include "engine/storage/preferences.h"
#include "game/battle/graphic_manager.h"
#include "tests/scene_test.h"

using namespace Korvane;
using namespace Korvane::Graphic;

namespace {
const SceneContent Theatre("GraphicTheatre", [](SceneBuilder& scene) {
    scene.Add("GraphicManager").Add<GraphicManager>();
    auto& camera = scene.Add("Camera");
    camera.Add<Camera>();
    camera.Add<PostProcessingHandler>();
});

class GraphicManagerTest : public SceneTest {
protected:
    void Open()
    {
        Scenes::Load("GraphicTheatre");
        Frames(1);
    }
    static const PostEffects& Effects() { return Camera::Main()->m_Effects; }
};
}

TEST_F(GraphicManagerTest, RemembersWhatThePlayerChose)
{
    Preferences::RemoveAll();
    Open();
    auto& manager = GraphicManager::Instance();
    EXPECT_EQ(Preferences::GetInt("GraphicQuality", -1), 2);
    EXPECT_EQ(Preferences::GetInt("GraphicVSync", -1), 1);
    manager.m_Bloom = GraphicBloom::Full;
    manager.Save();
    manager.m_Bloom = GraphicBloom::Off;
    manager.Load();
    EXPECT_EQ(manager.m_Bloom, GraphicBloom::Full);
}

TEST_F(GraphicManagerTest, ChoicesReachTheCameraAndUnknownOnesChangeNothing)
{
    Open();
    auto& manager = GraphicManager::Instance();
    struct Case {
        int Bloom, Shade, DownScale;
        PostEffects Expected;
    };
    for (const auto& [bloom, shade, downScale, expected] :
         {Case{1, 1, 1, {true, 1, 2, 1.2f, true}}, Case{2, 2, 3, {true, 2, 8, 3, false}}, Case{7, 7, 7, {true, 2, 8, 3, false}},
          Case{0, 0, 2, {true, 0, 0, 2, true}}, Case{0, 0, 0, {true, 0, 0, 1, true}}}) {
        manager.m_Bloom = static_cast<GraphicBloom>(bloom);
        manager.m_AmbientOcclusion = static_cast<GraphicAmbientOcclusion>(shade);
        manager.m_DownScaleRendering = static_cast<GraphicDownScaleRendering>(downScale);
        manager.Apply();
        EXPECT_EQ(Effects(), expected) << bloom << shade << downScale;
    }
}

TEST_F(GraphicManagerTest, ANewCameraFollowsASecondAfterItsSceneOpened)
{
    Open();
    GraphicManager::Instance().m_Bloom = GraphicBloom::Light;
    Open();
    EXPECT_EQ(Effects().BloomRounds, 0);
    Advance(1.1f);
    EXPECT_EQ(Effects().BloomRounds, 1);
}
