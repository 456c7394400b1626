// Templates of the targets on the shooting range.

#include "content/templates/drawn_parts.h"
#include "content/templates/soldier.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/scene/template.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/characters/hit_vfx.h"

namespace Korvane {
namespace {
/// Builds a target that doesn't move. `type` decides how much damage each weapon does to it.
void BuildTarget(SceneObject& target, const std::string& picture, HealthType type)
{
    const Drawing drawing(picture);
    target.Add<SortingGroup>();
    AddParts(target.AddChild("Mesh"), picture, DrawOrder::Bodies);
    target.Add<Body>()->SetKinematic(true);
    // Bullets and explosions hit the collider of kind `Limb`, rockets and flames the one of kind `Figure`.
    for (const auto kind : {ColliderKind::Limb, ColliderKind::Figure})
        target.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center(), kind);
    const auto health = target.Add<Health>();
    health->m_HealthType = type;
    health->m_BloodType = BloodType::Spark;
    auto& bar = target.AddChild("HP");
    bar.SetLocalPosition({0, drawing.Bounds().Max.y + 0.25f});
    target.Add<HitVFX>()->m_HPSlider = bar.Add<WorldBar>(Vec2{1, 0.085f}, Color::Hex(0x43d17a));
}

const Template Templates[] = {
    {"PracticeTarget", [](SceneObject& o) { BuildTarget(o, "props/practice_target", HealthType::Organic); }},
    {"ObstacleTarget", [](SceneObject& o) { BuildTarget(o, "props/iron_box", HealthType::Obstacle); }},
    {"VehicleTarget", [](SceneObject& o) { BuildTarget(o, "vehicles/hmgv_enemy", HealthType::Vehicle); }},
    {"HumanoidTarget",
     [](SceneObject& o) { BuildSoldier(o, *o.Add<HumanoidCharacterController>(), UnitTeam::Enemy, "Enemy", Color::Hex(0xc4cbd0)); }},
};
}
}
