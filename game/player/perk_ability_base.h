#pragma once

#include "engine/room/network_component.h"
#include "game/player/perk_ability.h"
#include "game/player/player_kit.h"

namespace Korvane {
/// Base class of all perk abilities. It handles the cooldown between two uses and, for some abilities, a stock that refills by itself.
/// It runs on the player's own machine, which sends a request to the master for everything that all players see.
class PerkAbilityBase : public NetworkComponent, public IPerkAbility {
public:
    explicit PerkAbilityBase(PerkType perk) : m_Perk(perk) {}

    PerkType Perk() const override { return m_Perk; }
    void UsePerkAbility() override;
    /// Whether the cooldown after the last use still runs.
    bool IsOnCooldown() const { return m_CoCooldown.IsRunning(); }
    /// How many uses are left in the stock; 0 if the ability has no stock.
    int Stock() const { return m_Stock; }

protected:
    void OnStart() override;
    /// Called once, when the player's character is created, if the player has this perk.
    virtual void SetUp(const PlayerKit& kit) {}
    /// Does the work of the ability, for example sets down a sentry gun. Only called when the ability may be used.
    virtual void Use(const PlayerKit& kit) = 0;

    /// Starts the cooldown, or restarts it if it runs already. The ability button shows it.
    void StartCooldown(float seconds);
    /// Gives the ability a full stock. `replenishSeconds`: how long it takes to replace a used item.
    void SetStock(int count, float replenishSeconds);
    /// Takes one item from the stock and starts to replace it.
    void ConsumeOne();

private:
    Routine CoCooldown(float seconds);

    PerkType m_Perk;
    RoutineHandle m_CoCooldown;
    int m_Stock = 0;
    int m_MaxStock = 0;           // 0: the number of uses isn't limited
    float m_ReplenishTime = 0;    // seconds until a used item is replaced
};
}
