#pragma once

#include "game/frame/mode_table.h"
#include "game/kinds/modes.h"

using namespace Korvane;

/// Nothing is announced or paid, and nobody loses it by dying.
constexpr Korvane::ModeFacts UnpaidFacts(Korvane::GameMode mode)
{
    using enum Korvane::ModeTrait;
    return {.Mode = mode, .Traits = {Practice, PlayersReturn}};
}

/// A mode for tests, from `GameModeBase` or a family of it, that pays nothing.
template <class Base, Korvane::GameMode Mode = Korvane::GameMode::Bodycount>
class UnpaidMode : public Base {
public:
    UnpaidMode() : Base(Row) {}

private:
    static constexpr Korvane::ModeFacts Row = UnpaidFacts(Mode);
};
