#include "engine/motion/animator.h"
#include "engine/motion/arm_ik.h"
#include "tests/scene_test.h"

namespace {
std::shared_ptr<const MotionClip> Clip(std::string_view name)
{
    static const std::map<std::string_view, std::string_view> texts{
        {"idle", "length 1\nloops\nArm turn 0: 0 | 0.5: 10 | 1: 0"},
        {"fire", "length 0.2\nArm turn 0 : 40 | 0.2 even: 60\nevent 0.1 Bang"},
        {"reload", "length 1\nMagazine show 0: on | 0.5: off\nArm turn 0: 20\nevent 0.5 MagOut\nevent 0.9 MagIn"},
        {"walk", "length 1\nloops\nLeg turn 0: -30 | 0.5 even: 30 | 1 even: -30"},
        {"stand", "length 1\nLeg turn 0: 0"}};
    return std::make_shared<MotionClip>(MotionClip::Parse(name, texts.at(name)));
}

const auto Table = std::make_shared<MotionStateTable>(MotionStateTable::Parse("test.states", R"(
start Idle
start Stand
Idle    clip idle
Fire    clip fire    speed FireSpeed  then Idle 0.1
Reload  clip reload  speed ReloadSpeed
Stand   clip stand   layer 1
Walk    clip walk    layer 1  speed MoveSpeed
if Walking      Stand -> Walk 0
if not Walking  Walk -> Stand 0
)",
                                                                              Clip));

class AnimatorTest : public SceneTest {
protected:
    SceneObject& m_Figure = CreateObject("Figure");
    SceneObject& m_Arm = m_Figure.AddChild("Arm");
    SceneObject& m_Leg = m_Figure.AddChild("Leg");
    Ref<Animator> m_Animator = m_Figure.Add<Animator>(Table);

    static float Degrees(const SceneObject& limb) { return limb.LocalRotation().Degrees; }
};
}

TEST_F(AnimatorTest, AOneShotStartsAnewAndLeadsBack)
{
    m_Animator->CrossFade("Fire", 0);
    Frames(6);
    EXPECT_NEAR(Degrees(m_Arm), 50, 0.1f);
    m_Animator->CrossFade("Fire", 0);
    Frames(3);
    EXPECT_NEAR(Degrees(m_Arm), 45, 0.1f);
    Advance(0.5f);
    EXPECT_TRUE(m_Animator->IsIn("Idle"));
    EXPECT_LT(Degrees(m_Arm), 11);
    m_Animator->CrossFade("Nonsense", 0);
    m_Animator->CrossFade("", 0);
    EXPECT_TRUE(m_Animator->IsIn("Idle"));
}

TEST_F(AnimatorTest, EventsComeAtTheirTimesScaledBySpeed)
{
    std::string heard;
    m_Animator->OnEvent("MagOut").Add([&] { heard += "out"; });
    m_Animator->OnEvent("MagIn").Add([&] { heard += "in"; });
    m_Animator->SetFloat("ReloadSpeed", 2);
    m_Animator->CrossFade("Reload", 0);
    Advance(0.2f);
    EXPECT_EQ(heard, "");
    Advance(0.1f);
    EXPECT_EQ(heard, "out");
    Advance(1);
    EXPECT_EQ(heard, "outin");
}

TEST_F(AnimatorTest, AParameterDrivesTheLegsAndTheWeightTakesThemAway)
{
    m_Animator->SetBool("Walking", true);
    Frames(1);
    Advance(0.25f);
    EXPECT_TRUE(m_Animator->IsIn("Walk"));
    EXPECT_NEAR(Degrees(m_Leg), 0, 1.1f);
    m_Animator->SetFloat("MoveSpeed", -1);    // plays backwards, past the start of the loop
    Advance(0.5f);
    EXPECT_NEAR(Degrees(m_Leg), 0, 1.1f);
    Advance(0.25f);
    EXPECT_GT(Degrees(m_Leg), 25);
    m_Animator->SetLayerWeight(1, 0);
    Frames(1);
    EXPECT_NEAR(Degrees(m_Leg), 0, 0.01f);
}

TEST_F(AnimatorTest, AnArmRestsAsItWasBuiltWhateverItsHandReachedFor)
{
    auto& figure = CreateObject("Figure");
    auto& arm = figure.AddChild("Arm");
    const auto animator = figure.Add<Animator>(std::make_shared<MotionStateTable>(
        MotionStateTable::Parse("arms.states", "start Stand\nStand clip stand\nReload clip reload", Clip)));
    Frames(1);
    arm.SetLocalRotation(Turn{70});
    animator->CrossFade("Reload", 0);
    Frames(1);
    EXPECT_NEAR(Degrees(arm), 20, 0.1f);
}

TEST_F(AnimatorTest, ActivationBeginsInTheStartStateAndCallsMeanwhileAreHarmless)
{
    m_Animator->CrossFade("Reload", 0);
    Frames(1);
    m_Figure.SetActive(false);
    m_Animator->CrossFade("Fire", 0);
    m_Figure.SetActive(true);
    EXPECT_TRUE(m_Animator->IsIn("Idle"));
    m_Animator->CrossFade("Fire", 0.01f);
    EXPECT_TRUE(m_Animator->IsIn("Fire"));
    EXPECT_FLOAT_EQ(m_Animator->ClipLength("Fire"), 0.2f);
    EXPECT_FLOAT_EQ(m_Animator->ClipLength("None"), 0);
}

TEST_F(AnimatorTest, AHandReachesItsGripAlsoWhenMirrored)
{
    auto& lower = m_Arm.AddChild("Lower");
    lower.SetLocalPosition({0, -0.5f});
    for (const Turn facing : {Turn{}, Mirrored}) {
        m_Figure.SetRotation(facing);
        const Vec2 grip = m_Figure.ToWorld({0.6f, 0.2f});
        ArmIK::PutHandAt({m_Arm, lower, 0.5f, 0.4f, -1}, grip);
        const Vec2 hand = lower.ToWorld({0, -0.4f});
        EXPECT_NEAR(Distance(hand, grip), 0, 0.001f);
    }
}

TEST(MotionClip, MistakesNameTheLineAndTheRestStillCounts)
{
    std::string log;
    const int listener = Log::Listen([&](const std::string& message, const std::string&, LogKind) { log += message + "\n"; });
    const auto clip = MotionClip::Parse("bad.motion", "length 2\nArm turn 0: x\nArm spin 0: 1\nLeg turn 0: 5 // fine\n"
                                                      "Leg turn 1: 5 | 0.5: 6");
    MotionStateTable::Parse("bad.states", "start Sitt\nSit clip sit", [&](std::string_view) { return std::make_shared<MotionClip>(clip); });
    Log::StopListening(listener);
    EXPECT_EQ(clip.Tracks.size(), 1u);
    EXPECT_FLOAT_EQ(clip.Length, 2);
    EXPECT_NE(log.find("bad.motion:2: Not a number: \"x\""), log.npos) << log;
    EXPECT_NE(log.find("bad.motion:3: "), log.npos);
    EXPECT_NE(log.find("bad.motion:5: "), log.npos);
    EXPECT_NE(log.find("bad.states: There is no state \"Sitt\""), log.npos);
}
