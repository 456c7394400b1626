#include "engine/physics/physics.h"

#include "engine/physics/physics_world.h"
#include "tests/scene_test.h"

namespace {
/// Records which objects touch its own one.
class TouchRecorder : public Component {
public:
    std::string m_Trace;
    std::function<void()> m_OnTouch;

private:
    void Note(std::string_view what, Collider& other)
    {
        m_Trace += std::string(what) + other.BodyObject().Name() + " ";
        if (m_OnTouch)
            m_OnTouch();
    }
    void OnTriggerEnter(Collider& other) override { Note("+", other); }
    void OnTriggerExit(Collider& other) override { Note("-", other); }
    void OnCollisionEnter(const Contact& contact) override { Note("!", contact.Other); }
};

/// Turns on the simulation of its object's body.
class SimulationStarter : public Component {
    void OnEnable() override
    {
        if (const auto body = Get<Body>())
            body->SetSimulated(true);
    }
};

class PhysicsTest : public SceneTest {
protected:
    static SceneObject& Place(const std::string& name, Vec2 position)
    {
        auto& object = CreateObject(name);
        object.SetPosition(position);
        return object;
    }
    static SceneObject& Wall(const std::string& name, Vec2 position, Vec2 size)
    {
        auto& wall = Place(name, position);
        wall.Add<BoxCollider>(size);
        return wall;
    }
    /// Creates a ball that isn't affected by gravity.
    static SceneObject& Ball(const std::string& name, Vec2 position, float radius = 0.5f)
    {
        auto& ball = Place(name, position);
        ball.Add<Body>()->SetGravityScale(0);
        ball.Add<CircleCollider>(radius);
        return ball;
    }
    static Ref<TouchRecorder> Zone(Vec2 position, Vec2 size = {4, 4})
    {
        auto& zone = Place("Zone", position);
        zone.Add<BoxCollider>(size, Vec2{}, ColliderKind::Trigger);
        return zone.Add<TouchRecorder>();
    }
};
}

TEST_F(PhysicsTest, ATriggerTellsOfAllWaysInAndOut)
{
    const Vec2 inside{0, 0}, outside{100, 0};
    auto& ball = Ball("Ball", outside);
    const auto body = ball.Get<Body>();
    const auto collider = ball.Get<Collider>();
    const auto zone = Zone(inside);
    const auto trigger = zone->Get<Collider>();
    const auto reuse = [&] {
        ball.SetActive(false);
        ball.SetActive(true);
    };
    struct Case {
        const char* What;
        std::function<void()> Do;
        const char* Trace;
    };
    // Each case starts with the state in which the one before it ended.
    const Case cases[] = {
        {"jump in", [&] { ball.SetPosition(inside); }, "+Ball "},
        {"jump out", [&] { ball.SetPosition(outside); }, "-Ball "},
        {"made a copy that is moved by hand", [&] { body->SetKinematic(true); }, ""},
        {"moved in", [&] { ball.SetPosition(inside); }, "+Ball "},
        {"collider off", [&] { collider->SetEnabled(false); }, "-Ball "},
        {"collider on", [&] { collider->SetEnabled(true); }, "+Ball "},
        {"trigger off", [&] { trigger->SetEnabled(false); }, "-Ball "},
        {"trigger on", [&] { trigger->SetEnabled(true); }, "+Ball "},
        {"zone hidden", [&] { zone->Object().SetActive(false); }, "-Ball "},
        {"zone shown", [&] { zone->Object().SetActive(true); }, "+Ball "},
        {"simulation off", [&] { body->SetSimulated(false); }, "-Ball "},
        {"simulation on", [&] { body->SetSimulated(true); }, "+Ball "},
        {"reused from a pool within a frame", reuse, "-Ball +Ball "},
        {"passing each other", [&] { collider->SetCollisionWith(*trigger, false); }, "-Ball "},
        {"meeting again", [&] { collider->SetCollisionWith(*trigger, true); }, "+Ball "},
        {"ball destroyed", [&] { ball.Destroy(); }, "-Ball "},
    };
    Frames(4);
    for (const auto& [what, act, trace] : cases) {
        act();
        Frames(4);
        EXPECT_EQ(std::exchange(zone->m_Trace, {}), trace) << what;
    }
}

