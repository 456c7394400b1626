// Scenes in which the camera moves through a place, from the left end to the right one: `--scene Place_city`.

#include "content/places/places.h"
#include "content/places/landmarks.h"
#include "content/scenes/battle.h"
#include "engine/core/time.h"

namespace Korvane {
namespace {
constexpr float MinWidth = 44, SpaceAfterLandmarks = 20;    // units
constexpr float CameraSpeed = 8;                            // units per second
constexpr float HalfViewWidth = 10;                         // units

class CameraTour : public Component {
public:
    explicit CameraTour(float width) : m_Width(width) {}

private:
    void OnCreate() override { m_Start = Time::Now(); }
    void OnLateFrame() override
    {
        const float x = HalfViewWidth + static_cast<float>(Time::Now() - m_Start) * CameraSpeed;
        Object().SetLocalPosition({std::min(x, m_Width - HalfViewWidth), Object().LocalPosition().y});
    }

    float m_Width;
    double m_Start = 0;
};

/// Registers the scenes. This variable only exists so that the function runs when the program starts.
const bool AreRegistered = [] {
    for (const auto& name : Places::Names()) {
        SceneContent("Place_" + name, [name](SceneBuilder& scene) {
            const float width = std::max(MinWidth, Landmarks::RightmostX(name) + SpaceAfterLandmarks);
            Battle battle(scene, width);
            battle.CameraObject.Add<CameraTour>(width);
            Places::Add(scene, name, width);
            scene.PlaceLevel("skirmish");
        });
    }
    return true;
}();
}
}
