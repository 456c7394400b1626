#include "engine/physics/layers.h"

#include "engine/core/error.h"

namespace {
struct Layer {
    std::string Name;
    uint32_t CollisionMask;
};

std::vector<Layer>& Table()
{
    static std::vector<Layer> table{{.Name = "Default", .CollisionMask = 1}};    // colliders on this layer collide with each other
    return table;
}
}

/// Fills the table that all functions of `Layers` use. If one layer names another in `CollidesWith`, both collide with each other.
LayerTable::LayerTable(std::vector<Row> rows)
{
    if (rows.size() > Layers::MaxCount)
        throw Error("There are more than 32 physics layers");
    auto& table = Table();
    table.clear();
    // All names are added first, because `Layers::Index` searches them below.
    for (const auto& row : rows)
        table.push_back({.Name = row.Name, .CollisionMask = 0});
    for (size_t i = 0; i < rows.size(); ++i) {
        for (const auto& name : rows[i].CollidesWith) {
            const int other = Layers::Index(name);
            table[i].CollisionMask |= 1u << other;
            table[static_cast<size_t>(other)].CollisionMask |= 1u << i;
        }
    }
}

int Layers::Index(std::string_view name)
{
    const auto& table = Table();
    for (size_t i = 0; i < table.size(); ++i) {
        if (table[i].Name == name)
            return static_cast<int>(i);
    }
    throw Error("There is no physics layer \"" + std::string(name) + "\"");
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names)
{
    uint32_t mask = 0;
    for (const auto name : names)
        mask |= Mask(name);
    return mask;
}

uint32_t Layers::CollisionMask(int layer)
{
    const auto& table = Table();
    return static_cast<size_t>(layer) < table.size() ? table[static_cast<size_t>(layer)].CollisionMask : 0;
}
