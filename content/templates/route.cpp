// Where the people of a mission stand when it begins, and what is written along its way.

#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"

namespace Korvane {
namespace {
constexpr float SignSize = 0.42f, NestDistance = 1;    // units

/// The gunner kneels behind it. The enemy's look to the left, where the players come from.
void BuildGunPost(SceneObject& post, float side)
{
    auto& nest = post.AddChild("Nest");
    nest.SetLocalPosition({side * NestDistance, 0});
    nest.SetLocalScale({side, 1});
    nest.Add<Sprite>(Drawing("props/gun_nest"), DrawOrder::Props, 1);
}

const Template Templates[] = {
    {"Place", [](SceneObject&) {}},    // a spot in a level: its name says what for
    {"AllyGunPost", [](SceneObject& o) { BuildGunPost(o, 1); }},
    {"EnemyGunPost", [](SceneObject& o) { BuildGunPost(o, -1); }},
    {"EnemyRocketPost", [](SceneObject& o) { BuildGunPost(o, -1); }},
    {"UnseenWall",    // where the place has drawn one
     [](SceneObject& o, const Properties& p) {
         const Vec2 size = p.Size();
         o.SetLayer(Layers::Index("Ground"));
         o.Add<BoxCollider>(size, Vec2{0, size.y / 2});
     }},
    {"PlayerStop",
     [](SceneObject& o, const Properties& p) {
         const Vec2 size = p.Size();
         o.SetLayer(Layers::Index("PlayerStop"));
         o.Add<BoxCollider>(size, Vec2{0, size.y / 2});
     }},
    {"SignText", [](SceneObject& o) { o.Add<WorldLabel>("", SignSize); }},
};
}
}
