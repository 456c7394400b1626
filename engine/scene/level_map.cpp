#include "engine/scene/level_map.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/scene/scenes.h"

#include <nlohmann/json.hpp>

namespace {
using Json = nlohmann::json;

/// Reads the properties of a map or of one of its objects. `ObjectId` is `Properties::ObjectId`, which only `LevelMap` can name.
template <class ObjectId, class Values>
void ReadProperties(const Json& mapOrObject, Values& values)
{
    for (const auto& property : mapOrObject.value("properties", Json::array())) {
        const std::string name = property.at("name");
        const auto& value = property.at("value");
        if (property.value("type", "") == "object")    // refers to another object of the map by its id
            values[name] = ObjectId{value.get<int>()};
        else if (value.is_boolean())
            values[name] = value.get<bool>();
        else if (value.is_number())
            values[name] = value.get<float>();
        else
            values[name] = value.get<std::string>();
    }
}
}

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
        ReadProperties<Properties::ObjectId>(map, mapProperties.m_Values);
        level.m_Width = map.value("width", 0.0f);
        const Vec2 tileSize{map.value("tilewidth", 32.0f), map.value("tileheight", 32.0f)};    // pixels
        // In tiles. The property "ground" says how high the ground lies above the lower edge of the map.
        const float groundFromTop = map.value("height", 0.0f) - mapProperties.Number("ground");
        for (const auto& layer : map.value("layers", Json::array())) {
            for (const auto& object : layer.value("objects", Json::array())) {
                Item item;
                item.Id = object.at("id");
                item.Name = object.value("name", "");
                item.Template = object.value("type", object.value("class", ""));    // the key depends on the version of Tiled
                // In the map, x and y are the upper left corner of the object, and y counts downwards.
                const Vec2 corner{object.value("x", 0.0f) / tileSize.x, object.value("y", 0.0f) / tileSize.y};
                const Vec2 size{object.value("width", 0.0f) / tileSize.x, object.value("height", 0.0f) / tileSize.y};
                // `Position` is the middle of the lower edge, in tiles. Its y counts upwards from the ground.
                item.Position = {corner.x + size.x / 2, groundFromTop - corner.y - size.y};
                item.Rotation = -object.value("rotation", 0.0f);    // clockwise in the map
                item.Values.m_Size = size;
                // The points of a line or an area are relative to its corner. In the map, such an object has no size, so the corner is also
                // its `Position`.
                for (const char* shape : {"polyline", "polygon"}) {
                    for (const auto& point : object.value(shape, Json::array()))
                        item.Values.m_Points.push_back({point.at("x").get<float>() / tileSize.x, -point.at("y").get<float>() / tileSize.y});
                }
                ReadProperties<Properties::ObjectId>(object, item.Values.m_Values);
                level.m_Items.push_back(std::move(item));
            }
        }
    } catch (const Json::exception& error) {
        Log::Error(level.m_FileName + ": " + error.what());
    }
    return level;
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
    // All objects exist now, so the callbacks can be called that the templates have passed to `Properties::Link`.
    for (const auto& item : m_Items) {
        const auto links = std::exchange(item.Values.m_PendingLinks, {});    // emptied, so that each callback is called only once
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