TEST_F(PhysicsTest, WhoGoesIsGoneEvenIfSomebodyLooksForHimMeanwhile)
{
    auto& ball = Ball("Ball", {});
    ball.Add<CircleCollider>(0.5f, Vec2{1, 0});
    const auto zone = Zone({});
    Frames(4);
    const auto look = [] { return Physics::Ray({-5, 0}, {1, 0}, 10).has_value(); };
    EXPECT_TRUE(look());
    zone->m_OnTouch = look;
    ball.SetPosition({0.1f, 0});    // the next ray finds the ball at this position
    ball.Destroy();
    Frames(4);
    EXPECT_EQ(zone->m_Trace, "+Ball +Ball -Ball -Ball ");
    EXPECT_FALSE(look());
}

TEST_F(PhysicsTest, WhoStandsInADestroyedZoneHearsThatItIsGone)
{
    auto& ball = Ball("Ball", {});
    const auto feeler = ball.Add<TouchRecorder>();
    const auto zone = Zone({});
    Frames(4);
    EXPECT_EQ(std::exchange(feeler->m_Trace, {}), "+Zone ");
    zone->Object().Destroy();
    Frames(1);
    EXPECT_EQ(feeler->m_Trace, "-Zone ");
}

TEST_F(PhysicsTest, ThingsMayBeMadeAndDestroyedInsideCallbacks)
{
    Wall("Ground", {0, -1}, {20, 2});
    Ref<SceneObject> grenade = Ball("Grenade", {0, 2});
    grenade->Get<Body>()->SetGravityScale(1);
    const auto feeler = grenade->Add<TouchRecorder>();
    const auto zone = Zone({0, 1}, {4, 0.5f});
    int made = 0;
    feeler->m_OnTouch = [&] {
        ++made;
        Ball("Splinter", grenade->Position());
        zone->Object().SetActive(false);
        grenade->SetActive(false);
        grenade->Destroy();
    };
    Advance(2);
    EXPECT_FALSE(grenade);
    EXPECT_GE(made, 1);
    EXPECT_EQ(Physics::Overlap({0, 1}, 5, Layers::All).size(),
              1u + static_cast<size_t>(made));    // the ground and the splinters
}

TEST_F(PhysicsTest, WhoEntersAlsoLeavesThoughACallbackEndsIt)
{
    auto& ball = Ball("Ball", {100, 0});
    const Ref<TouchRecorder> zones[] = {Zone({}), Zone({})};
    for (const auto& zone : zones) {
        zone->m_OnTouch = [&] {
            ball.Destroy();
            ball.SetActive(false);
        };
    }
    Frames(4);
    ball.SetPosition({});
    Frames(4);
    for (const auto& zone : zones)
        EXPECT_EQ(zone->m_Trace, "+Ball -Ball ");
}

TEST_F(PhysicsTest, ARocketStopsAtAThinWallAtEachStepLength)
{
    for (const float step : {0.03f, 0.035f, 0.04f}) {
        for (const std::string_view kind : {"fixed", "kinematic", "dynamic"}) {
            SCOPED_TRACE(std::to_string(step) + " " + std::string(kind));
            Time::SetPhysicsStep(step);
            for (int start = 0; start < 5; ++start) {    // so that the rocket meets the wall at different moments of a physics step
                auto& wall = Wall("Wall", {10, 0}, {0.05f, 4});
                if (kind != "fixed") {
                    wall.Add<Body>()->SetGravityScale(0);
                    wall.Get<Body>()->SetKinematic(kind == "kinematic");
                }
                auto& rocket = Ball("Rocket", {start * 0.37f, 0}, 0.1f);
                const auto feeler = rocket.Add<TouchRecorder>();
                Ref<TouchRecorder> line =
                    Zone({5, 0}, {0.05f, 4});    // as thin as the wall, but only a trigger through which the rocket flies
                rocket.Get<Body>()->AddImpulse({60, 0});
                Advance(0.5f);
                EXPECT_EQ(feeler->m_Trace, "+Zone -Zone !Wall ");
                EXPECT_EQ(line->m_Trace, "+Rocket -Rocket ");
                if (kind != "dynamic")
                    EXPECT_LT(rocket.Position().x, 10);
                World::Get().Clear();
            }
        }
    }
}

