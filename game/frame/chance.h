#pragma once

#include "engine/core/random.h"

namespace Korvane {
/// Returns a random row. The chance of each row is its weight divided by the sum of all weights.
template <class List, class Row>
const Row& PickByWeight(const List& rows, int Row::* weight)
{
    int sum = 0;
    for (const Row& row : rows)
        sum += row.*weight;
    // The rows lie end to end, each as long as its weight. Finds the row at a random position.
    int position = Random::Int(0, sum);
    auto row = std::begin(rows);
    while (position >= (*row).*weight) {
        position -= (*row).*weight;
        ++row;
    }
    return *row;
}
}
