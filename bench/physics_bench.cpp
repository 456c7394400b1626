#include "engine/loop.h"
#include "engine/motion/animator.h"
#include "engine/physics/physics.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include <chrono>

// Measures 60 walking, animated figures with 12 limb shapes each, compared with the least
// possible work: Box2D moves only the 60 root bodies, and the joints are computed in flat arrays.

namespace {
constexpr int Figures = 60, Limbs = 12;
constexpr int Frames = 600;
constexpr float FrameSeconds = 1 / 60.0f;
constexpr Vec2 FigureSize{0.5f, 1.8f};
constexpr float GroundLength = 4000, WalkingSpeed = 2;

// Each joint's parent stands before it: hips, chest, head, then arms and legs of two parts with a hand or a foot.
struct Joint {
    int Parent;
    Vec2 Place;
};
constexpr Joint Joints[Limbs] = {{-1, {0, 0.9f}}, {0, {0, 0.3f}}, {1, {0, 0.35f}},  {1, {0, 0.2f}}, {3, {0, -0.3f}},  {1, {0, 0.2f}},
                                 {5, {0, -0.3f}}, {0, {0, 0}},    {7, {0, -0.45f}}, {0, {0, 0}},    {9, {0, -0.45f}}, {2, {0, 0.2f}}};

float Swing(float seconds, int joint) { return 30 * std::sin(seconds * 2 * Pi + static_cast<float>(joint)); }

/// Keeps walking at the same speed, as a character does in each physics step.
class Walker : public Component {
    void OnPhysicsStep() override
    {
        const auto body = Get<Body>();
        body->SetVelocity({WalkingSpeed, body->Velocity().y});
    }
};

/// Returns a looping clip of one second in which every joint swings.
std::shared_ptr<const MotionStateTable> WalkingTable()
{
    std::string walk = "length 1\nloops\n", path;
    std::string paths[Limbs];
    for (int i = 0; i < Limbs; ++i) {
        const int parent = Joints[i].Parent;
        paths[i] = (parent < 0 ? "" : paths[parent] + "/") + "Limb" + std::to_string(i);
        walk += paths[i] + " turn";
        for (int key = 0; key <= 4; ++key) {
            const float at = static_cast<float>(key) / 4;
            walk += (key ? " | " : " ") + std::to_string(at) + ": " + std::to_string(Swing(at, i));
        }
        walk += "\n";
    }
    const auto clip = std::make_shared<MotionClip>(MotionClip::Parse("walk", walk));
    return std::make_shared<MotionStateTable>(
        MotionStateTable::Parse("bench.states", "start Walk\nWalk clip walk\n", [=](std::string_view) { return clip; }));
}

void BuildCrowd()
{
    static const auto table = WalkingTable();
    CreateObject("Ground").Add<BoxCollider>(Vec2{GroundLength, 1}, Vec2{0, -0.5f});
    for (int i = 0; i < Figures; ++i) {
        auto& figure = CreateObject("Figure");
        figure.SetPosition({static_cast<float>(i) * 1.5f, 0.01f});
        figure.Add<Body>()->SetFixedRotation(true);
        figure.Add<BoxCollider>(FigureSize, Vec2{0, FigureSize.y / 2}, ColliderKind::Figure)->m_Friction = 0;
        figure.Add<Walker>();
        std::vector<SceneObject*> limbs;
        for (const auto& joint : Joints) {
            auto& above = joint.Parent < 0 ? figure : *limbs[static_cast<size_t>(joint.Parent)];
            auto& limb = above.AddChild("Limb" + std::to_string(limbs.size()));
            limb.SetLocalPosition(joint.Place);
            limb.Add<BoxCollider>(Vec2{0.12f, 0.4f}, Vec2{0, 0.1f}, ColliderKind::Limb);
            limbs.push_back(&limb);
        }
        figure.Add<Animator>(table);
    }
}

/// Does the least possible work for the same crowd: rays can't hit the limbs, and positions aren't interpolated between physics steps.
class MinimalCrowd {
public:
    MinimalCrowd()
    {
        const b2BodyDef still;
        b2PolygonShape ground;
        ground.SetAsBox(GroundLength / 2, 0.5f, {0, -0.5f}, 0);
        m_World.CreateBody(&still)->CreateFixture(&ground, 0);
        for (int i = 0; i < Figures; ++i) {
            b2BodyDef walking;
            walking.type = b2_dynamicBody;
            walking.fixedRotation = true;
            walking.position.Set(static_cast<float>(i) * 1.5f, 0.01f);
            b2PolygonShape hull;
            hull.SetAsBox(FigureSize.x / 2, FigureSize.y / 2, {0, FigureSize.y / 2}, 0);
            m_Bodies.push_back(m_World.CreateBody(&walking));
            m_Bodies.back()->CreateFixture(&hull, 1)->SetFriction(0);
        }
    }

    void Frame(int frame)
    {
        m_Waiting += FrameSeconds;
        while (m_Waiting >= Time::PhysicsStep()) {
            m_Waiting -= Time::PhysicsStep();
            for (b2Body* body : m_Bodies)
                body->SetLinearVelocity({WalkingSpeed, body->GetLinearVelocity().y});
            m_World.Step(Time::PhysicsStep(), 8, 3);
        }
        for (size_t figure = 0; figure < Figures; ++figure) {
            const b2Vec2 at = m_Bodies[figure]->GetPosition();
            auto* joints = &m_Joints[figure * Limbs];
            for (int i = 0; i < Limbs; ++i) {
                const float angle = Swing(static_cast<float>(frame) * FrameSeconds, i) * ToRadians;
                const float sine = std::sin(angle), cosine = std::cos(angle);
                const auto& [parent, place] = Joints[i];
                const Affine above = parent < 0 ? Affine{1, 0, 0, 1, at.x, at.y} : joints[parent];
                joints[i] = above * Affine{cosine, sine, -sine, cosine, place.x, place.y};
            }
        }
        benchmark::DoNotOptimize(m_Joints.data());
    }

private:
    b2World m_World{{0, -9.8f}};
    std::vector<b2Body*> m_Bodies;
    std::vector<Affine> m_Joints{Figures * Limbs};
    float m_Waiting = 0;
};

template <class Work>
double MicrosecondsPerFrame(Work work)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < Frames; ++i)
        work(i);
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / Frames;
}
}

static void WalkingCrowd(benchmark::State& state)
{
    std::vector<double> crowds, ratios;
    for (auto _ : state) {
        BuildCrowd();
        const double crowd = MicrosecondsPerFrame([](int) {
            Loop::RunFrame(FrameSeconds);
            // One ray a frame through the whole crowd makes all limbs update their positions.
            benchmark::DoNotOptimize(Physics::Ray({-100, 1.7f}, {1, 0}, 1000));
        });
        World::Get().Clear();
        MinimalCrowd minimal;
        crowds.push_back(crowd);
        ratios.push_back(crowd / MicrosecondsPerFrame([&](int frame) { minimal.Frame(frame); }));
    }
    // Uses the median of the ratios, because the processor's speed changes between rounds, but hardly within one.
    const auto middle = [](std::vector<double>& values) {
        std::sort(values.begin(), values.end());
        return values[values.size() / 2];
    };
    state.counters["us_a_frame"] = middle(crowds);
    state.counters["times_the_floor"] = middle(ratios);    // the limit is 5
}
BENCHMARK(WalkingCrowd)->Unit(benchmark::kMillisecond)->Iterations(15);
