#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

/// The physics layers of the game: who meets whom. Registered in one table when the program starts; a row's place is
/// the layer's index, the same for all players. It is enough that one of two layers names the other.
///
///     static const LayerTable Layers({
///         {"Default", {}},
///         {"Ground", {}},
///         {"Player", {"Ground", "EnemyProjectile"}},    // his own side's shots pass him
///     });
class LayerTable {
public:
    struct Row {
        std::string Name;
        std::vector<std::string> Meets;
    };
    explicit LayerTable(std::vector<Row> rows);
};

/// Layers by name and index, and masks of them with one bit each. Before a table is registered there is only "Default",
/// which meets itself. A name that isn't in the table is an error.
namespace Layers {
inline constexpr int MaxCount = 32;
inline constexpr uint32_t All = ~0u;

int Index(std::string_view name);
uint32_t Mask(std::initializer_list<std::string_view> names);
inline uint32_t Mask(std::string_view name) { return 1u << Index(name); }

/// The layers whose bodies and triggers this one's meet. Rays and overlaps go by their own mask instead.
uint32_t MetBy(int layer);
inline bool Meet(int a, int b) { return (MetBy(a) >> b & 1) != 0; }
}
