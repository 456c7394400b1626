#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// Restores something of its object bit by bit until it is full, on the machine that decides about the object.
class TimedRecovery : public Component {
public:
    float m_Amount = 1;                        // a tick
    float m_Duration = 1;                      // seconds between two ticks
    bool m_OnlyWhenNearByThePlayer = false;    // any living one
    float m_Distance = 3;                      // units that count as near

    /// It isn't full, and whoever has to be near is.
    bool IsAtWork() const { return !IsFull() && (!m_OnlyWhenNearByThePlayer || IsPlayerNear()); }

private:
    void OnFrame() override;
    bool IsPlayerNear() const;

    virtual bool IsFull() const = 0;
    virtual void Recover() = 0;

    float m_Time = 0;    // seconds towards the next tick
};

/// Its `Health`.
class AutoHeal : public TimedRecovery {
    bool IsFull() const override;
    void Recover() override;
};

/// Its `Armor`.
class AutoRepair : public TimedRecovery {
    bool IsFull() const override;
    void Recover() override;
};
}
