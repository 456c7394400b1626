#pragma once

#include "engine/room/network_component.h"
#include "game/player/perk_ability.h"
#include "game/player/player_kit.h"

namespace Korvane {
/// What the abilities of all perks share: a rest between two uses and, for some, a stock that fills up by itself. They act
/// on their player's machine, and ask the master for what concerns everybody.
class PerkAbilityBase : public NetworkComponent, public IPerkAbility {
public:
    explicit PerkAbilityBase(PerkType perk) : m_Perk(perk) {}

    PerkType Perk() const override { return m_Perk; }
    void UsePerkAbility() override;
    bool IsResting() const { return m_CoRest.IsRunning(); }
    /// How many are left; 0 of what has no stock.
    int Have() const { return m_Have; }

protected:
    void OnStart() override;
    /// Once, when the match begins for a player with this perk.
    virtual void SetUp(const PlayerKit& kit) {}
    /// Not while it rests, nor without stock, nor before his match begins.
    virtual void Use(const PlayerKit& kit) = 0;

    /// The button shows how long; a new rest replaces a running one.
    void Rest(float seconds);
    void SetStock(int count, float replenishSeconds);
    void TakeOne();

private:
    Routine CoRest(float seconds);

    PerkType m_Perk;
    RoutineHandle m_CoRest;
    int m_Have = 0, m_MaxHave = 0;
    float m_ReplenishTime = 0;    // seconds until a used one comes back
};
}
