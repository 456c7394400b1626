#pragma once

#include "engine/core/event.h"

// What modes, weapons and grenades may do to a unit, whatever it is.

namespace Korvane {
/// What a hard hit throws off balance.
class IStumbler {
public:
    virtual ~IStumbler() = default;
    /// Percent of the hits that would that it shrugs off.
    virtual int StumbleResistance() const = 0;
    virtual void SetStumbleResistance(int percent) = 0;
    virtual void Stumble() = 0;
};

class IScalable {
public:
    virtual ~IScalable() = default;
    /// For everybody; 1 is the usual size.
    virtual void Scale(float size) = 0;
};

class BaseCharacterController;
}

namespace Korvane::AI {
/// What may arrive by parachute.
class IAirDroppable {
public:
    virtual ~IAirDroppable() = default;
    /// When it has landed, on the master.
    virtual Event<BaseCharacterController&>& OnGrounded() = 0;
};

class IMovable {
public:
    virtual ~IMovable() = default;
    virtual void SetMoveSpeed(float speed) = 0;
};

class IAttackable {
public:
    virtual ~IAttackable() = default;
    virtual void SetAttackDistance(float units) = 0;
    virtual void SetPredelayTimeToAttack(float seconds) = 0;
};

/// What a flash makes helpless.
class IStunnable {
public:
    virtual ~IStunnable() = default;
    virtual void Stun(float seconds) = 0;
};
}
