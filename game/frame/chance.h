#pragma once

#include "engine/core/random.h"

namespace Korvane {
/// One of several rows; the greater its weight, the more often.
template <class List, class Row>
const Row& PickByWeight(const List& rows, int Row::* weight)
{
    int sum = 0;
    for (const Row& row : rows)
        sum += row.*weight;
    auto row = std::begin(rows);
    for (int drawn = Random::Int(0, sum); drawn >= (*row).*weight; ++row)
        drawn -= (*row).*weight;
    return *row;
}
}