TEST_F(PhysicsTest, AFreeRocketKeepsItsSpeedAtEachStepLength)
{
    for (const float step : {0.03f, 0.035f, 0.04f}) {
        Time::SetPhysicsStep(step);
        auto& rocket = Ball("Rocket", {}, 0.1f);
        rocket.Get<Body>()->AddImpulse({60, 0});
        Advance(1);
        EXPECT_NEAR(rocket.Position().x, 60, 60 * step + 0.01f);    // objects are drawn up to one step late
        World::Get().Clear();
    }
}

TEST_F(PhysicsTest, AHeadShotHitsAFigureThatHasJustTurned)
{
    auto& figure = Place("Soldier", {10, 0});
    figure.Add<Body>()->SetKinematic(true);
    figure.Add<BoxCollider>(Vec2{0.6f, 1.8f}, Vec2{0, 0.9f}, ColliderKind::Figure);
    auto& mesh = figure.AddChild("Mesh");
    auto& head = mesh.AddChild("Head");
    head.SetLocalPosition({0.4f, 1.6f});    // the figure leans forward
    head.Add<CircleCollider>(0.15f, Vec2{}, ColliderKind::Limb);
    Frames(4);

    const auto shoot = [](float x) { return Physics::Ray({x, 5}, {0, -1}, 10); };
    EXPECT_TRUE(shoot(10.4f));
    EXPECT_FALSE(shoot(9.6f));
    mesh.SetLocalRotation(Mirrored);
    EXPECT_FALSE(shoot(10.4f));
    const auto hit = shoot(9.6f);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->Part->Object().Name(), "Head");
    EXPECT_EQ(hit->Object, &figure);
    EXPECT_NEAR(hit->Distance, 5 - 1.75f, 1e-4f);
    figure.SetLocalScale(2);
    EXPECT_NEAR(shoot(9.2f)->Distance, 5 - 3.5f, 1e-4f);
}

TEST_F(PhysicsTest, RaysAndOverlapsFindByLayerInOrder)
{
    const LayerTable table({{"Default", {"Default"}}, {"Enemy", {}}, {"Shop", {}}});
    auto& far = Wall("Far", {8, 0}, {1, 1});
    auto& near = Ball("Near", {4, 0});
    auto& turned = Wall("Turned", {6, 0}, {1, 1});
    turned.SetRotation(Turn{45});
    auto& shop = Zone({2, 0}, {1, 1})->Object();
    shop.SetLayer(Layers::Index("Shop"));
    const uint32_t theDefault = Layers::Mask("Default");

    const auto names = [](const auto& hits) {
        std::string all;
        for (const auto& hit : hits)
            all += hit.Object->Name() + " ";
        return all;
    };
    EXPECT_EQ(names(Physics::RayAll({0, 0}, {2, 0}, 100)), "Near Turned Far ");
    EXPECT_NEAR(Physics::RayAll({0, 0}, {1, 0}, 100)[1].Distance, 6 - std::sqrt(0.5f), 1e-4f);
    EXPECT_EQ(names(Physics::RayAll({8, 0}, {-1, 0}, 2.5f)), "Far Turned ");
    EXPECT_EQ(Physics::Ray({4, 0.1f}, {1, 0}, 100)->Distance, 0);    // the ray starts inside
    EXPECT_FALSE(Physics::Ray({0, 0}, {1, 0}, 3.4f));
    EXPECT_FALSE(Physics::Ray({0, 0}, {0, 0}, 100));

    near.SetLayer(Layers::Index("Enemy"));
    EXPECT_EQ(names(Physics::RayAll({0, 0}, {1, 0}, 100, theDefault)), "Turned Far ");
    EXPECT_EQ(Physics::Ray({0, 0}, {1, 0}, 100, Layers::Mask({"Enemy", "Shop"}))->Object, &near);

    const auto found = Physics::Overlap({6, 0}, 1.6f);
    ASSERT_EQ(found.size(), 3u);
    EXPECT_EQ(&found[0]->Object(), &far);    // the collider that was created first
    EXPECT_TRUE(Physics::Overlap({2, 0}, 0.5f).empty());
    EXPECT_EQ(Physics::Overlap({2, 0}, 0.5f, Layers::Mask("Shop"), Triggers::Included).size(), 1u);

    Ball("Second", {4, 0}).SetLayer(Layers::Index("Enemy"));
    EXPECT_EQ(Physics::Ray({4, 0.1f}, {1, 0}, 100)->Object, &near);    // the ray starts inside both: the one that was created first wins
}

