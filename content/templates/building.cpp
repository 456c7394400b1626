#include "content/templates/building.h"

#include "content/templates/health_bar.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/scenery/obstacle_character_controller.h"

namespace Korvane {
namespace {
class Ruin : public Component {
public:
    Drawing m_Picture;

private:
    void OnFrame() override
    {
        constexpr int level = 22;    // among the scenery: before the landmarks
        if (Get<Health>()->Alive())
            return;
        auto& ruin = CreateObject("Ruin");
        ruin.SetPosition(Object().Position());
        ruin.Add<Sprite>(m_Picture, DrawOrder::Scenery, level);
        SetEnabled(false);
    }
};
}

void LeaveRuin(SceneObject& building, const Drawing& ruin) { building.Add<Ruin>()->m_Picture = ruin; }

void BuildBuilding(SceneObject& building, const Drawing& drawing)
{
    constexpr float barHeight = 0.2f;    // units above it
    const Rect bounds = drawing.Bounds();
    building.SetLayer(Layers::Index("Ally"));
    building.Add<SortingGroup>()->m_Level = -1;    // whoever stands before it is seen
    building.Add<Body>()->SetKinematic(true);
    building.Add<BoxCollider>(bounds.Size(), bounds.Center());
    building.AddChild("Mesh").Add<Sprite>(drawing, DrawOrder::Bodies);
    const auto health = building.Add<Health>();
    health->m_HealthType = HealthType::Obstacle;
    health->m_BloodType = BloodType::Spark;
    auto& canvas = building.AddChild("Canvas");
    canvas.SetLocalPosition({0, bounds.Max.y + barHeight});
    building.Add<HitVFX>()->m_HPSlider =
        canvas.Add<WorldBar>(Vec2{std::max(1.0f, bounds.Size().x * 0.6f), 0.085f}, HealthBarColor(UnitTeam::Ally));
    building.Add<CharacterUI>()->m_Canvas = canvas;
    building.Add<ObstacleCharacterController>()->m_UnitTeam = UnitTeam::Ally;
}
}
