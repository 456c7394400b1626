// What stands beside the rails: it comes from ahead, and a train has passed it in a moment.

#include "content/places/hour_sprite.h"
#include "engine/scene/template.h"
#include "game/scenery/moving_scenery.h"

namespace Korvane {
namespace {
constexpr int Level = 6;    // among the scenery: before the land, behind the wagons

/// A train in the open, as the places `rails` and `rails_snow` have it.
struct Journey {
    Hour Light;
    float Speed;    // units a second, like the ground
};
constexpr Journey Night{{Color::Hex(0x14122a)}, 24}, Snow{{Color::Hex(0x33414e)}, 9};

Template Trackside(const char* name, const char* drawing, const Journey& journey)
{
    return Template(name, [=](SceneObject& o) {
        AddHourSprite(o, drawing, DrawOrder::Scenery, Level, journey.Light);
        o.Add<TrainSceneryObject>()->m_Velocity = {-journey.Speed, 0};
    });
}

const Template Templates[] = {
    Trackside("NightSignal", "props/trackside_signal", Night),    Trackside("NightSignalBox", "props/trackside_cabin", Night),
    Trackside("NightWaterTower", "props/trackside_tower", Night), Trackside("SnowySignal", "props/trackside_signal", Snow),
    Trackside("SnowyWaterTower", "props/trackside_tower", Snow),
};
}
}