TEST_F(PhysicsTest, WhoStandsInATriggerOfHisOwnHeightStaysInIt)
{
    constexpr float y = 0.01f, farFromOrigin = 54.56f;
    const auto zone = Zone({farFromOrigin, y}, {0.5f, 1.6f});
    auto& reach = Place("Reach", {farFromOrigin - 0.8f, y});
    reach.Add<Body>()->SetGravityScale(0);
    reach.Add<BoxCollider>(Vec2{1.2f, 1.6f});
    for (int i = 0; i < 300; ++i) {
        reach.SetPosition({farFromOrigin - 0.8f + 0.005f * static_cast<float>(i), y});
        Frames(1);
    }
    EXPECT_EQ(zone->m_Trace, "+Reach ");
}

TEST_F(PhysicsTest, AnObjectIsShownBetweenItsStepsAndMovesWhenPlaced)
{
    /// Records the position of its object in physics steps and in frames.
    class Watcher : public Component {
    public:
        std::vector<float> m_InSteps, m_InFrames;

    private:
        void OnPhysicsStep() override { m_InSteps.push_back(Object().Position().x); }
        void OnFrame() override { m_InFrames.push_back(Object().Position().x); }
    };
    Time::SetPhysicsStep(0.04f);
    auto& ball = Ball("Ball", {});
    const auto watcher = ball.Add<Watcher>();
    ball.Get<Body>()->SetVelocity({6, 0});
    Frames(30);
    for (size_t i = 1; i < watcher->m_InSteps.size(); ++i)
        EXPECT_NEAR(watcher->m_InSteps[i] - watcher->m_InSteps[i - 1], 6 * 0.04f, 1e-4f);
    for (size_t i = 5; i < watcher->m_InFrames.size(); ++i)
        EXPECT_NEAR(watcher->m_InFrames[i] - watcher->m_InFrames[i - 1], 6 / 60.0f, 1e-4f);

    // Rotating an object must not move its body: projectiles are rotated
    // into their direction of flight in each frame, and would lag behind.
    const float x = ball.Position().x;
    for (int i = 0; i < 30; ++i) {
        ball.SetRotation(Turn{static_cast<float>(i)});
        Frames(1);
    }
    EXPECT_NEAR(ball.Position().x, x + 3, 1e-3f);
    EXPECT_NEAR(ball.Rotation().Degrees, 29, 0.01f);

    ball.SetPosition({50, 0});
    EXPECT_FLOAT_EQ(ball.Position().x, 50);
    watcher->m_InSteps.clear();
    Frames(3);
    EXPECT_FLOAT_EQ(watcher->m_InSteps[0], 50);
}

