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
constexpr int RuinDrawLevel = 22;    // in front of the landmarks, which have the drawing level 20

/// Creates the ruin when its building has been destroyed.
class RuinCreator : public Component {
public:
    Drawing m_Ruin;

private:
    void OnFrame() override
    {
        if (Get<Health>()->Alive())
            return;
        auto& ruin = CreateObject("Ruin");
        ruin.SetPosition(Object().Position());
        ruin.Add<Sprite>(m_Ruin, DrawOrder::Scenery, RuinDrawLevel);
        SetEnabled(false);    // so that only one ruin is created
    }
};
}

void SetRuin(SceneObject& building, const Drawing& ruin) { building.Add<RuinCreator>()->m_Ruin = ruin; }

/// Builds a building of the players' side. Enemies attack it, and it has a health bar.
void BuildBuilding(SceneObject& building, const Drawing& drawing)
{
    constexpr float barGap = 0.2f;            // units between the drawing and the health bar
    constexpr float barThickness = 0.085f;    // units
    const Rect bounds = drawing.Bounds();
    building.SetLayer(Layers::Index("Ally"));
    building.Add<SortingGroup>()->m_Level = -1;    // behind all soldiers
    building.Add<Body>()->SetKinematic(true);
    building.Add<BoxCollider>(bounds.Size(), bounds.Center());
    building.AddChild("Mesh").Add<Sprite>(drawing, DrawOrder::Bodies);
    const auto health = building.Add<Health>();
    health->m_HealthType = HealthType::Obstacle;
    health->m_BloodType = BloodType::Spark;
    auto& canvas = building.AddChild("Canvas");
    canvas.SetLocalPosition({0, bounds.Max.y + barGap});
    constexpr float minBarLength = 1;    // units
    const float barLength = std::max(minBarLength, bounds.Size().x * 0.6f);
    building.Add<HitVFX>()->m_HPSlider = canvas.Add<WorldBar>(Vec2{barLength, barThickness}, HealthBarColor(UnitTeam::Ally));
    building.Add<CharacterUI>()->m_Canvas = canvas;
    building.Add<ObstacleCharacterController>()->m_UnitTeam = UnitTeam::Ally;    // makes enemies attack the building
}
}
