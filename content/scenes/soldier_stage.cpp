#include "content/scenes/soldier_stage.h"

#include "content/places/places.h"
#include "engine/core/screen.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "game/menus/preview_character.h"

namespace Korvane {
namespace {
constexpr float Width = 40, Height = 11.25f, GroundShare = 0.2f;    // units; a fifth of the picture lies below the ground
constexpr float LeastWidth = 20;
constexpr float SoldierScale = 2.9f, FriendScale = 2.2f;

/// In a narrow window he is smaller, as the screens beside him are.
class StageView : public Component {
    void OnFrame() override
    {
        const float height = std::max(Height, LeastWidth * Screen::Height / Screen::Width());
        Get<Camera>()->SetHeight(height);
        Object().SetPosition({Width / 2, height * (0.5f - GroundShare)});
    }
};
}

Ref<PreviewCharacter> AddSoldierStage(SceneBuilder& scene, float aside)
{
    auto& camera = scene.Add("Camera");
    camera.SetLocalPosition({Width / 2, Height * (0.5f - GroundShare)});
    camera.Add<Camera>(Height);
    camera.Add<StageView>();
    auto& soldier = scene.Place(Template::Named("PreviewCharacter"), {Width / 2 + aside, -1});
    soldier.SetLocalScale(SoldierScale);
    return soldier.Get<PreviewCharacter>();
}

std::vector<Ref<PreviewCharacter>> AddFriendsSoldiers(SceneBuilder& scene)
{
    constexpr int Friends = 4;
    std::vector<Ref<PreviewCharacter>> soldiers;
    for (int i = 0; i < Friends; ++i) {
        auto& soldier = scene.Place(Template::Named("PreviewCharacter"), {Width / 2, -1});
        soldier.SetLocalScale(FriendScale);
        if (i % 2 == 1)    // two and two look at each other
            soldier.SetLocalRotation(Mirrored);
        soldier.SetActive(false);
        soldiers.push_back(soldier.Get<PreviewCharacter>());
    }
    return soldiers;
}

std::vector<Ref<SceneObject>> AddSurroundings(SceneBuilder& scene, std::string_view place)
{
    return scene.Collect([&] { Places::Add(scene, place, Width); });
}

SceneObject& AddBeside(SceneBuilder& scene, const char* drawing, float aside, float scale)
{
    auto& object = scene.Add(drawing);
    object.SetLocalPosition({Width / 2 + aside, -1});
    object.SetLocalScale(scale);
    object.Add<Sprite>(Drawing(drawing), DrawOrder::Decals);
    return object;
}
}
