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

/// Builds an object that shots can destroy. `Kind` is the component that decides what happens then. `layer` is the physics layer: shots of
/// enemies hit "Obstacle", those of players "AllyObstacle".
template <class Kind>
Ref<Kind> BuildObstacle(SceneObject& obstacle, const Drawing& drawing, const char* layer, float healthPoints)
{
    obstacle.SetLayer(Layers::Index(layer));
    obstacle.Add<Sprite>(drawing, DrawOrder::Bodies, DrawLevel);
    obstacle.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center());
    BaseCharacterController* const noCharacter = nullptr;    // the hit points belong to an object, not to a character
    const auto health = obstacle.Add<Health>();
    health->m_HealthType = HealthType::Obstacle;
    health->m_BloodType = BloodType::Spark;    // hits make sparks fly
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

/// Returns the template of a cover with `health` hit points. `wreck` is the drawing of the destroyed cover; if it is empty, that drawing is
/// called like `drawing`, followed by "_wreck".
Template Cover(const char* name, const std::string& drawing, float health, const std::string& wreck = {})
{
    return Template(name, [=](SceneObject& object) {
        const auto obstacle = BuildObstacle<DestroyableObstacle>(object, Drawing(drawing), "Obstacle", health);
        AddFront(object, drawing);
        obstacle->m_OriginalSprite = Drawing(drawing);
        obstacle->m_DestroyedSprite = Drawing(wreck.empty() ? drawing + "_wreck" : wreck);
    });
}

/// Returns the template of a barrel that explodes when it is shot. The explosion damages enemies, cover and other barrels, but no
/// players or allies.
Template Barrel(const char* name, const std::string& drawing)
{
    return Template(name, [=](SceneObject& object) {
        const auto barrel = BuildObstacle<ExplosiveObstacle>(object, Drawing(drawing), "AllyObstacle", BarrelHealth);
        barrel->m_HitMask = Layers::Mask({"Enemy", "Obstacle", "AllyObstacle"});    // what the explosion damages
    });
}

const Template Templates[] = {
    // Shots fly horizontally: 1.4 units above the ground if the shooter stands, 0.9 if he crouches. All covers are
    // higher than 1.4 units, so they stop both.
    Cover("Crate", "props/crate_stack", 300),
    Cover("Sandbags", "props/sandbag_wall", 400),
    Cover("Barrier", "props/barrier_tall", 600),    // also stops the shots of the tall `EnemyTerminator`
    Barrel("Barrel", "props/barrel_on_crate"),
    // Screens are covers as high as a room: the players can't see the soldiers behind them.
    Cover("ContainerScreen", "props/screen_container", 300, "props/screen_wreck"),
    Cover("DoorScreen", "props/screen_door", 300, "props/screen_wreck"),
    Cover("CurtainScreen", "props/screen_curtain", 300, "props/screen_wreck"),
    Cover("WallScreen", "props/screen_wall", 300, "props/screen_wreck"),

    {"ObstacleCreator",
     [](SceneObject& object, const Properties& properties) {
         const auto creator = object.Add<ObstacleCreator>();
         creator->m_ObstacleName = properties.Text("obstacle");
         creator->m_NewHealth = properties.Number("health");
     }},
};
}
}
