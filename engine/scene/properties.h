#pragma once

#include "engine/core/math.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class SceneObject;

/// The properties that a designer has set on one object of a level. Objects that are created by code have none; all functions return
/// `fallback` for them.
class Properties {
public:
    float Number(std::string_view name, float fallback = 0) const;
    /// Returns the number without its decimals.
    int Integer(std::string_view name, int fallback = 0) const { return static_cast<int>(Number(name, static_cast<float>(fallback))); }
    bool Flag(std::string_view name, bool fallback = false) const;
    std::string Text(std::string_view name, std::string_view fallback = {}) const;

    /// The size of the object's rectangle in the level, in units.
    Vec2 Size(Vec2 fallback = {1, 1}) const { return m_Size.x > 0 && m_Size.y > 0 ? m_Size : fallback; }
    /// The corners of the object's line or polygon in the level, relative to the object's position. Empty for other objects.
    const std::vector<Vec2>& Points() const { return m_Points; }

    /// If the property refers to another object of the level, calls `callback` with that object. This happens after all objects of the
    /// level are built, and before `OnCreate` of the first one.
    void Link(std::string_view name, std::function<void(SceneObject&)> callback) const;

private:
    friend class LevelMap;
    /// The value of a property that refers to another object of the level.
    struct ObjectId {
        int Id;
    };
    using ValueMap = std::map<std::string, std::variant<float, bool, std::string, ObjectId>, std::less<>>;
    struct PendingLink {
        int TargetId;
        std::function<void(SceneObject&)> Callback;
    };

    ValueMap m_Values;
    Vec2 m_Size;
    std::vector<Vec2> m_Points;
    mutable std::vector<PendingLink> m_PendingLinks;
};
