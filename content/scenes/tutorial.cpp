#include "game/modes/tutorial/tutorial.h"
#include "content/scenes/battle.h"
#include "content/screens/lesson_panel.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr float BlockPlace = 48;    // units
constexpr float CrateSize = 0.8f;
constexpr int BlockHeight = 5;    // crates

/// Above the nearest weapon that nobody holds, or at the edge of the picture towards it.
class WeaponArrow : public Component {
public:
    Ref<SceneObject> m_Picture;    // looks to the right

private:
    void OnLateFrame() override
    {
        constexpr float margin = 1.5f, height = 1.2f, bounce = 0.15f;    // units
        constexpr double bouncesASecond = 1.5;
        auto weapons = Scenes::FindAll<Weapon::WeaponBase>();
        std::erase_if(weapons, [](const auto& weapon) { return weapon->Owner(); });
        const auto player = PlayerController::Instance();
        m_Picture->SetActive(player && !weapons.empty());
        if (!m_Picture->IsActive())
            return;
        const auto distance = [&](const auto& weapon) { return player->GetDistance(weapon->Object().Position()); };
        const Vec2 place = (*std::ranges::min_element(weapons, {}, distance))->Object().Position();
        const Rect view = Camera::Main()->View();
        const float x = std::clamp(place.x, view.Min.x + margin, view.Max.x - margin);
        const auto swing = static_cast<float>(std::sin(Time::Now() * bouncesASecond * 2 * std::numbers::pi));
        m_Picture->SetPosition({x, place.y + height + bounce * swing});
        m_Picture->SetRotation(Turn{x == place.x ? -90.0f : x < place.x ? 0.0f : 180.0f});
    }
};

SceneObject& AddWeaponArrow(SceneBuilder& scene)
{
    auto& arrow = scene.Add("WeaponArrow");
    auto& picture = arrow.AddChild("Picture");
    picture.Add<Sprite>(Drawing("props/way_arrow"), DrawOrder::Labels);
    arrow.Add<WeaponArrow>()->m_Picture = picture;
    arrow.SetActive(false);
    return arrow;
}

SceneObject& AddBlock(SceneBuilder& scene)
{
    auto& block = scene.Add("AreaBlock");
    block.SetLocalPosition({BlockPlace, 0});
    block.SetLayer(Layers::Index("Ground"));
    block.Add<BoxCollider>(Vec2{CrateSize, 12}, Vec2{0, 6});
    for (int i = 0; i < BlockHeight; ++i) {
        auto& crate = block.AddChild("Crate");
        crate.SetLocalPosition({0, CrateSize * static_cast<float>(i)});
        crate.Add<Sprite>(Drawing("props/crate"));
    }
    return block;
}

const SceneContent Scene("Tutorial", [](SceneBuilder& scene) {
    Battle battle(scene, "tutorial");
    const auto mode = battle.Managers.Add<Tutorial>();
    battle.AddMatch(scene, *mode);
    mode->m_MovementTrigger = scene.The("Movement");
    mode->m_EnemySpawnTrigger = scene.The("EnemySpawn");
    mode->m_AreaBlock = AddBlock(scene);
    mode->m_WeaponArrow = AddWeaponArrow(scene);
    mode->m_LessonPanel = AddLessonPanel(scene);
});
}
}
