// Each place as a still: `--scene Place_city`.

#include "content/places/places.h"
#include "content/scenes/battle.h"

namespace {
constexpr float Width = 44;

const bool AreRegistered = [] {
    for (const auto& name : Places::Names()) {
        SceneContent("Place_" + name, [name](SceneBuilder& scene) {
            Battle battle(scene, Width);
            Places::Add(scene, name, Width);
            scene.PlaceLevel("skirmish");
        });
    }
    return true;
}();
}
