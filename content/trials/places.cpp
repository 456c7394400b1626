// A way through each place, from its left end to its right one: `--scene Place_city`.

#include "content/places/places.h"
#include "content/places/landmarks.h"
#include "content/scenes/battle.h"
#include "engine/core/time.h"

namespace Korvane {
namespace {
constexpr float SmallestWidth = 44, Beyond = 20, Speed = 8;    // units, and units a second
constexpr float Edge = 10;                                     // from the camera's middle to what it shows last

class Tour : public Component {
public:
    explicit Tour(float width) : m_Width(width) {}

private:
    void OnCreate() override { m_Start = Time::Now(); }
    void OnLateFrame() override
    {
        const float along = Edge + static_cast<float>(Time::Now() - m_Start) * Speed;
        Object().SetLocalPosition({std::min(along, m_Width - Edge), Object().LocalPosition().y});
    }

    float m_Width;
    double m_Start = 0;
};

const bool AreRegistered = [] {
    for (const auto& name : Places::Names()) {
        SceneContent("Place_" + name, [name](SceneBuilder& scene) {
            const float width = std::max(SmallestWidth, Landmarks::Last(name) + Beyond);
            Battle battle(scene, width);
            battle.Camera.Add<Tour>(width);
            Places::Add(scene, name, width);
            scene.PlaceLevel("skirmish");
        });
    }
    return true;
}();
}
}
