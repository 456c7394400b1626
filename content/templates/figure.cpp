#include "content/templates/figure.h"

#include "content/templates/thick_line.h"
#include "engine/motion/arm_ik.h"

namespace Korvane {
namespace {
// These factors multiply the brightness of the figure's color.
constexpr float FullBrightness = 1;
constexpr float FarLimbBrightness = 0.72f;
constexpr float NeckBrightness = 0.86f;
constexpr float BootBrightness = 0.42f;

// Units.
constexpr float TorsoWidth = 0.24f, NeckWidth = 0.13f, HeadWidth = 0.39f, ArmWidth = 0.17f, LegWidth = 0.19f, BootWidth = 0.16f;
constexpr Vec2 NoOffset{};    // the limb ends or bends exactly at the joint

SceneObject& AddJoint(SceneObject& parent, const std::string& name, Vec2 position)
{
    auto& joint = parent.AddChild(name);
    joint.SetLocalPosition(position);
    return joint;
}

/// Draws a thick line through the joints, or a disc if there is only one.
void DrawLimb(SceneObject& object, std::vector<Limb::Joint> joints, float width, int level, Color tint, float brightness)
{
    const auto limb = object.Add<Limb>(std::move(joints), width, level);
    limb->SetTint(tint);
    limb->SetBrightness(brightness);
}

/// Keeps the muzzle at the rotation of the whole figure. The weapon sways while the figure runs, but its shots fly straight ahead.
class StraightAim : public Component {
public:
    explicit StraightAim(Ref<SceneObject> figure) : m_Figure(std::move(figure)) {}

private:
    void OnLateFrame() override { Object().SetRotation(m_Figure->Rotation()); }

    Ref<SceneObject> m_Figure;
};

/// Builds a leg with its boot. `side` is "L" or "R".
void BuildLeg(SceneObject& hips, const std::string& side, int drawLevel, Color tint, float brightness)
{
    auto& upper = AddJoint(hips, "UpperLeg" + side, {});
    auto& lower = AddJoint(upper, "LowerLeg" + side, {0, -Figure::UpperLeg});
    auto& foot = AddJoint(lower, "Foot" + side, {0, -Figure::LowerLeg});
    DrawLimb(upper, {{upper, NoOffset}, {lower, NoOffset}, {foot, {0, 0.02f}}}, LegWidth, drawLevel, tint, brightness);
    constexpr Vec2 heel{-0.015f, 0}, toe{0.12f, -0.01f};
    const auto boot = AddThickLine(foot, heel, toe, BootWidth, drawLevel + 1);
    boot->SetTint(tint);
    boot->SetBrightness(brightness * BootBrightness);
    boot->SetRimWidth(0);
}

/// Builds an arm whose hand follows the object `handGoal` while that object is active. Otherwise, only animations move the arm. `side` is
/// "L" or "R".
void BuildArm(SceneObject& torso, SceneObject& handGoal, const std::string& side, int drawLevel, Color tint, float brightness)
{
    auto& upper = AddJoint(torso, "UpperArm" + side, {0, 0.50f});
    auto& lower = AddJoint(upper, "LowerArm" + side, {0, -Figure::UpperArm});
    auto& hand = AddJoint(lower, "Hand" + side, {0, -Figure::LowerArm});
    DrawLimb(upper, {{upper, NoOffset}, {lower, NoOffset}, {hand, NoOffset}}, ArmWidth, drawLevel, tint, brightness);
    constexpr float elbowPointsBackwards = 1;    // -1 would let it point forwards
    const ArmIK::Arm arm{.Upper = upper,
                         .Lower = lower,
                         .UpperLength = Figure::UpperArm,
                         .LowerLength = Figure::LowerArm,
                         .Bend = elbowPointsBackwards,
                         .Hand = hand};
    torso.Add<ArmIK>(arm, handGoal);
}
}

/// Builds the jointed line figure of a soldier or zombie below `mesh`.
void Figure::Build(SceneObject& mesh, Color tint)
{
    auto& hips = AddJoint(mesh, "Hips", {0, HipHeight});
    auto& torso = AddJoint(hips, "Torso", {});
    DrawLimb(torso, {{torso, {0, 0.02f}}, {torso, {0, 0.5f}}}, TorsoWidth, Level::Trunk, tint, FullBrightness);
    auto& head = AddJoint(torso, "Head", {0.03f, 0.83f});
    DrawLimb(torso.AddChild("Neck"), {{torso, {0, 0.52f}}, {head, {-0.01f, -0.12f}}}, NeckWidth, Level::Trunk - 1, tint, NeckBrightness);
    DrawLimb(head, {{head, NoOffset}}, HeadWidth, Level::Head, tint, FullBrightness);    // with a single point, the limb is a disc

    auto& weaponHolder = AddJoint(torso, "WeaponHolder", {0.36f, 0.36f});
    AddJoint(weaponHolder, "Muzzle", {0.6f, 0.05f}).Add<StraightAim>(mesh);    // shots fly straight ahead while the weapon sways
    // The grips are where the hands hold the weapon. Animations move the hand goals elsewhere, for example to reload.
    auto& gripR = AddJoint(weaponHolder, "GripR", {});
    auto& gripL = AddJoint(weaponHolder, "GripL", {0.28f, 0.03f});
    auto& rightHandGoal = AddJoint(gripR, "ReachR", {});
    auto& leftHandGoal = AddJoint(gripL, "ReachL", {});
    BuildArm(torso, leftHandGoal, "L", Level::FarArm, tint, FarLimbBrightness);
    BuildArm(torso, rightHandGoal, "R", Level::NearArm, tint, FullBrightness);
    BuildLeg(hips, "L", Level::FarLeg, tint, FarLimbBrightness);
    BuildLeg(hips, "R", Level::NearLeg, tint, FullBrightness);
}
}
