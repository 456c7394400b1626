#include "tests/scene_test.h"

namespace {
std::string g_Trace;

/// Records its callbacks in `g_Trace`.
class Witness : public Component {
public:
    std::string m_Label;
    bool m_WatchFrames = false;

    explicit Witness(std::string label = "?") : m_Label(std::move(label)) {}

protected:
    void Note(std::string_view what) { g_Trace += m_Label + "." + std::string(what) + " "; }
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void OnFrame() override
    {
        if (m_WatchFrames)
            Note("frame");
    }
};

/// Survives scene changes. A second one destroys itself.
class Keeper : public Witness {
public:
    Keeper() : Witness("keeper") {}

private:
    inline static Ref<Keeper> m_Instance;
    void OnCreate() override
    {
        if (m_Instance) {
            Note("copy");
            Object().Destroy();
            return;
        }
        m_Instance = *this;
        Object().KeepAcrossScenes();
        Note("first");
    }
};

/// Creates an object in each kind of callback.
class Maker : public Witness {
public:
    Maker() : Witness("maker") {}

private:
    void Make(const std::string& label) { CreateObject(label).Add<Witness>(label); }
    void OnCreate() override { Make("inCreate"); }
    void OnStart() override { Make("inStart"); }
    void OnFrame() override
    {
        Make("inFrame");
        Remove();
    }
    void OnDestroy() override { Note("destroy"); }
};

const SceneContent Menu("Menu", [](SceneBuilder& scene) {
    scene.Add("Keeper").Add<Keeper>();
    scene.Add("A").Add<Witness>("a");
    auto& hidden = scene.Add("B");
    hidden.SetActive(false);
    hidden.Add<Witness>("hidden");
    hidden.AddChild("C").Add<Witness>("below");
});
const SceneContent Broken("Broken", [](SceneBuilder& scene) {
    scene.Add("Half").Add<Witness>("half");
    scene.Place("NoSuchTemplate");
});
const SceneContent Battle("Battle", [](SceneBuilder& scene) { scene.Add("Maker").Add<Maker>(); });

class LifeTest : public SceneTest {
protected:
    LifeTest() { g_Trace.clear(); }

    std::string TakeTrace() { return std::exchange(g_Trace, {}); }
    std::string After(int frames)
    {
        Frames(frames);
        return TakeTrace();
    }
};
}

TEST_F(LifeTest, ThreeScenesAKeptManagerAndItsCopy)
{
    Scenes::OnUnloaded().Add([](const std::string& name) { g_Trace += "unloaded:" + name + " "; });

    Scenes::Load("Menu");
    EXPECT_EQ(After(1), "keeper.first a.create keeper.enable a.enable ");
    EXPECT_EQ(After(1), "keeper.start a.start ");

    Scenes::Load("Battle");
    EXPECT_EQ(After(1), "a.disable a.destroy unloaded:Menu inCreate.create inCreate.enable maker.enable ");
    EXPECT_EQ(After(1), "inCreate.start inStart.create inStart.enable inStart.start "
                        "inFrame.create inFrame.enable maker.disable maker.destroy ");

    Scenes::Load("Menu");
    EXPECT_EQ(After(1), "inFrame.start inCreate.disable inCreate.destroy inStart.disable inStart.destroy "
                        "inFrame.disable inFrame.destroy unloaded:Battle "
                        "keeper.copy a.create keeper.enable a.enable ");
    EXPECT_EQ(After(1), "a.start keeper.disable keeper.destroy ");

    const int errors = Log::ErrorCount();
    Scenes::Load("Broken");
    EXPECT_EQ(After(2), "") << "the old scene must stay loaded";
    EXPECT_EQ(Scenes::ActiveName(), "Menu");
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
}

TEST_F(LifeTest, ADelayedCallCancelsAnotherOfTheSameFrame)
{
    auto& object = CreateObject("Clock");
    const auto witness = object.Add<Witness>("w");
    After(1);
    int second = 0;
    witness->CallLater(0.001f, [&] { witness->CancelCall(second); });
    second = witness->CallLater(0.002f, [&] { g_Trace += "cancelled "; });
    witness->CallLater(0, [&] {
        g_Trace += "first ";
        witness->CallLater(0, [&] { g_Trace += "next "; });
    });
    EXPECT_EQ(After(1), "first ");
    EXPECT_EQ(After(1), "next ");
}

