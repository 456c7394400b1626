#include "content/scenes/soldier_stage.h"

#include "content/places/places.h"
#include "engine/core/screen.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "game/menus/preview_character.h"

namespace Korvane {
namespace {
constexpr float SceneWidth = 40, ViewHeight = 11.25f, MinViewWidth = 20;    // units
constexpr float GroundShare = 0.2f;                                         // share of the view's height that the ground fills
constexpr float SoldierScale = 2.9f, LobbySoldierScale = 2.2f;
constexpr float SoldierY = -1;    // units

/// Zooms out in a narrow window, so that the view stays at least `MinViewWidth` wide. The controls are smaller in such a window, too.
class StageView : public Component {
    void OnFrame() override
    {
        const float height = std::max(ViewHeight, MinViewWidth * Screen::Height / Screen::Width());
        Get<Camera>()->SetHeight(height);
        Object().SetPosition({SceneWidth / 2, height * (0.5f - GroundShare)});
    }
};
}

/// Adds the camera and the player's soldier. `x` is the soldier's position in units from the middle of the view, negative to the left.
Ref<PreviewCharacter> AddSoldierStage(SceneBuilder& scene, float x)
{
    auto& camera = scene.Add("Camera");
    const float cameraHeight = ViewHeight * (0.5f - GroundShare);    // above the ground, which fills the lower end of the view
    camera.SetLocalPosition({SceneWidth / 2, cameraHeight});
    camera.Add<Camera>(ViewHeight);
    camera.Add<StageView>();
    auto& soldier = scene.Place(Template::Named("PreviewCharacter"), {SceneWidth / 2 + x, SoldierY});
    soldier.SetLocalScale(SoldierScale);
    return soldier.Get<PreviewCharacter>();
}

/// Adds one hidden soldier for each player who can be in a lobby.
std::vector<Ref<PreviewCharacter>> AddLobbySoldiers(SceneBuilder& scene)
{
    constexpr int MaxPlayers = 4;
    std::vector<Ref<PreviewCharacter>> soldiers;    // `PlayerSlot` moves each to its place
    for (int i = 0; i < MaxPlayers; ++i) {
        auto& soldier = scene.Place(Template::Named("PreviewCharacter"), {SceneWidth / 2, SoldierY});
        soldier.SetLocalScale(LobbySoldierScale);
        const bool looksLeft = i % 2 == 1;    // the soldiers stand in pairs and look at each other
        if (looksLeft)
            soldier.SetLocalRotation(Mirrored);
        soldier.SetActive(false);
        soldiers.push_back(soldier.Get<PreviewCharacter>());
    }
    return soldiers;
}

std::vector<Ref<SceneObject>> AddSurroundings(SceneBuilder& scene, std::string_view place)
{
    return scene.Collect([&] { Places::Add(scene, place, SceneWidth); });
}

SceneObject& AddProp(SceneBuilder& scene, const Prop& prop)
{
    auto& object = scene.Add(prop.Picture);
    object.SetLocalPosition({SceneWidth / 2 + prop.X, SoldierY});
    object.SetLocalScale(prop.Scale);
    object.Add<Sprite>(Drawing(prop.Picture), DrawOrder::Decals);
    return object;
}
}
