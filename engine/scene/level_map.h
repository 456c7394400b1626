#pragma once

#include "engine/scene/properties.h"

#include <string>
#include <string_view>
#include <vector>

class SceneBuilder;

/// A level as the map editor Tiled saves it (JSON). One tile is one unit. An object's class names its template; it
/// stands on the middle of its rectangle's lower edge. The map's property `ground` says how many tiles from the bottom
/// the height 0 lies. The order of the objects in the map is their order in the scene, the same for every player.
class LevelMap {
public:
    /// The level of `levels/NAME.json`. A missing or broken one is logged and empty.
    static LevelMap Named(std::string_view name);
    static LevelMap Parse(std::string_view fileName, std::string_view text);

    /// Builds all objects and links them. One without a template is logged and left out.
    void PlaceInto(SceneBuilder& scene) const;

    /// Of the whole map, in units.
    float Width() const { return m_Width; }
    /// A property of the map itself: its light, its sky, its music.
    const Properties& Settings() const { return m_Settings; }

private:
    struct Item {
        int Id;
        std::string Name;
        std::string Template;
        Vec2 Position;
        float Turn;    // degrees
        Properties Values;
    };

    std::string m_FileName;
    float m_Width = 0;
    Properties m_Settings;
    std::vector<Item> m_Items;
};
