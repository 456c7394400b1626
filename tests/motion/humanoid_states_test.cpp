#include "content/templates/figure.h"
#include "engine/core/enum_name.h"
#include "engine/motion/animator.h"
#include "engine/physics/physics.h"
#include "game/kinds/humanoid_animation.h"
#include "tests/battle/battle_test.h"

#include <filesystem>
#include <set>

using namespace Korvane;

using namespace std::string_literals;

namespace {
/// Returns the names of all values of `HumanoidAnimation`.
std::vector<std::string> AnimationNames()
{
    std::vector<std::string> names;
    for (int number = 0; number < 256; ++number) {
        const auto name = EnumName(static_cast<HumanoidAnimation>(number));
        if (std::isalpha(static_cast<unsigned char>(name[0])))
            names.push_back(name);
    }
    return names;
}

/// Returns the time of the clip's first event with this name, or nothing if there is none.
std::optional<float> TimeOf(const MotionClip& clip, std::string_view event)
{
    for (const auto& known : clip.Events) {
        if (known.Name == event)
            return known.Time;
    }
    return std::nullopt;
}

std::optional<float> LastTimeOf(const MotionClip& clip, std::string_view event)
{
    std::optional<float> time;
    for (const auto& known : clip.Events) {
        if (known.Name == event)
            time = known.Time;
    }
    return time;
}
}

TEST(HumanoidStates, AllTablesAndClipsReadWithoutAMistake)
{
    std::string log;
    const int listener = Log::Listen([&](const std::string& message, const std::string&, LogKind) { log += message + "\n"; });
    int tables = 0;
    for (const auto& file : std::filesystem::directory_iterator(KORVANE_SOURCE "/content/motion")) {
        if (file.path().extension() == ".states" && ++tables)
            EXPECT_GT(MotionStateTable::Named(file.path().stem().string())->StateCount(), 0) << file.path();
    }
    Log::Flush();
    Log::StopListening(listener);
    EXPECT_GT(tables, 0);
    EXPECT_EQ(log, "");
}

TEST(HumanoidStates, EveryAnimationHasItsState)
{
    const auto table = MotionStateTable::Named("humanoid");
    const auto names = AnimationNames();
    EXPECT_EQ(names.size(), 189u);
    for (const auto& name : names)
        EXPECT_GE(table->Find(name), 0) << name;
    for (const auto* name : {"Death1", "Death2", "DeathArm1", "DeathArm2", "Pump", "PumpReverse", "PumpBoltPistol", "PumpBoltPistolShield",
                             "PumpBoltRifle", "PumpBoltBullpupRifle", "PumpLeverShotgun", "PumpLeverRifle"})
        EXPECT_GE(table->Find(name, 0), 0) << name;
    EXPECT_GE(table->Find("Leap", 1), 0);
    EXPECT_GE(table->Find("Cleanup", 0), 0);
    EXPECT_GE(table->Find("Cleanup", 1), 0);
}

TEST(HumanoidStates, EmotesLastAsLongAsTheGameWaits)
{
    const std::pair<const char*, float> lengths[] = {
        {"EmotesHandstand", 3.917f}, {"EmotesSquatDance", 2.833f}, {"EmotesSurveillance", 4}, {"EmotesYouAreDead", 1.917f},
        {"EmotesFlex", 2.65f},       {"EmotesSalute", 3},          {"EmotesRocky", 3.7f},     {"EmotesTBOI", 4},
        {"EmotesPushup", 5.367f},    {"EmotesHighReady", 5},       {"TakeDown", 1.83f}};
    const auto table = MotionStateTable::Named("humanoid");
    for (const auto& [name, length] : lengths)
        EXPECT_NEAR(table->State(table->Find(name)).Clip->Length, length, 0.001f) << name;
}

