// What soldiers fight behind, and what blows up among them. Cover stops the enemies' shots only, and lets everybody pass.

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

constexpr int BeforeCars = -2;    // among the bodies; all who fight are drawn over it

template <class Kind>
Ref<Kind> BuildObstacle(SceneObject& obstacle, const Drawing& drawing, const char* layer, float health)
{
    obstacle.SetLayer(Layers::Index(layer));
    obstacle.Add<Sprite>(drawing, DrawOrder::Bodies, BeforeCars);
    obstacle.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center());
    const auto points = obstacle.Add<Health>();
    points->m_HealthType = HealthType::Obstacle;
    points->m_BloodType = BloodType::Spark;
    points->Initialize(nullptr, health);
    obstacle.Add<HitVFX>();
    return obstacle.Add<Kind>();
}

/// The lower part of a cover stands before who hides there, the rest behind him: one sees who fights. One without a part
/// "front" is a screen, and hides him.
void AddFront(SceneObject& cover, const std::string& drawing)
{
    if (Drawing(drawing).HasPart("front"))
        cover.AddChild("Front").Add<Sprite>(Drawing(drawing + "#front"), DrawOrder::Props);
    else
        cover.Get<Sprite>()->SetOrder(DrawOrder::Props);
}

/// Its wreck is the drawing `DRAWING_wreck`, unless it shares another's.
Template Cover(const char* name, const std::string& drawing, float health, const std::string& wreck = {})
{
    return Template(name, [=](SceneObject& o) {
        const auto obstacle = BuildObstacle<DestroyableObstacle>(o, Drawing(drawing), "Obstacle", health);
        AddFront(o, drawing);
        obstacle->m_OriginalSprite = Drawing(drawing);
        obstacle->m_DestroyedSprite = Drawing(wreck.empty() ? drawing + "_wreck" : wreck);
    });
}

/// It harms none of those who shoot at it.
Template Barrel(const char* name, const std::string& drawing)
{
    return Template(name, [=](SceneObject& o) {
        BuildObstacle<ExplosiveObstacle>(o, Drawing(drawing), "AllyObstacle", BarrelHealth)->m_HitMask =
            Layers::Mask({"Enemy", "Obstacle", "AllyObstacle"});
    });
}

const Template Templates[] = {
    // Shots fly level, at 1.4 units from one who stands and 0.9 from one who kneels: all of them are higher.
    Cover("Crate", "props/crate_stack", 300),
    Cover("Sandbags", "props/sandbag_wall", 400),
    Cover("Barrier", "props/barrier_tall", 600),    // stops giants too
    Barrel("Barrel", "props/barrel_on_crate"),
    // As high as a room: what waits behind it is seen late.
    Cover("ContainerScreen", "props/screen_container", 300, "props/screen_wreck"),
    Cover("DoorScreen", "props/screen_door", 300, "props/screen_wreck"),
    Cover("CurtainScreen", "props/screen_curtain", 300, "props/screen_wreck"),
    Cover("WallScreen", "props/screen_wall", 300, "props/screen_wreck"),

    {"ObstacleCreator",
     [](SceneObject& o, const Properties& p) {
         const auto creator = o.Add<ObstacleCreator>();
         creator->m_ObstacleName = p.Text("obstacle");
         creator->m_NewHealth = p.Number("health");
     }},
};
}
}
