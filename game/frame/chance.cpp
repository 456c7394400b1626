#include "game/frame/chance.h"

#include "engine/core/error.h"
#include "engine/core/random.h"

bool Chance::Simulate(int pass) { return Random::Int(0, 100) < pass; }
bool Chance::Simulate(int min, int max, int pass) { return Random::Int(min, max) < pass; }

void Chance::WeightedRandom::Add(int value, int weight) { m_WeightedValues.push_back({value, weight}); }

int Chance::WeightedRandom::GetRandomValue() const
{
    if (m_WeightedValues.empty())
        throw Error("There is nothing to pick from");
    float sum = 0;
    for (const auto& entry : m_WeightedValues)
        sum += static_cast<float>(entry.Weight);
    const float drawn = Random::Float(1, sum + 1);
    float total = 0;
    for (const auto& entry : m_WeightedValues) {
        total += static_cast<float>(entry.Weight);
        if (total > drawn)
            return entry.Value;
    }
    return m_WeightedValues.front().Value;
}
