#include "game/frame/singletons.h"
#include "tests/scene_test.h"

using namespace Korvane;

namespace {
int g_SetUps = 0;

class Ledger : public PersistentManager<Ledger> {
    void OnSetUp() override { ++g_SetUps; }
};
class Stage : public SceneManager<Stage> {};

/// Uses the ledger before the ledger's own `OnCreate` has run.
class EarlyReader : public Component {
    void OnCreate() override { Ledger::Instance(); }
};

const SceneContent Office("SingletonOffice", [](SceneBuilder& scene) {
    scene.Add("Reader").Add<EarlyReader>();
    scene.Add("Managers").AddChild("Ledger").Add<Ledger>();
    scene.Add("Stage").Add<Stage>();
});
const SceneContent Street("SingletonStreet", [](SceneBuilder&) {});

using SingletonTest = SceneTest;
}

TEST_F(SingletonTest, SurvivesItsSceneAndRefusesCopies)
{
    EXPECT_THROW(Ledger::Instance(), Error);
    Scenes::Load("SingletonOffice");
    Frames(1);
    const Ledger* first = &Ledger::Instance();
    EXPECT_EQ(first->Object().Parent(), nullptr);
    EXPECT_TRUE(Stage::HasInstance());
    Scenes::Load("SingletonStreet");
    Frames(1);
    EXPECT_EQ(&Ledger::Instance(), first);
    EXPECT_FALSE(Stage::HasInstance());
    Scenes::Load("SingletonOffice");
    Frames(2);
    EXPECT_EQ(&Ledger::Instance(), first);
    EXPECT_EQ(Scenes::FindAll<Ledger>().size(), 1u);
    EXPECT_EQ(g_SetUps, 1);
}
