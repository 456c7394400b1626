#pragma once

#include "engine/scene/properties.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

class SceneBuilder;

/// A level, saved as JSON by the map editor Tiled. One tile is one unit.
///
/// The class of a map object is the name of its template. The scene object's position is the middle of the lower edge of the map
/// object's rectangle. The map's property `ground` is the height of the scene's y = 0 above the lower edge of the map, in tiles. The
/// objects are created in their order in the map, which is the same for every player.
class LevelMap {
public:
    /// Loads `levels/NAME.json`. If the file is missing or broken, an error is logged and objects are missing in the level.
    static LevelMap Named(std::string_view name);
    /// Reads a level from its JSON text. `fileName` is only used for messages in the log.
    static LevelMap Parse(std::string_view fileName, std::string_view text);

    /// Builds all objects of the level and links them. Objects whose template doesn't exist are logged and left out.
    void PlaceInto(SceneBuilder& scene) const;

    /// The width of the map, in units.
    float Width() const { return m_Width; }

private:
    struct Item {
        int Id;
        std::string Name;
        std::string Template;
        Vec2 Position;
        float Rotation;    // degrees, counterclockwise
        Properties Values;
    };
    void ConnectObjects(const std::map<int, SceneObject*>& objectsById) const;
    struct MapReader;

    std::string m_FileName;
    float m_Width = 0;
    std::vector<Item> m_Items;
};
