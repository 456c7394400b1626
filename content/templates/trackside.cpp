// Templates of the objects that a moving train passes, such as signals and water towers.

#include "content/places/lit_sprite.h"
#include "engine/scene/template.h"
#include "game/scenery/moving_scenery.h"

namespace Korvane {
namespace {
constexpr int DrawLevel = 6;    // in front of the landscape, behind the train

struct TrainJourney {
    SceneryLight Light;
    float Speed;    // units a second; must equal the `TrainSpeed` of the place in places.cpp
};
constexpr TrainJourney Night{.Light = {Color::Hex(0x14122a)}, .Speed = 24};    // the place "rails"
constexpr TrainJourney Snow{.Light = {Color::Hex(0x33414e)}, .Speed = 9};      // the place "rails_snow"

Template Trackside(const char* name, const char* drawing, const TrainJourney& journey)
{
    return Template(name, [=](SceneObject& object) {
        AddLitSprite(object, drawing, DrawOrder::Scenery, DrawLevel, journey.Light);
        object.Add<TrainSceneryObject>()->m_Velocity = {-journey.Speed, 0};
    });
}

const Template Templates[] = {
    Trackside("NightSignal", "props/trackside_signal", Night),    Trackside("NightSignalBox", "props/trackside_cabin", Night),
    Trackside("NightWaterTower", "props/trackside_tower", Night), Trackside("SnowySignal", "props/trackside_signal", Snow),
    Trackside("SnowyWaterTower", "props/trackside_tower", Snow),
};
}
}
