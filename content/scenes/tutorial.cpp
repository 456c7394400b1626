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
constexpr float BlockX = 48;         // units
constexpr float CrateSize = 0.8f;    // units
constexpr int CrateCount = 5;        // on top of each other

/// An arrow above the nearest weapon that lies on the ground. If the weapon is out of view, the arrow stays at the edge of the view and
/// points to that side.
class WeaponArrow : public Component {
public:
    Ref<SceneObject> m_Picture;    // its drawing points to the right

private:
    static Ref<Weapon::WeaponBase> FindNearestWeapon()
    {
        const auto player = PlayerController::Instance();
        auto weapons = Scenes::FindAll<Weapon::WeaponBase>();
        std::erase_if(weapons, [](const auto& weapon) { return weapon->Owner(); });
        if (!player || weapons.empty())
            return nullptr;
        const auto distance = [&](const auto& weapon) { return player->GetDistance(weapon->Object().Position()); };
        return *std::ranges::min_element(weapons, {}, distance);
    }

    void OnLateFrame() override
    {
        const auto weapon = FindNearestWeapon();
        m_Picture->SetActive(weapon != nullptr);
        if (!weapon)
            return;
        constexpr float EdgeMargin = 1.5f, HeightAboveWeapon = 1.2f, BounceHeight = 0.15f;    // units
        constexpr double BouncesPerSecond = 1.5;
        const Vec2 weaponPosition = weapon->Object().Position();
        const Rect view = Camera::Main()->VisibleArea();
        const float x = std::clamp(weaponPosition.x, view.Min.x + EdgeMargin, view.Max.x - EdgeMargin);
        const auto bounce = BounceHeight * static_cast<float>(std::sin(Time::Now() * BouncesPerSecond * 2 * std::numbers::pi));
        m_Picture->SetPosition({x, weaponPosition.y + HeightAboveWeapon + bounce});

        constexpr Turn PointsRight{0}, PointsLeft{180}, PointsDown{-90};
        if (weaponPosition.x > x)
            m_Picture->SetRotation(PointsRight);
        else if (weaponPosition.x < x)
            m_Picture->SetRotation(PointsLeft);
        else
            m_Picture->SetRotation(PointsDown);
    }
};

/// Adds the hidden arrow that shows the player the nearest weapon on the ground.
SceneObject& AddWeaponArrow(SceneBuilder& scene)
{
    auto& arrow = scene.Add("WeaponArrow");
    auto& picture = arrow.AddChild("Picture");
    picture.Add<Sprite>(Drawing("props/way_arrow"), DrawOrder::Labels);
    arrow.Add<WeaponArrow>()->m_Picture = picture;
    arrow.SetActive(false);
    return arrow;
}

/// Adds a pile of crates that blocks the way.
SceneObject& AddBlock(SceneBuilder& scene)
{
    auto& block = scene.Add("AreaBlock");
    block.SetLocalPosition({BlockX, 0});
    block.SetLayer(Layers::Index("Ground"));
    constexpr float ColliderHeight = 12;    // higher than the crates, so that nobody can jump over them
    block.Add<BoxCollider>(Vec2{CrateSize, ColliderHeight}, Vec2{0, ColliderHeight / 2});
    for (int i = 0; i < CrateCount; ++i) {
        auto& crate = block.AddChild("Crate");
        crate.SetLocalPosition({0, CrateSize * static_cast<float>(i)});
        crate.Add<Sprite>(Drawing("props/crate"));
    }
    return block;
}

const SceneContent TutorialScene("Tutorial", [](SceneBuilder& scene) {
    Battle battle(scene, "tutorial");
    const auto mode = battle.Managers.Add<Tutorial>();
    battle.AddMatch(scene, *mode);
    mode->m_MovementTrigger = scene.GetOnly("Movement");
    mode->m_EnemySpawnTrigger = scene.GetOnly("EnemySpawn");
    mode->m_AreaBlock = AddBlock(scene);
    mode->m_WeaponArrow = AddWeaponArrow(scene);
    mode->m_LessonPanel = AddLessonPanel(scene);
});
}
}
