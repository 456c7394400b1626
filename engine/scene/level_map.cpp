#include "engine/scene/level_map.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/scene/scenes.h"

#include <nlohmann/json.hpp>

using Json = nlohmann::json;

/// Reads the objects of a map from its JSON text.
struct LevelMap::MapReader {
    Vec2 TileSize;          // pixels
    float GroundFromTop;    // tiles from the upper edge of the map down to the ground

    static Properties::ValueMap ReadProperties(const Json& mapOrObject);
    Item ReadItem(const Json& mapObject) const;
};

LevelMap LevelMap::Named(std::string_view name)
{
    const std::string file = "levels/" + std::string(name) + ".json";
    return Parse(file, Assets::ReadText(file).value_or("{}"));
}

/// Reads a level that was made with the map editor Tiled. If the text is invalid, logs that and returns what was read before the mistake.
LevelMap LevelMap::Parse(std::string_view fileName, std::string_view text)
{
    LevelMap level;
    level.m_FileName = fileName;
    try {
        const Json map = Json::parse(text);
        Properties mapProperties;
        mapProperties.m_Values = MapReader::ReadProperties(map);
        const float groundFromBottom = mapProperties.Number("ground");    // height of the ground above the map's lower edge, in tiles
        level.m_Width = map.value("width", 0.0f);
        const MapReader reader{.TileSize = {map.value("tilewidth", 32.0f), map.value("tileheight", 32.0f)},
                               .GroundFromTop = map.value("height", 0.0f) - groundFromBottom};
        for (const auto& layer : map.value("layers", Json::array())) {
            for (const auto& object : layer.value("objects", Json::array()))
                level.m_Items.push_back(reader.ReadItem(object));
        }
    } catch (const Json::exception& error) {
        Log::Error(level.m_FileName + ": " + error.what());
    }
    return level;
}

Properties::ValueMap LevelMap::MapReader::ReadProperties(const Json& mapOrObject)
{
    Properties::ValueMap values;
    for (const auto& property : mapOrObject.value("properties", Json::array())) {
        const std::string name = property.at("name");
        const auto& value = property.at("value");
        const bool isObjectId = property.value("type", "") == "object";
        if (isObjectId)
            values[name] = Properties::ObjectId{value.get<int>()};
        else if (value.is_boolean())
            values[name] = value.get<bool>();
        else if (value.is_number())
            values[name] = value.get<float>();
        else
            values[name] = value.get<std::string>();
    }
    return values;
}

/// Converts an object of the map, whose lengths are in pixels, to an item, whose lengths are in tiles.
LevelMap::Item LevelMap::MapReader::ReadItem(const Json& mapObject) const
{
    // In tiles, from the upper left corner of the map. Here, y counts downwards.
    const Vec2 upperLeft{mapObject.value("x", 0.0f) / TileSize.x, mapObject.value("y", 0.0f) / TileSize.y};
    const Vec2 size{mapObject.value("width", 0.0f) / TileSize.x, mapObject.value("height", 0.0f) / TileSize.y};
    const float bottom = GroundFromTop - upperLeft.y - size.y;    // height of the lower edge above the ground

    Item item;
    item.Id = mapObject.at("id");
    item.Name = mapObject.value("name", "");
    item.Template = mapObject.value("type", mapObject.value("class", ""));    // the key depends on the version of Tiled
    item.Position = {upperLeft.x + size.x / 2, bottom};
    item.Rotation = -mapObject.value("rotation", 0.0f);    // clockwise in the map
    item.Values.m_Size = size;
    for (const char* shape : {"polyline", "polygon"}) {
        for (const auto& point : mapObject.value(shape, Json::array()))
            item.Values.m_Points.push_back({point.at("x").get<float>() / TileSize.x, -point.at("y").get<float>() / TileSize.y});
    }
    item.Values.m_Values = ReadProperties(mapObject);
    return item;
}

/// Creates the objects of the level, and then connects those that refer to each other.
void LevelMap::PlaceInto(SceneBuilder& scene) const
{
    scene.m_LevelFile = m_FileName;    // for error messages
    std::map<int, SceneObject*> objectsById;
    for (const auto& item : m_Items) {
        const auto* objectTemplate = Template::Find(item.Template);
        if (!objectTemplate) {
            Log::Error(m_FileName + ": object " + std::to_string(item.Id) + " \"" + item.Name + "\" has no template \"" + item.Template +
                       "\"");
            continue;
        }
        auto& object = scene.Place(*objectTemplate, item.Position, Turn{item.Rotation}, item.Values);
        if (!item.Name.empty())
            object.SetName(item.Name);
        objectsById[item.Id] = &object;
    }
    ConnectObjects(objectsById);    // only now, because all objects must exist
}

/// Connects each object to those that its properties refer to. For each such property, the object's template has stored a callback by
/// `Properties::Link`. It is called now, with the other object.
void LevelMap::ConnectObjects(const std::map<int, SceneObject*>& objectsById) const
{
    for (const auto& item : m_Items) {
        const auto links = std::exchange(item.Values.m_PendingLinks, {});
        for (const auto& link : links) {
            const auto target = objectsById.find(link.TargetId);
            if (target != objectsById.end())
                link.Callback(*target->second);
            else
                Log::Error(m_FileName + ": object " + std::to_string(item.Id) + " has a property that refers to object " +
                           std::to_string(link.TargetId) + ", which doesn't exist");
        }
    }
}
