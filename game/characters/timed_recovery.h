#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// Restores health or armor at regular ticks until it is full. Works on the machine of the object's owner.
class TimedRecovery : public Component {
public:
    float m_Amount = 1;                        // points restored at each tick
    float m_Duration = 1;                      // seconds between two ticks
    bool m_OnlyWhenNearByThePlayer = false;    // only while any living player is near
    float m_Distance = 3;                      // units; a player is near within this distance

    /// Whether it restores points now: they aren't full, and a player is near if that is required.
    bool IsRecovering() const { return !IsFull() && (!m_OnlyWhenNearByThePlayer || IsPlayerNear()); }

private:
    void OnFrame() override;
    bool IsPlayerNear() const;

    virtual bool IsFull() const = 0;
    virtual void Recover() = 0;

    float m_Time = 0;    // seconds since the last tick, or since the recovery began
};

/// Restores the `Health` of the same object.
class AutoHeal : public TimedRecovery {
    bool IsFull() const override;
    void Recover() override;
};

/// Restores the `Armor` of the same object.
class AutoRepair : public TimedRecovery {
    bool IsFull() const override;
    void Recover() override;
};
}
