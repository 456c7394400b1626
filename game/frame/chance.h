#pragma once

#include <vector>

/// Rolls of the dice, from the run's shared source.
class Chance {
public:
    /// True in `pass` of 100 cases.
    static bool Simulate(int pass);
    /// True if a whole number from `min` to below `max` falls below `pass`.
    static bool Simulate(int min, int max, int pass);

    /// Picks one of several values; a heavier one comes more often.
    class WeightedRandom {
    public:
        void Add(int value, int weight);
        /// The list must not be empty.
        int GetRandomValue() const;

    private:
        struct WeightedValue {
            int Value;
            int Weight;
        };
        std::vector<WeightedValue> m_WeightedValues;
    };
};
