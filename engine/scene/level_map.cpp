#include "engine/scene/level_map.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/scene/scenes.h"

#include <nlohmann/json.hpp>

namespace {
using Json = nlohmann::json;

template <class Values, class ObjectId>
void ReadProperties(const Json& from, Values& values)
{
    for (const auto& property : from.value("properties", Json::array())) {
        const std::string name = property.at("name");
        const auto& value = property.at("value");
        if (property.value("type", "") == "object")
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

LevelMap LevelMap::Parse(std::string_view fileName, std::string_view text)
{
    LevelMap level;
    level.m_FileName = fileName;
    try {
        const Json map = Json::parse(text);
        ReadProperties<decltype(Properties::m_Values), Properties::ObjectId>(map, level.m_Settings.m_Values);
        level.m_Width = map.value("width", 0.0f);
        const Vec2 tile{map.value("tilewidth", 32.0f), map.value("tileheight", 32.0f)};
        const float ground = map.value("height", 0.0f) - level.m_Settings.Number("ground");
        for (const auto& layer : map.value("layers", Json::array())) {
            for (const auto& object : layer.value("objects", Json::array())) {
                Item item;
                item.Id = object.at("id");
                item.Name = object.value("name", "");
                item.Template = object.value("type", object.value("class", ""));
                const Vec2 size{object.value("width", 0.0f) / tile.x, object.value("height", 0.0f) / tile.y};
                item.Position = {object.value("x", 0.0f) / tile.x + size.x / 2, ground - object.value("y", 0.0f) / tile.y - size.y};
                item.Turn = -object.value("rotation", 0.0f);    // the editor turns clockwise
                item.Values.m_Size = size;
                for (const char* shape : {"polyline", "polygon"}) {
                    for (const auto& point : object.value(shape, Json::array()))
                        item.Values.m_Points.push_back({point.at("x").get<float>() / tile.x, -point.at("y").get<float>() / tile.y});
                }
                ReadProperties<decltype(Properties::m_Values), Properties::ObjectId>(object, item.Values.m_Values);
                level.m_Items.push_back(std::move(item));
            }
        }
    } catch (const Json::exception& error) {
        Log::Error(level.m_FileName + ": " + error.what());
    }
    return level;
}

void LevelMap::PlaceInto(SceneBuilder& scene) const
{
    scene.m_LevelFile = m_FileName;
    std::map<int, SceneObject*> placed;
    for (const auto& item : m_Items) {
        const auto* from = Template::Find(item.Template);
        if (!from) {
            Log::Error(m_FileName + ": object " + std::to_string(item.Id) + " \"" + item.Name + "\" has no template \"" + item.Template +
                       "\"");
            continue;
        }
        auto& object = scene.Place(*from, item.Position, Turn{item.Turn}, item.Values);
        if (!item.Name.empty())
            object.SetName(item.Name);
        placed[item.Id] = &object;
    }
    for (const auto& item : m_Items) {
        for (const auto& link : std::exchange(item.Values.m_Links, {})) {
            const auto target = placed.find(link.Id);
            if (target != placed.end())
                link.Use(*target->second);
            else
                Log::Error(m_FileName + ": object " + std::to_string(item.Id) + " points to " + std::to_string(link.Id) +
                           ", which isn't there");
        }
    }
}
