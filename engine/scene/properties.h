#pragma once

#include "engine/core/math.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class SceneObject;

/// What a designer set on one object of a level. Objects made in code have none, and get the defaults.
class Properties {
public:
    float Number(std::string_view name, float otherwise = 0) const;
    int Whole(std::string_view name, int otherwise = 0) const { return static_cast<int>(Number(name, static_cast<float>(otherwise))); }
    bool Flag(std::string_view name, bool otherwise = false) const;
    std::string Text(std::string_view name, std::string_view otherwise = {}) const;

    /// The rectangle that was drawn, in units.
    Vec2 Size(Vec2 otherwise = {1, 1}) const { return m_Size.x > 0 && m_Size.y > 0 ? m_Size : otherwise; }
    /// The corners of a drawn line or polygon, from the object's place.
    const std::vector<Vec2>& Points() const { return m_Points; }

    /// Calls with the object that a property points to, once the whole level is built and before anything is created.
    /// Without such a property nothing is called.
    void Link(std::string_view name, std::function<void(SceneObject&)> use) const;

private:
    friend class LevelMap;
    struct ObjectId {
        int Id;
    };
    struct LinkToMake {
        int Id;
        std::function<void(SceneObject&)> Use;
    };

    std::map<std::string, std::variant<float, bool, std::string, ObjectId>, std::less<>> m_Values;
    Vec2 m_Size;
    std::vector<Vec2> m_Points;
    mutable std::vector<LinkToMake> m_Links;
};
