// Templates for the route of a mission: named positions, sandbags for gunners, invisible walls and signs.

#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"

namespace Korvane {
namespace {
constexpr float SignSize = 0.42f;    // units

enum class Facing : uint8_t { Left, Right };

/// Builds the place of a gunner, with sandbags in front of it. The mission creates the gunner.
void BuildGunPost(SceneObject& post, Facing facing)
{
    constexpr float distance = 1;    // units in front of the gunner
    constexpr int drawLevel = 1;     // in front of other props
    const float direction = facing == Facing::Left ? -1.0f : 1.0f;
    auto& sandbags = post.AddChild("Sandbags");
    sandbags.SetLocalPosition({direction * distance, 0});
    sandbags.SetLocalScale({direction, 1});    // mirrored if the gunner faces left
    sandbags.Add<Sprite>(Drawing("props/gun_nest"), DrawOrder::Props, drawLevel);
}

/// Adds a collider as large as the rectangle in the level.
void AddWall(SceneObject& wall, const char* layer, const Properties& properties)
{
    const Vec2 size = properties.Size();
    wall.SetLayer(Layers::Index(layer));
    wall.Add<BoxCollider>(size, Vec2{0, size.y / 2});
}

const Template Templates[] = {
    {"Place", [](SceneObject&) {}},    // only a position; the level names the object, and the scene finds it by that name
    {"AllyGunPost", [](SceneObject& o) { BuildGunPost(o, Facing::Right); }},
    {"EnemyGunPost", [](SceneObject& o) { BuildGunPost(o, Facing::Left); }},
    {"EnemyRocketPost", [](SceneObject& o) { BuildGunPost(o, Facing::Left); }},
    // Invisible walls: the first one stops everybody, and stands where a landmark shows a wall. The second one only stops players.
    {"UnseenWall", [](SceneObject& o, const Properties& p) { AddWall(o, "Ground", p); }},
    {"PlayerStop", [](SceneObject& o, const Properties& p) { AddWall(o, "PlayerStop", p); }},
    {"SignText", [](SceneObject& o) { o.Add<WorldLabel>("", SignSize); }},
};
}
}
