#pragma once

/// What a hard hit throws off balance.
class IStumbler {
public:
    virtual ~IStumbler() = default;
    /// Percent of the hits that would that it shrugs off.
    virtual int StumbleResistance() const = 0;
    virtual void Stumble() = 0;
};

/// What a flash makes helpless.
class IStunnable {
public:
    virtual ~IStunnable() = default;
    virtual void Stun(float seconds) = 0;
};
