#include "engine/scene/level_map.h"
#include "tests/scene_test.h"

namespace {
class Door : public Component {
public:
    float m_Delay = 0;
    Vec2 m_Size;
    Ref<SceneObject> m_Exit;
    bool m_ExitWasKnownAtCreation = false;

private:
    void OnCreate() override { m_ExitWasKnownAtCreation = m_Exit != nullptr; }
};

const Template DoorTemplate("TestDoor", [](SceneObject& object, const Properties& properties) {
    const auto door = object.Add<Door>();
    door->m_Delay = properties.Number("delay", 2);
    door->m_Size = properties.Size();
    properties.Link("exit", [door](SceneObject& exit) { door->m_Exit = exit; });
});

constexpr std::string_view Map = R"({
    "width": 40, "height": 20, "tilewidth": 32, "tileheight": 32,
    "properties": [{"name": "ground", "type": "int", "value": 4}],
    "layers": [{"objects": [
        {"id": 1, "name": "West", "type": "TestDoor", "x": 64, "y": 448, "width": 64, "height": 64,
         "properties": [{"name": "delay", "type": "float", "value": 5}, {"name": "exit", "type": "object", "value": 2}]},
        {"id": 2, "name": "East", "type": "TestDoor", "x": 640, "y": 512},
        {"id": 3, "name": "Lost", "type": "NoSuchThing"}
    ]}]
})";

std::string g_Wanted;    // the name of the place that the scene looks for
std::string g_Found;
const SceneContent Level("LevelMapTest", [](SceneBuilder& scene) {
    LevelMap::Parse("test.json", Map).PlaceInto(scene);
    if (!g_Wanted.empty())
        g_Found = scene.GetOnly(g_Wanted)->Name();
});

using LevelMapTest = SceneTest;
}

TEST_F(LevelMapTest, ObjectsStandOnTheGroundWithTheirPropertiesAndLinks)
{
    const int errors = Log::ErrorCount();
    Scenes::Load("LevelMapTest");
    Frames(1);
    const auto doors = Scenes::FindAll<Door>();
    ASSERT_EQ(doors.size(), 2u);
    EXPECT_EQ(doors[0]->Object().Name(), "West");
    EXPECT_EQ(doors[0]->Object().Position(), (Vec2{3, 0}));
    EXPECT_EQ(doors[0]->m_Size, Vec2(2, 2));
    EXPECT_FLOAT_EQ(doors[0]->m_Delay, 5);
    EXPECT_FLOAT_EQ(doors[1]->m_Delay, 2);
    EXPECT_TRUE(doors[0]->m_ExitWasKnownAtCreation);
    EXPECT_EQ(doors[0]->m_Exit, &doors[1]->Object());
    EXPECT_EQ(Log::ErrorCount(), errors + 1);    // for the object without a template
}

TEST_F(LevelMapTest, APlaceThatLacksIsNamedWithItsSceneAndLevel)
{
    std::string heard;
    const int listener =
        Log::Listen([&](const std::string& message, const std::string& trace, LogKind) { heard = trace + ": " + message; });
    for (const char* wanted : {"East", "North"}) {
        g_Wanted = wanted;
        Scenes::Load("LevelMapTest");
        Frames(1);
    }
    Log::StopListening(listener);
    g_Wanted.clear();
    EXPECT_EQ(g_Found, "East");
    for (const char* part : {"LevelMapTest", "test.json", "\"North\""})
        EXPECT_NE(heard.find(part), std::string::npos) << heard;
}