TEST(HumanoidStates, ReloadsTellTheirMomentsInOrder)
{
    constexpr std::pair<const char*, const char*> orders[] = {{"OnWeaponCylinderOpened", "OnWeaponCylinderClosed"},
                                                              {"OnSubWeaponCylinderOpened", "OnSubWeaponCylinderClosed"},
                                                              {"OnWeaponMagOut", "OnWeaponMagIn"},
                                                              {"OnWeaponMagDetached", "OnWeaponMagAttached"},
                                                              {"OnWeaponMagShow", "OnWeaponMagIn"},
                                                              {"OnWeaponMagShow", "OnWeaponMagHide"},
                                                              {"OnWeaponBoltPulled", "OnWeaponBoltForwarded"},
                                                              {"OnWeaponCylinderOpened", "OnWeaponMagIn"}};
    const auto table = MotionStateTable::Named("humanoid");
    std::set<std::string> told;
    for (const auto& name : AnimationNames()) {
        if (!name.starts_with("Reload"))
            continue;
        const auto& clip = *table->State(table->Find(name)).Clip;
        for (const auto& [first, second] : orders) {
            const auto before = TimeOf(clip, first), after = LastTimeOf(clip, second);
            if (before && after)
                EXPECT_LE(*before, *after) << name << ": " << first << ", " << second;
        }
        for (const auto& event : clip.Events) {
            told.insert(event.Name);
            EXPECT_LT(event.Time, clip.Length) << name << ": " << event.Name;
        }
        // What the hand takes out must end up in the weapon or be hidden: the hand must not keep it after the clip.
        if (TimeOf(clip, "OnWeaponMagShow"))
            EXPECT_TRUE(TimeOf(clip, "OnWeaponMagIn") || TimeOf(clip, "OnWeaponMagHide")) << name;
    }
    EXPECT_EQ(told.size(), 19u);
}

/// Moves a figure over the ground at the speed of its gait.
class GaitTest : public SceneTest, public testing::WithParamInterface<std::pair<std::string, float>> {};

TEST_P(GaitTest, TheStandingFootStaysWhereItIs)
{
    const auto [gait, pace] = GetParam();
    auto& figure = CreateObject("Figure");
    Figure::Build(figure, {});
    const auto animator = figure.Add<Animator>("humanoid");
    const float speed = MotionStateTable::Named("humanoid")->State(MotionStateTable::Named("humanoid")->Find(gait)).GaitSpeed * pace;
    animator->SetBool("Walking", true);
    animator->SetBool("Sprinting", gait == "Sprint");
    animator->SetBool("TacticalSprinting", gait == "TacticalSprint");
    animator->SetBool("Crouching", gait == "CrouchWalk");
    animator->SetGroundSpeed(speed);
    Frames(60);
    ASSERT_TRUE(animator->IsIn(gait));

    const Vec2 toe{0.12f, -0.08f};
    float slid = 0, lowest = 1;
    int standing = 0;
    for (int frame = 0; frame < 120; ++frame) {
        Vec2 before[2];
        const Ref<SceneObject> feet[] = {figure.FindBelow("FootL"), figure.FindBelow("FootR")};
        for (int i = 0; i < 2; ++i)
            before[i] = feet[i]->ToWorld(toe);
        figure.SetPosition(figure.Position() + Vec2{speed / 60, 0});
        Frames(1);
        for (int i = 0; i < 2; ++i) {
            const Vec2 now = feet[i]->ToWorld(toe);
            lowest = std::min(lowest, now.y);
            if (std::max(now.y, before[i].y) < 0.012f) {
                slid += std::abs(now.x - before[i].x);
                ++standing;
            }
        }
    }
    EXPECT_GT(standing, 30);
    EXPECT_LT(slid / static_cast<float>(standing), std::abs(speed) / 60 * 0.15f);
    EXPECT_GT(lowest, -0.03f);
}

INSTANTIATE_TEST_SUITE_P(Gaits, GaitTest,
                         testing::Values(std::pair{"Walk"s, 1.0f}, std::pair{"Walk"s, 1.5f}, std::pair{"Walk"s, -0.8f},
                                         std::pair{"Sprint"s, 1.0f}, std::pair{"TacticalSprint"s, 1.0f}, std::pair{"CrouchWalk"s, 1.0f}));

using HitLimbsTest = BattleTest;

TEST_F(HitLimbsTest, AreFoundToTheirTipsWhereverAMotionPutsThem)
{
    auto& soldier = Spawn(UnitTeam::Enemy, 10);
    soldier.Face(true);
    auto& giant = soldier.Object();
    giant.SetLocalScale(3);
    const auto animator = giant.GetInChildren<Animator>();
    const auto parts = giant.AllInChildren<Collider>();
    for (const auto& name : AnimationNames()) {
        if (name.starts_with("Death"))
            continue;
        animator->Play("Leap");    // a leap moves the legs farthest out of the character's hull
        animator->Play(name);
        for (int moment = 0; moment < 20; ++moment) {
            Frames(moment < 5 ? 2 : 6);
            for (const auto& part : parts) {
                if (part->Kind() != ColliderKind::Limb)
                    continue;
                const Vec2 tip = part->Offset() * 1.9f;    // the box of a limb begins at its joint, so this is almost its other end
                const auto found = Physics::Overlap(part->Object().ToWorld(tip), 0.01f, Layers::Mask("Enemy"));
                EXPECT_TRUE(std::ranges::find(found, part) != found.end()) << name << ": " << part->Object().Name();
            }
        }
    }
}
