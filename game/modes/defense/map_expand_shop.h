#pragma once

#include "game/modes/defense/wave_defense_shop.h"

namespace Korvane::WaveDefenseShop {
/// A gate that holds the players in, until they pay for what lies behind it. Then those who come from that side begin their
/// way farther out.
class WaveDefenseMapExpandShop : public SharedGoodsShop {
public:
    WaveDefenseMapExpandShop() : SharedGoodsShop("DestroyExpandShopFromMaster") {}

    // Known to the master, who moves them.
    int m_SourceSpawnPoint = 0;    // which one
    float m_NextSpawnPoint = 0;    // units from the level's left edge: the next gate, or the last
    bool m_LeftDirection = false;

    std::string GetShopText() const override;

    void WriteState(StateWriter& state) override { state.Write(Cost()); }
    void ReadState(StateReader& state) override { SetCost(state.Read<int>()); }

private:
    std::string GetTagText() const override;
    void Provide() override;
};
}