TEST_F(PhysicsTest, ForcesPushThroughOneStepAndImpulsesAtOnce)
{
    auto& ball = Ball("Ball", {});
    const auto body = ball.Get<Body>();
    body->SetMass(2);
    body->AddImpulse({6, 0});
    EXPECT_FLOAT_EQ(body->Velocity().x, 3);
    body->AddForce({0, 400});
    Advance(0.2f);
    EXPECT_NEAR(body->Velocity().y, 400 * Time::PhysicsStep() / 2, 1e-3f);
    body->SetSimulated(false);
    ball.SetPosition({});
    body->SetSimulated(true);
    EXPECT_FLOAT_EQ(body->Velocity().x, 3);    // moving the object keeps its velocity
    ball.SetActive(false);
    ball.SetActive(true);
    EXPECT_FLOAT_EQ(body->Velocity().x, 0);    // an object from the pool starts at rest

    Physics::SetGravity({0, -3});
    body->SetGravityScale(1);
    const float step = Time::PhysicsStep();
    Advance(step * 10 + 0.001f);
    EXPECT_NEAR(body->Velocity().y, -3 * step * 10, 3 * step + 1e-3f);
    Physics::SetGravity({0, -9.8f});
}

TEST_F(PhysicsTest, FiguresNeitherStumbleOverSeamsNorHangOnThem)
{
    /// Keeps its horizontal speed in each physics step: along the ground, or against a wall.
    class Walker : public Component {
    public:
        float m_Speed = 0;

    private:
        void OnPhysicsStep() override { Get<Body>()->SetVelocity({m_Speed, Get<Body>()->Velocity().y}); }
    };
    const LayerTable table({{"Default", {"Default"}}, {"Figure", {"Default"}}});
    const auto add = [](Vec2 position, float speed) -> SceneObject& {
        auto& figure = Place("Soldier", position);
        figure.SetLayer(Layers::Index("Figure"));
        figure.Add<Body>()->SetFixedRotation(true);
        figure.Add<BoxCollider>(Vec2{0.5f, 1.8f}, Vec2{0, 0.9f}, ColliderKind::Figure)->m_Friction = 0;
        figure.Add<Walker>()->m_Speed = speed;
        return figure;
    };
    for (const float step : {0.03f, 0.035f, 0.04f}) {
        Time::SetPhysicsStep(step);
        for (int i = 0; i < 50; ++i) {
            Wall("Ground", {static_cast<float>(i), -0.5f}, {1, 1});
            Wall("Cliff", {-1, static_cast<float>(i)}, {1, 1});
        }
        std::map<float, SceneObject*> walking, falling;
        for (float speed = 0.5f; speed < 14; speed += 0.5f) {
            walking[speed] = &add({0.13f, 0.02f}, speed);
            falling[speed] = &add({-0.2f, 30 + speed / 10}, -speed);
        }
        Advance(2);
        for (const auto& [speed, figure] : walking) {
            EXPECT_NEAR(figure->Position().x, 0.13f + speed * 2, speed * 2 * step + 0.01f) << speed;
            EXPECT_NEAR(figure->Position().y, 0, 0.03f) << speed;
        }
        for (const auto& [speed, figure] : falling)
            EXPECT_NEAR(figure->Position().y, 30 + speed / 10 - 9.8f * 2, 1.2f) << speed;
        World::Get().Clear();
    }
}

TEST_F(PhysicsTest, AStackOfCratesStands)
{
    Wall("Ground", {0, -0.5f}, {20, 1});
    std::vector<SceneObject*> crates;
    for (int i = 0; i < 6; ++i) {
        crates.push_back(&Place("Crate", {0, 0.5f + static_cast<float>(i) * 1.01f}));
        crates.back()->Add<Body>();
        crates.back()->Add<BoxCollider>(Vec2{1, 1});
    }
    Advance(10);
    EXPECT_NEAR(crates.back()->Position().x, 0, 0.3f);
    EXPECT_NEAR(crates.back()->Position().y, 5.5f, 0.15f);
}

