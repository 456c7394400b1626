// What soldiers fight behind: it stops every shot, and lets everybody pass.

#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"

namespace {
void BuildCover(SceneObject& cover, std::string_view name)
{
    const Drawing drawing(name);
    cover.SetLayer(Layers::Index("Ground"));
    cover.Add<Sprite>(drawing);
    cover.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center(), ColliderKind::Limb);
}

const Template Templates[] = {
    {"Crate", [](SceneObject& o) { BuildCover(o, "props/crate"); }},
    {"Barrel", [](SceneObject& o) { BuildCover(o, "props/barrel"); }},
    {"Sandbags", [](SceneObject& o) { BuildCover(o, "props/sandbags"); }},
    {"Barrier", [](SceneObject& o) { BuildCover(o, "props/barrier"); }},
};
}
