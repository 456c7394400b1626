#include "content/places/room_looks.h"

#include "content/places/landmarks.h"
#include "engine/core/text_reader.h"

namespace Korvane {
namespace {
struct Look {
    std::string_view Landmark, Name;
    uint32_t WallColor;            // 0xRRGGBBAA, drawn over the walls of the landmark; AA is 0 for no change
    std::string_view Furniture;    // drawings, each followed by its distance from the left wall in units
};
constexpr Look Looks[] = {
    {"floor_offices", "look_1", 0xffffff00,
     "desk 3 shelf 6 desk 11 plant 13.4 desk 18 shelf 22.5 desk 27.5 plant 31 desk 36 shelf 43 plant 46"},
    {"floor_offices", "look_2", 0xffc08a40,
     "shelf 2.5 desk 6 desk 9.5 plant 12.6 shelf 17.5 desk 21 desk 27 shelf 30.6 plant 35 shelf 38 desk 41 plant 46.5"},
    {"floor_flats", "look_1", 0xffffff00,
     "sofa 3 shelf 6 fridge 11.8 table 16 wardrobe 19.6 bed 23.6 shelf 26.9 sofa_green 31 stove 37 fridge 38.3 sofa 45"},
    {"floor_flats", "look_2", 0x6a8ac848,
     "wardrobe 2 bed 6 plant 9 shelf 12 stove 16.5 fridge 17.8 sofa_green 23.8 table 27 wardrobe 30.5 sofa 33 table 38 plant 42 bed 45.5"},
    {"floor_ballroom", "look_1", 0xffffff00, "plant 3 sofa 8 plant 12 table 18 table 23 table 33 table 37 sofa 44 plant 52"},
    {"floor_ballroom", "look_2", 0x8a2f4a50,
     "sofa 4 table 9 plant 12.5 plant 17 card_table 21 card_table 25 card_table 33 plant 37 table 43 sofa 48 plant 53"},
    {"floor_laundry", "look_1", 0xffffff00,
     "washing_machine 2.5 washing_machine 3.8 washing_machine 5.1 washing_machine 10 washing_machine 11.3 washing_machine 15.5 "
     "washing_machine 16.8 washing_machine 21.5 washing_machine 22.8 washing_machine 27.5 washing_machine 28.8 washing_machine 33 "
     "washing_machine 38 washing_machine 39.3 washing_machine 41.5"},
    {"floor_laundry", "look_2", 0xe8c87a48,
     "shelf 2.5 washing_machine 9.5 washing_machine 10.8 shelf 15 table 16.8 washing_machine 21.5 shelf 23 washing_machine 27 "
     "washing_machine 28.3 table 34 washing_machine 39.5 washing_machine 40.8"},
    {"floor_cinema", "look_1", 0xffffff00,
     "cinema_seats 5 cinema_seats 8.2 cinema_seats 11.4 cinema_seats 20 cinema_seats 23.2 cinema_seats 30 cinema_seats 33 cinema_seats 38 "
     "cinema_seats 46 cinema_seats 49"},
    {"floor_cinema", "look_2", 0x3a3a8a60,
     "sofa 5 plant 8 cinema_seats 11 sofa 21 cinema_seats 24.5 cinema_seats 31 plant 37 card_table 39.5 sofa 46 plant 49.5"},
    {"floor_building_site", "look_1", 0xffffff00,
     "work_lamp 4 props/barrier 11 work_lamp 14 props/police_barrier 19.5 work_lamp 25 props/police_barrier 33 work_lamp 39 "
     "props/crate_stack 45.5"},
    {"floor_building_site", "look_2", 0xd0a86048,
     "work_lamp 3 props/crate_stack 6 props/police_barrier 12 props/crate_stack 19 work_lamp 22.5 props/barrier 30 work_lamp 33 "
     "props/crate_stack 38 props/barrier 41 work_lamp 46"},
    {"room_drug_kitchen", "look_1", 0xffffff00, "lab_bench 4.6 stove 7 lab_bench 11.5 fridge 16.8"},
    {"room_drug_kitchen", "look_2", 0xd8c07a48, "stove 3.4 lab_bench 6 fridge 11.2 stove 12.6 lab_bench 15.6"},
    {"room_armoury", "look_1", 0xffffff00,
     "props/locker 1.2 props/locker 5 props/locker 6.2 props/locker 11.8 props/weapon_crate 13 props/locker 17"},
    {"room_armoury", "look_2", 0x7a8a5a48, "props/locker 1.2 props/locker 2.4 shelf 6 props/ammo_crate 12 shelf 13.6 props/locker 17"},
    {"room_bedroom", "look_1", 0xffffff00, "bed 4.5 plant 7 wardrobe 12 sofa 15.5"},
    {"room_bedroom", "look_2", 0x6a8ab050, "wardrobe 2 sofa_green 5 plant 11.3 bed 13.6 plant 16.9"},
    {"room_servers", "look_1", 0xffffff00,
     "server_rack 1 server_rack 4.2 server_rack 5.3 server_rack 6.4 server_rack 11.6 server_rack 12.7 server_rack 13.8 server_rack 17"},
    {"room_servers", "look_2", 0x8a3a3a40, "server_rack 1 server_rack 2.1 desk 5.6 server_rack 11.6 desk 14.4 server_rack 17"},
    {"room_bathroom", "look_1", 0xffffff00, "bathtub 4.5 washing_machine 11.4 bathtub 16"},
    {"room_bathroom", "look_2", 0xe8b0a048, "washing_machine 3 bathtub 5.6 plant 11.2 bathtub 15.6"},
    {"room_card_game", "look_1", 0xffffff00, "card_table 5 plant 7 card_table 12.5 sofa_green 16"},
    {"room_card_game", "look_2", 0x8a3a3a50, "sofa 3 card_table 6 plant 11.3 sofa 13.4 card_table 16.2"},
    {"room_store", "look_1", 0xffffff00, "shelf 1 shelf 4.6 shelf 5.9 shelf 11.8 props/crate_stack 13.2 shelf 16.8"},
    {"room_store", "look_2", 0x7a9a8a48,
     "props/crate_stack 1.4 shelf 3 props/crate_stack 5.6 props/crate_stack 11.8 shelf 13.6 props/crate_stack 15"},
    {"room_guards", "look_1", 0xffffff00, "desk 3.6 props/locker 6 props/locker 12 props/locker 13.2 desk 16"},
    {"room_guards", "look_2", 0xc8a06a48, "props/locker 1.2 table 4.6 sofa_green 13 props/locker 16.6"},
    {"room_winter_garden", "look_1", 0xffffff00, "plant 1.2 plant 3.6 plant 6.2 plant 11.6 plant 13 plant 15 plant 16.9"},
    {"room_winter_garden", "look_2", 0xe0a86040, "plant 1.2 table 4 plant 6.4 sofa_green 12.8 plant 15 plant 16.8"},
    {"guard_house", "look_1", 0xffffff00, "shelf 11 desk 17 plant 19.5 sofa 24 shelf 26.2 desk 33 plant 36 sofa_green 44 plant 47.4"},
    {"command_room", "look_1", 0xffffff00, "desk 14 desk 18.5 server_rack 20.8 server_rack 21.9"},
    {"stairwell", "look_1", 0xffffff00, "plant 1.6 plant 34"},
    {"pipe_tunnel", "look_1", 0xffffff00, "props/iron_box 17 props/iron_box 20.5"},
    {"furnace_hall", "look_1", 0xffffff00, "props/iron_box 14 props/iron_box 30 props/iron_box 47 props/iron_box 50.5"},
    {"cellar", "look_1", 0xffffff00, "shelf 5 shelf 6.3 shelf 19 shelf 20.3 props/iron_box 23 shelf 26"},
};

constexpr float FurnitureAlpha = 0.8f;    // pale, so that the characters in front of it stand out

/// Returns the drawing of a piece of furniture. A name without a folder means the folder `furniture`.
std::string DrawingNameOf(std::string_view furniture)
{
    const bool hasFolder = furniture.find('/') != furniture.npos;
    return (hasFolder ? "" : "furniture/") + std::string(furniture);
}

/// Adds the furniture in `list`: names of drawings, each followed by its distance from the left wall in units.
void AddFurniture(SceneObject& look, std::string_view list, const SceneryLight& light)
{
    const auto words = SplitWords(list);
    for (size_t i = 0; i + 1 < words.size(); i += 2) {
        const auto name = words[i];
        const float distance = ReadNumber(words[i + 1]);
        auto& piece = look.AddChild(std::string(name));
        piece.SetLocalPosition({distance, 0});
        piece.Add<Sprite>(Drawing(DrawingNameOf(name)), DrawOrder::Scenery, Landmarks::DrawLevel)
            ->SetTint(light.Tint.WithAlpha(FurnitureAlpha));
    }
}

Color ColorWithAlpha(uint32_t rgba)
{
    const float alpha = static_cast<float>(rgba & 0xff) / 255;
    return Color::Hex(rgba >> 8, alpha);
}
}

/// Adds the looks of a room as children of its landmark. Each look has its own wall color and furniture, and only one is visible at a time.
void RoomLooks::Add(SceneObject& landmark, std::string_view landmarkName, const SceneryLight& light)
{
    for (const auto& look : Looks) {
        if (look.Landmark != landmarkName)
            continue;
        auto& lookObject = landmark.AddChild(std::string(look.Name));
        const Drawing walls("landmarks/" + std::string(landmarkName) + "#paint");
        lookObject.Add<Sprite>(walls, DrawOrder::Scenery, Landmarks::DrawLevel)->SetTint(ColorWithAlpha(look.WallColor) * light.Tint);
        AddFurniture(lookObject, look.Furniture, light);
        lookObject.SetActive(look.Name == "look_1");    // the mission may switch to the other look later
    }
}
}
