#include "content/scenes/soldier_stage.h"

#include "content/places/places.h"
#include "engine/drawing/camera.h"
#include "game/menus/preview_character.h"

namespace {
constexpr float Width = 40, Height = 11.25f, GroundShare = 0.2f;    // units; a fifth of the picture lies below the ground
constexpr float SoldierScale = 2.9f;
}

Ref<Korvane::PreviewCharacter> AddSoldierStage(SceneBuilder& scene, std::string_view place, float aside)
{
    auto& camera = scene.Add("Camera");
    camera.SetLocalPosition({Width / 2, Height * (0.5f - GroundShare)});
    camera.Add<Camera>(Height);
    Places::Add(scene, place, Width);
    auto& soldier = scene.Place(Template::Named("PreviewCharacter"), {Width / 2 + aside, -1});
    soldier.SetLocalScale({SoldierScale, SoldierScale, 1});
    return soldier.Get<Korvane::PreviewCharacter>();
}