TEST_F(LifeTest, AHiddenObjectIsCreatedWhenFirstShownAndStartsOnce)
{
    Scenes::Load("Menu");
    After(2);
    auto hidden = Ref<SceneObject>();
    for (const auto& root : World::Get().Roots()) {
        if (root->Name() == "B")
            hidden = *root;
    }
    hidden->SetActive(true);
    EXPECT_EQ(TakeTrace(), "hidden.create below.create hidden.enable below.enable ");
    EXPECT_EQ(After(1), "hidden.start below.start ");
    hidden->SetActive(false);
    hidden->SetActive(true);
    EXPECT_EQ(After(2), "hidden.disable below.disable hidden.enable below.enable ");
}

TEST_F(LifeTest, WhatIsDestroyedReadsAsNoneAfterTheFrame)
{
    auto& parent = CreateObject("Parent");
    const Ref<Witness> witness = parent.AddChild("Child").Add<Witness>("w");
    witness->m_WatchFrames = true;
    After(1);
    parent.Destroy();
    parent.Destroy();
    EXPECT_TRUE(witness);
    EXPECT_EQ(parent.Children().size(), 1u);
    EXPECT_EQ(After(1), "w.disable w.destroy ");
    EXPECT_FALSE(witness);
    EXPECT_EQ(witness, nullptr);
    EXPECT_THROW(witness->SetEnabled(false), Error);
}

TEST_F(LifeTest, ChildrenForLaterAreBuiltWhenAskedForByName)
{
    auto& figure = CreateObject("Figure");
    int built = 0;
    figure.AddLazyChild("Beret", [&](SceneObject& hat) {
        ++built;
        hat.Add<Witness>("beret");
    });
    EXPECT_FALSE(figure.GetInChildren<Witness>());
    EXPECT_FALSE(figure.Find("Helmet"));
    EXPECT_EQ(built, 0);
    figure.Child("Beret").SetActive(true);
    EXPECT_EQ(TakeTrace(), "beret.create beret.enable ");
    figure.Child("Beret");
    EXPECT_EQ(built, 1);
}

TEST_F(LifeTest, LookUpByClassBaseAndInterface)
{
    struct IMovable {
        virtual ~IMovable() = default;
    };
    class Cart : public Witness, public IMovable {};
    auto& object = CreateObject("Cart");
    const auto cart = object.Add<Cart>();
    const Ref<IMovable> movable = object.Get<IMovable>();
    EXPECT_EQ(movable.Get(), static_cast<IMovable*>(cart.Get()));
    EXPECT_EQ(object.Get<Witness>(), cart);
    EXPECT_FALSE(object.Get<Keeper>());
    EXPECT_EQ(cart->ClassName(), "Cart");
    object.Destroy();
    Frames(1);
    EXPECT_FALSE(movable);
}

TEST_F(LifeTest, ReparentingKeepsTheWorldPoseOrTheLocalOne)
{
    auto& figure = CreateObject("Figure");
    figure.SetPosition({5, 0});
    figure.SetRotation(Mirrored);
    auto& gun = figure.AddChild("Gun");
    gun.SetLocalPosition({1, 2});
    EXPECT_NEAR(gun.Position().x, 4, 1e-5f);    // a mirrored parent mirrors the position
    gun.SetParent(nullptr);
    EXPECT_NEAR(gun.Position().x, 4, 1e-5f);
    EXPECT_NEAR(gun.Right().x, -1, 1e-5f);
    gun.SetLocalPosition({1, 2});
    gun.SetParent(&figure, Keep::LocalPose);
    EXPECT_NEAR(gun.LocalPosition().x, 1, 1e-5f);
    EXPECT_THROW(figure.SetParent(&gun), Error);
}

TEST_F(LifeTest, ChildrenGoWithTheirParentWhoeverElseHasLeftIt)
{
    class LooksBack : public Component {
        void OnDestroy() override { EXPECT_EQ(Object().Position().x, 1); }
    };
    auto& figure = CreateObject("Figure");
    auto& gun = figure.AddChild("Gun");
    auto& muzzle = gun.AddChild("Muzzle");
    auto& hat = figure.AddChild("Hat");
    hat.Add<LooksBack>();
    for (auto* part : {&gun, &hat})
        part->SetLocalPosition({1, 0});
    EXPECT_EQ(muzzle.Position().x + hat.Position().x, 2);
    hat.Destroy();
    Frames(1);
    figure.SetPosition({5, 0});
    EXPECT_EQ(muzzle.Position().x, 6);
    gun.SetParent(nullptr);
    figure.SetPosition({9, 0});
    EXPECT_EQ(muzzle.Position().x, 6);
    gun.SetPosition({7, 0});
    EXPECT_EQ(muzzle.Position().x, 7);
}
