#pragma once

#include "engine/core/event.h"

// Interfaces by which modes, weapons and grenades change a unit without knowing its class.

namespace Korvane {
/// A unit that stumbles when it is hit hard.
class IStumbler {
public:
    virtual ~IStumbler() = default;
    /// The chance, in percent, that the unit resists a hit that would make it stumble.
    virtual int StumbleResistance() const = 0;
    virtual void SetStumbleResistance(int percent) = 0;
    virtual void Stumble() = 0;
};

class IScalable {
public:
    virtual ~IScalable() = default;
    /// Sets the size of the unit on all machines; 1 is the normal size.
    virtual void Scale(float size) = 0;
};

class BaseCharacterController;
}

namespace Korvane::AI {
/// A unit that can arrive by parachute.
class IAirDroppable {
public:
    virtual ~IAirDroppable() = default;
    /// Raised when the unit has landed, only on the master.
    virtual Event<BaseCharacterController&>& OnGrounded() = 0;
};

class IMovable {
public:
    virtual ~IMovable() = default;
    virtual void SetMoveSpeed(float speed) = 0;
};

/// A unit that can attack, not one that can be attacked.
class IAttackable {
public:
    virtual ~IAttackable() = default;
    virtual void SetAttackDistance(float units) = 0;
    /// Sets for how many seconds a target must be in range before the unit's first shot.
    virtual void SetPredelayTimeToAttack(float seconds) = 0;
};

/// A unit that can be stunned, for example by a flashbang. It is helpless for a while.
class IStunnable {
public:
    virtual ~IStunnable() = default;
    virtual void Stun(float seconds) = 0;
};
}
