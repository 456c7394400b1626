#pragma once

#include "game/characters/base_character_controller.h"
#include "game/online/rate_limiter.h"
#include "game/player/perk_ability_base.h"

#include <array>

namespace Korvane {
/// Base class of abilities that let AI units fight for the player. The player's machine requests a unit. The master spawns it, and reports
/// the spawn and the death of the unit to the player's machine. When the player leaves the room, the master kills the units.
class SupportUnits : public PerkAbilityBase {
public:
    static constexpr size_t MaxUnits = 2;

    /// Kills all living units of this ability. Only for the master.
    void KillAll();
    /// Returns the unit in this slot, or null. Only the master and the player's machine know the units.
    BaseCharacterController* Unit(size_t slot = 0) const { return m_Units[slot].Get(); }

protected:
    /// The remote calls that the master sends to the player's machine for one slot. Null if the slot isn't used.
    struct Calls {
        const char* Created = nullptr;    // sent when the unit has spawned
        const char* Dead = nullptr;       // sent when the unit has died
    };
    SupportUnits(PerkType perk, const std::array<Calls, MaxUnits>& calls) : PerkAbilityBase(perk), m_RemoteCalls(calls) {}

    void OnCreate() override;
    /// Counts a request for a unit in this slot. Returns false if it comes too soon after the last one and must be ignored. Only for the
    /// master, because a player's machine could send any number of requests.
    bool TryPassSpawnLimit(size_t slot) { return m_SpawnLimiters[slot].TryAcquire(MinSpawnInterval); }
    /// Stores a unit that the master has spawned, and reports it to the player's machine. The slot must be empty. Only for the master.
    void SetUnit(size_t slot, BaseCharacterController& unit);
    /// Empties the slot of a unit that is about to be removed alive, so that this doesn't count as a death. Must be called on the master
    /// and on the player's machine.
    void ForgetUnit(size_t slot = 0);
    /// Called on the player's machine after the unit in this slot has died.
    virtual void OnUnitDead(size_t slot) = 0;

private:
    static constexpr double MinSpawnInterval = 1;    // seconds

    template <size_t Slot>
    void HandleCreated(int viewID);
    template <size_t Slot>
    void HandleDead();

    // One entry for each slot.
    std::array<Calls, MaxUnits> m_RemoteCalls;
    std::array<Ref<BaseCharacterController>, MaxUnits> m_Units;
    std::array<int, MaxUnits> m_DeathListeners{};
    std::array<RateLimiter, MaxUnits> m_SpawnLimiters;
};
}
