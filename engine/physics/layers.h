#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

/// Registers the game's physics layers and which of them collide. There is one table, registered when the program starts. A layer's index
/// is the number of its row, so it is the same for all players. Two layers collide if one of them names the other.
///
///     static const LayerTable Layers({
///         {"Default", {}},
///         {"Ground", {}},
///         {"EnemyProjectile", {}},
///         {"Player", {"Ground", "EnemyProjectile"}},    // not the projectiles of the player's own side
///     });
class LayerTable {
public:
    struct Row {
        std::string Name;
        std::vector<std::string> CollidesWith;
    };
    explicit LayerTable(std::vector<Row> rows);
};

/// Finds layers by name and makes masks, in which bit `i` stands for the layer with index `i`. Before a table is registered, the only
/// layer is "Default", which collides with itself. An unknown name raises an error.
namespace Layers {
inline constexpr int MaxCount = 32;
inline constexpr uint32_t All = ~0u;

int Index(std::string_view name);
uint32_t Mask(std::initializer_list<std::string_view> names);
inline uint32_t Mask(std::string_view name) { return 1u << Index(name); }

/// The mask of the layers that collide with this one. It also decides which colliders a trigger notices, but not what rays and overlaps
/// find: their caller gives them a mask.
uint32_t CollisionMask(int layer);
inline bool CanCollide(int layer, int otherLayer) { return (CollisionMask(layer) >> otherLayer & 1) != 0; }
}
