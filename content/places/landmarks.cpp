#include "content/places/landmarks.h"

#include "engine/drawing/sprite.h"

namespace {
enum class Stands : uint8_t {
    Behind,    // those who fight
    Before,    // so that they come out of it, or go into it
};

struct Landmark {
    std::string_view Place;
    float X;    // units from the level's left edge
    std::string_view Drawing;
    Stands Where = Stands::Behind;
};
constexpr Landmark Table[] = {
    {"none", 0, "none"},
};
}

void Landmarks::Add(SceneBuilder& scene, std::string_view place)
{
    for (const auto& landmark : Table) {
        if (landmark.Place != place)
            continue;
        const std::string name(landmark.Drawing);
        auto& object = scene.Add(name);
        object.SetLocalPosition({landmark.X, 0});
        const bool isBehind = landmark.Where == Stands::Behind;
        object.Add<Sprite>(Drawing("places/" + name), isBehind ? DrawOrder::Scenery : DrawOrder::Effects, isBehind ? 20 : -20);
    }
}
