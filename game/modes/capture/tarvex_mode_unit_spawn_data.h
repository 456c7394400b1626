#pragma once

#include <algorithm>
#include <cstdint>
#include <map>

namespace Korvane {
/// The abilities of an army that have levels.
enum class TarvexModeUnitDataType : int32_t { HP = 0, AP, MoveSpeed, SpawnRate, WeaponLevel, VehicleEndurance = 10, VehicleFirePower };

/// The levels of one army, and the values that its new units get from them.
class TarvexModeUnitSpawnData {
public:
    static constexpr int MaxLevel = 10;

    int GetLevel(TarvexModeUnitDataType type) const
    {
        const auto level = m_Levels.find(type);
        return level == m_Levels.end() ? 0 : level->second;
    }
    /// Does nothing at `MaxLevel`.
    void IncreaseLevel(TarvexModeUnitDataType type) { m_Levels[type] = std::min(GetLevel(type) + 1, MaxLevel); }

    // Values of soldiers, before `Scaled` adapts them to the difficulty.
    float HP() const { return 100 + 20 * Level(TarvexModeUnitDataType::HP); }
    float AP() const { return 20 * Level(TarvexModeUnitDataType::AP); }
    static constexpr float MaxAP() { return 20 * MaxLevel; }
    /// 1 is 10 units a second.
    float MoveSpeed() const { return 0.2f + 0.01f * Level(TarvexModeUnitDataType::MoveSpeed); }
    /// Seconds between two new soldiers.
    float SpawnRate() const { return std::max(4 - 0.1f * Level(TarvexModeUnitDataType::SpawnRate), 3.0f); }
    int WeaponLevel() const { return GetLevel(TarvexModeUnitDataType::WeaponLevel); }
    // Factors that multiply the health and the damage of vehicles.
    float VehicleEndurance() const { return 1 + 0.1f * Level(TarvexModeUnitDataType::VehicleEndurance); }
    float VehicleFirePower() const { return 1 + 0.1f * Level(TarvexModeUnitDataType::VehicleFirePower); }

private:
    float Level(TarvexModeUnitDataType type) const { return static_cast<float>(GetLevel(type)); }

    std::map<TarvexModeUnitDataType, int> m_Levels;
};
}
