#include "content/templates/figure.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sky.h"
#include "engine/drawing/sprite.h"
#include "engine/scene/scenes.h"

static const SceneContent Workshop("Workshop", [](SceneBuilder& scene) {
    scene.Add("Sky").Add<Sky>();
    auto& camera = scene.Add("Camera");
    camera.SetLocalPosition({0, 3.4f});
    camera.Add<Camera>();
    auto& barrel = scene.Add("Barrel");
    barrel.SetLocalPosition({3, 0});
    barrel.Add<Sprite>(Drawing("props/barrel"));
    auto& figure = scene.Add("Figure");
    figure.Add<SortingGroup>();
    Figure::Build(figure.AddChild("Mesh"), Color::Hex(0xff8a1f));
});
