#include "content/templates/figure.h"

#include "engine/drawing/limb.h"
#include "engine/motion/reach.h"

namespace Korvane {
namespace {
constexpr float FarShade = 0.72f;    // the far arm and leg are darker
constexpr float BootShade = 0.42f;

SceneObject& Joint(SceneObject& parent, const std::string& name, Vec2 place)
{
    auto& joint = parent.AddChild(name);
    joint.SetLocalPosition(place);
    return joint;
}

void Paint(SceneObject& on, std::vector<Limb::Joint> joints, float width, int level, Color tint, float shade)
{
    const auto limb = on.Add<Limb>(std::move(joints), width, level);
    limb->SetTint(tint);
    limb->SetShade(shade);
}

/// Looks where the figure looks: a weapon sways while its carrier runs, but shots go where he aims.
class Aim : public Component {
public:
    explicit Aim(Ref<SceneObject> figure) : m_Figure(std::move(figure)) {}

private:
    void OnLateFrame() override { Object().SetRotation(m_Figure->Rotation()); }

    Ref<SceneObject> m_Figure;
};

void BuildLeg(SceneObject& hips, const std::string& side, int level, Color tint, float shade)
{
    auto& upper = Joint(hips, "UpperLeg" + side, {});
    auto& lower = Joint(upper, "LowerLeg" + side, {0, -Figure::UpperLeg});
    auto& foot = Joint(lower, "Foot" + side, {0, -Figure::LowerLeg});
    Paint(upper, {{upper, {}}, {lower, {}}, {foot, {0, 0.02f}}}, 0.19f, level, tint, shade);
    const auto boot = foot.Add<Limb>(std::vector<Limb::Joint>{{foot, {-0.015f, 0}}, {foot, {0.12f, -0.01f}}}, 0.16f, level + 1);
    boot->SetTint(tint);
    boot->SetShade(shade * BootShade);
    boot->SetRim(0);
}

void BuildArm(SceneObject& torso, SceneObject& goal, const std::string& side, int level, Color tint, float shade)
{
    auto& upper = Joint(torso, "UpperArm" + side, {0, 0.50f});
    auto& lower = Joint(upper, "LowerArm" + side, {0, -Figure::UpperArm});
    auto& hand = Joint(lower, "Hand" + side, {0, -Figure::LowerArm});
    Paint(upper, {{upper, {}}, {lower, {}}, {hand, {}}}, 0.17f, level, tint, shade);
    torso.Add<Reach>(Reach::Arm{upper, lower, Figure::UpperArm, Figure::LowerArm, 1.0f, hand}, goal);
}
}

void Figure::Build(SceneObject& mesh, Color tint)
{
    auto& hips = Joint(mesh, "Hips", {0, HipHeight});
    auto& torso = Joint(hips, "Torso", {});
    Paint(torso, {{torso, {0, 0.02f}}, {torso, {0, 0.5f}}}, 0.24f, Trunk, tint, 1);
    auto& head = Joint(torso, "Head", {0.03f, 0.83f});
    Paint(torso.AddChild("Neck"), {{torso, {0, 0.52f}}, {head, {-0.01f, -0.12f}}}, 0.13f, Trunk - 1, tint, 0.86f);
    Paint(head, {{head, {}}}, 0.39f, Level::Head, tint, 1);

    auto& holder = Joint(torso, "WeaponHolder", {0.36f, 0.36f});
    Joint(holder, "Muzzle", {0.6f, 0.05f}).Add<Aim>(mesh);
    auto& reachR = Joint(Joint(holder, "GripR", {}), "ReachR", {});
    auto& reachL = Joint(Joint(holder, "GripL", {0.28f, 0.03f}), "ReachL", {});
    BuildArm(torso, reachL, "L", FarArm, tint, FarShade);
    BuildArm(torso, reachR, "R", NearArm, tint, 1);
    BuildLeg(hips, "L", FarLeg, tint, FarShade);
    BuildLeg(hips, "R", NearLeg, tint, 1);
}
}
