#include "content/scenes/battle.h"
#include "content/screens/lesson_panel.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "game/modes/tutorial/tutorial.h"

using namespace Korvane;

namespace {
constexpr float BlockPlace = 48;    // units
constexpr float CrateSize = 0.8f;
constexpr int BlockHeight = 5;                  // crates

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
    mode->m_LessonPanel = AddLessonPanel(scene);
});
}
