#pragma once

/// A mode for tests, from `GameModeBase` or a family of it, that pays nothing.
template <class Base>
class UnpaidMode : public Base {
public:
    int ClearCashReward() const override { return 0; }
    int ClearEXPReward() const override { return 0; }
    float KillCashReward() const override { return 0; }
    float KillEXPReward() const override { return 0; }
    int Kills() const override { return 0; }
};
