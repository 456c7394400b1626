// Templates of cover and explosive barrels. Characters can walk through both. Cover stops only the shots of enemies, barrels only
// those of players.

#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/characters/hit_vfx.h"
#include "game/scenery/destroyable_obstacle.h"
#include "game/scenery/explosive_obstacle.h"
#include "game/scenery/obstacle_creator.h"

namespace Korvane {
namespace {
constexpr float BarrelHealth = 50;
constexpr int DrawLevel = -2;    // in front of driving vehicles, behind soldiers
constexpr const char* LayerStoppingEnemyShots = "Obstacle";
constexpr const char* LayerStoppingPlayerShots = "AllyObstacle";

/// Builds an object that shots can destroy. `Kind` is the component that decides what happens then.
template <class Kind>
Ref<Kind> BuildObstacle(SceneObject& obstacle, const Drawing& drawing, const char* layer, float healthPoints)
{
    obstacle.SetLayer(Layers::Index(layer));
    obstacle.Add<Sprite>(drawing, DrawOrder::Bodies, DrawLevel);
    obstacle.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center());
    BaseCharacterController* const noCharacter = nullptr;    // the hit points belong to an object, not to a character
    const auto health = obstacle.Add<Health>();
    health->m_HealthType = HealthType::Obstacle;
    health->m_BloodType = BloodType::Spark;
    health->Initialize(noCharacter, healthPoints);
    obstacle.Add<HitVFX>();
    return obstacle.Add<Kind>();
}

/// Draws the part "front" of a cover over the soldiers who stand behind the cover. The rest of the drawing stays behind them. If
/// there is no such part, draws the whole cover over the soldiers, so that it hides them.
void AddFront(SceneObject& cover, const std::string& drawing)
{
    if (Drawing(drawing).HasPart("front"))
        cover.AddChild("Front").Add<Sprite>(Drawing(drawing + "#front"), DrawOrder::Props);
    else
        cover.Get<Sprite>()->SetOrder(DrawOrder::Props);
}

/// Returns the template of a cover, which stops the shots of enemies until it is destroyed.
Template Cover(const char* name, const std::string& drawing, const std::string& drawingOfWreck, float healthPoints)
{
    return Template(name, [=](SceneObject& object) {
        const auto cover = BuildObstacle<DestroyableObstacle>(object, Drawing(drawing), LayerStoppingEnemyShots, healthPoints);
        AddFront(object, drawing);
        cover->m_OriginalSprite = Drawing(drawing);
        cover->m_DestroyedSprite = Drawing(drawingOfWreck);
    });
}

/// Returns the template of a barrel that explodes when a player shoots at it. The explosion damages enemies, cover and other barrels, but
/// no players or allies.
Template Barrel(const char* name, const std::string& drawing)
{
    return Template(name, [=](SceneObject& object) {
        const auto barrel = BuildObstacle<ExplosiveObstacle>(object, Drawing(drawing), LayerStoppingPlayerShots, BarrelHealth);
        barrel->m_HitMask = Layers::Mask({"Enemy", LayerStoppingEnemyShots, LayerStoppingPlayerShots});    // what the explosion damages
    });
}

const Template Templates[] = {
    // Shots fly horizontally: 1.4 units above the ground if the shooter stands, 0.9 if he crouches. All covers are
    // higher than 1.4 units, so they stop both.
    Cover("Crate", "props/crate_stack", "props/crate_stack_wreck", 300),
    Cover("Sandbags", "props/sandbag_wall", "props/sandbag_wall_wreck", 400),
    Cover("Barrier", "props/barrier_tall", "props/barrier_tall_wreck", 600),    // also stops the shots of the tall `EnemyTerminator`
    Barrel("Barrel", "props/barrel_on_crate"),
    // Screens are covers as high as a room. They are drawn in front of the soldiers, and hide them until the screen is destroyed.
    Cover("ContainerScreen", "props/screen_container", "props/screen_wreck", 300),
    Cover("DoorScreen", "props/screen_door", "props/screen_wreck", 300),
    Cover("CurtainScreen", "props/screen_curtain", "props/screen_wreck", 300),
    Cover("WallScreen", "props/screen_wall", "props/screen_wreck", 300),

    {"ObstacleCreator",
     [](SceneObject& object, const Properties& properties) {
         const auto creator = object.Add<ObstacleCreator>();
         creator->m_ObstacleName = properties.Text("obstacle");
         creator->m_NewHealth = properties.Number("health");
     }},
};
}
}
