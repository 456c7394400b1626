#pragma once

#include "game/modes/defense/wave_defense_shop.h"

namespace Korvane::WaveDefenseShop {
/// A gate that players can open with defense points, to get more room. The enemies who come from its side then spawn farther away.
class WaveDefenseMapExpandShop : public SharedGoodsShop {
public:
    WaveDefenseMapExpandShop() : SharedGoodsShop("DestroyExpandShopFromMaster") {}

    // Set only on the master, which moves one of the enemies' spawn points when the gate opens.
    int m_SourceSpawnPoint = 0;    // the one that moves: index in `InGameUnitManager::m_SpawnPoints`
    // x position of the next gate or, for the last gate, of a point behind it. The spawn point moves beyond it.
    float m_NextSpawnPoint = 0;
    bool m_LeftDirection = false;    // true: the gate is on the left side

    std::string GetShopText() const override;

    void WriteState(StateWriter& state) override { state.Write(Cost()); }
    void ReadState(StateReader& state) override { SetCost(state.Read<int>()); }

private:
    std::string GetTagText() const override;
    void Provide() override;
};
}
