#pragma once

#include "engine/core/random.h"

namespace Korvane {
/// Draws one of the rows at random. The chance of each row is its weight divided by the sum of all weights.
template <class List, class Row>
const Row& PickByWeight(const List& rows, int Row::* weight)
{
    int sum = 0;
    for (const Row& row : rows)
        sum += row.*weight;
    // Each row takes as many numbers as its weight, one row after the other. Finds the row that has the drawn number.
    int drawn = Random::Int(0, sum);
    auto row = std::begin(rows);
    while (drawn >= (*row).*weight) {
        drawn -= (*row).*weight;
        ++row;
    }
    return *row;
}
}
