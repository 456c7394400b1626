#pragma once

#include "game/characters/base_character_controller.h"
#include "game/online/rate_limiter.h"
#include "game/player/perk_ability_base.h"

#include <array>

namespace Korvane {
/// An ability that lets units of the computer fight for the player. He asks for them; the master makes them, knows whose they
/// are, and tells him when one has fallen. They don't outlast his stay in the room.
class SupportUnits : public PerkAbilityBase {
public:
    static constexpr size_t MostUnits = 2;

    /// On the master. Those that have fallen stay as they are.
    void KillAll();
    /// The one in this place, as its player and the master know it; null for none.
    BaseCharacterController* Unit(size_t place = 0) const { return m_Units[place].Get(); }

protected:
    /// What the master tells the player: that his unit is there, and that it has fallen.
    struct Calls {
        const char* Created = nullptr;
        const char* Dead = nullptr;
    };
    SupportUnits(PerkType perk, const std::array<Calls, MostUnits>& calls) : PerkAbilityBase(perk), m_Calls(calls) {}

    void OnCreate() override;
    /// On the master: whether the player may have a new unit in this place now. Limits what his machine can ask for.
    bool TryStartSpawn(size_t place) { return m_Spawns[place].TryAcquire(MinSpawnInterval); }
    /// On the master: from now on it is the player's.
    void SetUnit(size_t place, BaseCharacterController& unit);
    /// It was taken away, not killed.
    void ForgetUnit(size_t place = 0);
    /// On its player's machine.
    virtual void OnUnitDead(size_t place) = 0;

private:
    static constexpr double MinSpawnInterval = 1;    // seconds

    template <size_t Place>
    void HandleCreated(int viewID);
    template <size_t Place>
    void HandleDead();

    std::array<Calls, MostUnits> m_Calls;
    std::array<Ref<BaseCharacterController>, MostUnits> m_Units;
    std::array<int, MostUnits> m_DeathListeners{};
    std::array<RateLimiter, MostUnits> m_Spawns;
};
}
