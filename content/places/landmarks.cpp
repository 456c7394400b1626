#include "content/places/landmarks.h"

#include "content/places/room_looks.h"

namespace Korvane {
namespace {
struct Landmark {
    std::string_view Place;
    float X;                     // units from the level's left edge
    std::string_view Drawing;    // its name in the folder `landmarks`
};
constexpr Landmark Table[] = {
    {"quay", 4, "ferry"},
    {"quay", 42, "customs_house"},
    {"quay", 62, "warehouse"},
    {"quay", 76, "swing_bridge"},
    {"quay", 87.5f, "burning_tanker"},
    {"quay", 98, "fish_market"},
    {"quay", 112, "lighthouse"},
    {"quay", 131.5f, "harbour_tunnel"},
    {"causeway", 21, "lock_house"},
    {"causeway", 38, "pump_house"},
    {"causeway", 56, "chapel"},
    {"causeway", 68, "ferry_stage"},
    {"causeway", 90, "radio_mast"},
    {"causeway", 108, "sunken_bus"},
    {"causeway", 149.5f, "dam_gate"},
    {"wheat", 27, "farm"},
    {"wheat", 50, "windmill"},
    {"wheat", 64, "level_crossing"},
    {"wheat", 88, "grain_silos"},
    {"wheat", 101, "dead_tank"},
    {"wheat", 148, "station"},
    {"wheat", 169, "cutting"},
    {"valley", 22.5f, "camp"},
    {"valley", 38, "floodlight"},
    {"valley", 84.4f, "rock_cutting"},
    {"beach", 10, "landing_boat"},
    {"beach", 44, "sea_wall"},
    {"beach", 74, "boathouse"},
    {"beach", 98, "cliff_road"},
    {"beach", 113, "village_house_1"},
    {"beach", 118, "village_house_2"},
    {"beach", 123, "village_house_3"},
    {"beach", 136, "church"},
    {"beach", 155, "battery"},
    {"beach", 175, "hedge_gate"},
    {"coast", 74, "stranded_boat_1"},
    {"coast", 82, "stranded_boat_2"},
    {"coast_night", 84, "stranded_boat_2"},
    {"coast", 125, "burnt_bus"},
    {"coast", 166, "coast_house_1"},
    {"coast", 182, "coast_house_2"},
    {"coast", 198, "coast_house_3"},
    {"coast", 209, "coast_house_4"},
    {"coast", 256, "signal_mast"},
    {"coast_night", 67, "bathing_hut_1"},
    {"coast_night", 71, "bathing_hut_2"},
    {"coast_night", 75, "bathing_hut_3"},
    {"coast_night", 147, "lighthouse"},
    {"coast", 235, "helicopter_wreck"},
    {"coast_night", 128, "helicopter_wreck"},
    {"rails", 0, "wagon_van"},
    {"rails", 14, "wagon_timber"},
    {"rails", 28, "wagon_cars"},
    {"rails", 42, "wagon_flat"},
    {"rails", 56, "wagon_container"},
    {"rails", 70, "wagon_coach"},
    {"rails", 84, "wagon_drums"},
    {"rails", 98, "wagon_gun"},
    {"rails", 112, "wagon_tank"},
    {"rails", 126, "wagon_container_red"},
    {"rails", 140, "wagon_flat"},
    {"rails", 154, "wagon_timber"},
    {"rails", 168, "engine"},
    {"rails_snow", 0, "wagon_luggage"},
    {"rails_snow", 14, "wagon_sleeping"},
    {"rails_snow", 28, "wagon_sleeping"},
    {"rails_snow", 42, "wagon_flat"},
    {"rails_snow", 56, "wagon_flat"},
    {"rails_snow", 70, "wagon_dining"},
    {"rails_snow", 84, "wagon_kitchen"},
    {"rails_snow", 98, "wagon_mail"},
    {"rails_snow", 112, "wagon_tank"},
    {"rails_snow", 126, "wagon_flat"},
    {"rails_snow", 140, "wagon_flat"},
    {"rails_snow", 154, "wagon_flat"},
    {"rails_snow", 168, "engine"},
    {"canyon", 74, "canyon_wall_1"},
    {"canyon", 90, "canyon_wall_2"},
    {"canyon", 104, "canyon_wall_3"},
    {"canyon", 118, "canyon_wall_1"},
    {"canyon", 196, "canyon_wall_2"},
    {"canyon", 205, "canyon_wall_3"},
    {"canyon", 44, "road_sign"},
    {"canyon", 142, "bridge_post"},
    {"canyon", 165, "burnt_tank_truck"},
    {"canyon", 178, "fuel_station"},
    {"canyon", 247, "town_gate"},
    {"canyon", 256, "town_house_1"},
    {"canyon", 263, "town_house_2"},
    {"canyon", 270, "town_house_3"},
    {"canyon", 278, "town_house_4"},
    {"canyon", 284, "town_house_2"},
    {"canyon", 291, "town_house_1"},
    {"yard", 57, "loading_crane"},
    {"yard", 82, "signal_bridge"},
    {"yard", 15, "slag_wagon"},
    {"yard", 100, "weighing_house"},
    {"sawmill", 59, "saw_hall"},
    {"sawmill", 23, "mill_pond"},
    {"sawmill", 87, "camp"},
    {"sawmill", 112, "watchtower"},
    {"crossing", 34, "tram"},
    {"crossing", 83.5f, "tram"},
    {"crossing", 60, "tram_stop"},
    {"crossing", 50, "kiosk"},
    {"crossing", 69, "police_car"},
    {"avenue", 92, "police_car"},
    {"avenue", 45, "night_bus"},
    {"avenue", 72, "pharmacy"},
    {"avenue", 112, "checkpoint"},
    {"avenue", 138, "overturned_tram"},
    {"avenue", 180, "flyover"},
    {"avenue", 214, "burning_church"},
    {"avenue", 270.3f, "sign_board"},
    {"avenue", 322, "goal_gate"},
    {"pass", 0, "motor_pool"},
    {"pass", 76, "snowed_bus"},
    {"estate", 158, "floor_offices"},
    {"estate_dawn", 158, "floor_offices"},
    {"estate", 220, "floor_flats"},
    {"estate_dawn", 220, "floor_flats"},
    {"estate", 282, "floor_ballroom"},
    {"estate_dawn", 282, "floor_ballroom"},
    {"estate", 352, "floor_laundry"},
    {"estate_dawn", 352, "floor_laundry"},
    {"estate", 410, "floor_cinema"},
    {"estate_dawn", 410, "floor_cinema"},
    {"estate", 476, "floor_building_site"},
    {"estate_dawn", 476, "floor_building_site"},
    {"estate", 538, "room_drug_kitchen"},
    {"estate_dawn", 538, "room_drug_kitchen"},
    {"estate", 570, "room_armoury"},
    {"estate_dawn", 570, "room_armoury"},
    {"estate", 602, "room_bedroom"},
    {"estate_dawn", 602, "room_bedroom"},
    {"estate", 634, "room_servers"},
    {"estate_dawn", 634, "room_servers"},
    {"estate", 666, "room_bathroom"},
    {"estate_dawn", 666, "room_bathroom"},
    {"estate", 698, "room_card_game"},
    {"estate_dawn", 698, "room_card_game"},
    {"estate", 730, "room_store"},
    {"estate_dawn", 730, "room_store"},
    {"estate", 762, "room_guards"},
    {"estate_dawn", 762, "room_guards"},
    {"estate", 794, "room_winter_garden"},
    {"estate_dawn", 794, "room_winter_garden"},
    {"forest_night", 46, "fallen_oak"},
    {"night_rain", 42, "tall_lamp"},
    {"night_drizzle", 58, "guard_house"},
    {"night_drizzle", 107, "command_room"},
    {"rooftop", 1.2f, "parking_ramp"},
    {"rooftop", 57, "stairwell"},
    {"factory_snow", 58, "pipe_tunnel"},
    {"factory_snow", 91, "furnace_hall"},
    {"snow", 58, "cellar"},
    {"estate", 54, "tower_front"},
    {"estate_dawn", 54, "tower_front"},
    {"estate", 74, "tower_roof"},
    {"estate_dawn", 74, "tower_roof"},
};
}

/// Shows a landmark on an object. The part "behind" of its drawing covers the scenery behind the landmark, and the part "front" covers the
/// characters.
void Landmarks::Build(SceneObject& object, const std::string& name, const SceneryLight& light)
{
    constexpr int behindWeather = DrawLevel - 2;    // the weather is drawn directly behind the landmark, at `DrawLevel - 1`
    constexpr int behindEffects = -1;               // the effects begin at 0; the characters are drawn before all of them
    const std::string drawing = "landmarks/" + name;
    AddLitSprite(object, drawing, DrawOrder::Scenery, DrawLevel, light);
    if (Drawing(drawing).HasPart("behind"))
        object.Add<Sprite>(Drawing(drawing + "#behind"), DrawOrder::Scenery, behindWeather)->SetTint(light.Tint);
    RoomLooks::Add(object, name, light);    // furniture, if the landmark is a room
    if (Drawing(drawing).HasPart("front"))
        object.Add<Sprite>(Drawing(drawing + "#front"), DrawOrder::Effects, behindEffects)->SetTint(light.Tint);
}

void Landmarks::Add(SceneBuilder& scene, std::string_view place, const SceneryLight& light)
{
    for (const auto& landmark : Table) {
        if (landmark.Place != place)
            continue;
        const std::string name(landmark.Drawing);
        auto& object = scene.Add(name);
        object.SetLocalPosition({landmark.X, 0});
        Build(object, name, light);
    }
}

float Landmarks::RightmostX(std::string_view place)
{
    float rightmostX = 0;
    for (const auto& landmark : Table) {
        if (landmark.Place == place)
            rightmostX = std::max(rightmostX, landmark.X);
    }
    return rightmostX;
}
}