TEST_F(PhysicsTest, AThingInTheHandLeavesThePhysicsAndFallsWhenDropped)
{
    Wall("Ground", {0, -0.5f}, {20, 1});
    auto& hand = Place("Hand", {3, 2});
    hand.SetRotation(Mirrored);
    auto& gun = Ball("Gun", {0, 1}, 0.1f);
    const auto body = gun.Get<Body>();
    body->SetGravityScale(1);
    body->SetSimulated(false);
    gun.SetParent(&hand, Keep::LocalPose);
    gun.SetLocalPose({0.5f, 0});
    Frames(10);
    EXPECT_NEAR(gun.Position().x, 2.5f, 1e-4f);
    EXPECT_FALSE(Physics::Ray({2.5f, 5}, {0, -1}, 4));

    gun.SetParent(nullptr);
    body->SetSimulated(true);
    Advance(1);
    EXPECT_NEAR(gun.Position().x, 2.5f, 1e-3f);
    EXPECT_NEAR(gun.Position().y, 0.1f, 0.02f);
    EXPECT_LT(gun.Right().x, 0);    // it keeps its direction
}

TEST_F(PhysicsTest, ABodyThatAnEarlierComponentTurnsOnEntersThePhysicsOnce)
{
    auto& gun = CreateObject("Gun");
    gun.Add<SimulationStarter>();
    const auto body = gun.Add<Body>();
    const auto& solver = PhysicsWorld::Get().Solver();
    const int bodyCount = solver.GetBodyCount();
    body->SetSimulated(false);
    gun.SetActive(false);
    gun.SetActive(true);
    EXPECT_EQ(solver.GetBodyCount(), bodyCount);
}

TEST_F(PhysicsTest, AMineMayLeaveThePhysicsAfterSomebodyHasLookedForIt)
{
    const auto zone = Zone({0, 0});
    auto& mine = Ball("Mine", {0, 0});
    EXPECT_TRUE(Physics::Ray({0, 9}, {0, -1}, 20));    // a ray updates the shape, whose contacts are then reported in the next step
    mine.Get<Body>()->SetSimulated(false);
    Frames(3);
    EXPECT_EQ(zone->m_Trace, "");
    mine.Get<Body>()->SetSimulated(true);
    Frames(3);
    EXPECT_EQ(zone->m_Trace, "+Mine ");
}

TEST_F(PhysicsTest, AWallThatLosesItsPlaceAndItsLayerAtOnceStopsNobody)
{
    auto& wall = Wall("Wall", {0, 0}, {4, 1});
    const int layer = wall.Layer();
    wall.SetLayer(layer + 1);
    auto& ball = Ball("Ball", {0, 2});
    ball.Get<Body>()->SetGravityScale(1);
    Frames(3);
    wall.SetLayer(layer);
    wall.SetPosition({NAN, 0});
    Frames(3);
    wall.Destroy();
    Advance(2);
    EXPECT_LT(ball.Position().y, -2);
}

TEST_F(PhysicsTest, APlaceThatIsNoneHarmsNobodyElse)
{
    Wall("Ground", {0, -0.5f}, {20, 1});
    auto& ball = Ball("Ball", {0, 2});
    Frames(3);
    ball.SetPosition({NAN, NAN});    // as a corrupt state message does
    Ball("Nowhere", {NAN, 3});
    Wall("Nowhere", {NAN, 0}, {20, 1});
    Wall("Nowhere", {1e30f, 0}, {20, 1});    // so far away that all its corners have the same coordinates
    Wall("Nowhere", {0, 2}, {0, 0});
    Ball("Nowhere", {1e30f, 3}).Add<BoxCollider>(Vec2{1, 1});
    Ball("Nowhere", {0, 3}, 1e30f);
    Wall("Nowhere", {0, 2}, {20, 1}).SetLocalScale(1e30f);
    EXPECT_THROW(ball.Get<Body>()->SetVelocity({INFINITY, 0}), Error);
    Frames(10);
    EXPECT_FLOAT_EQ(ball.Position().y, 2);
    EXPECT_EQ(Physics::Ray({0, 9}, {0, -1}, INFINITY)->Object, &ball);
    EXPECT_FALSE(Physics::Ray({NAN, 9}, {0, -1}, 20));
    EXPECT_FALSE(Physics::Ray({1e30f, 9}, {1, 0}, 20));    // so far away that adding the direction doesn't change the position
    EXPECT_TRUE(Physics::Overlap({0, NAN}, 20).empty());
}
