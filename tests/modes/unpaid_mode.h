#pragma once

#include "game/frame/mode_table.h"
#include "game/kinds/modes.h"

using namespace Korvane;

/// Returns the facts of a mode that announces and pays nothing. Players respawn, so their deaths don't end the match.
constexpr Korvane::ModeFacts UnpaidFacts(Korvane::GameMode mode)
{
    using enum Korvane::ModeTrait;
    return {.Mode = mode, .Traits = {Practice, ContinuesWithoutPlayers}};
}

/// A mode for tests that pays nothing. `Base` is `GameModeBase` or a class derived from it.
template <class Base, Korvane::GameMode Mode = Korvane::GameMode::Bodycount>
class UnpaidMode : public Base {
public:
    UnpaidMode() : Base(Row) {}

private:
    static constexpr Korvane::ModeFacts Row = UnpaidFacts(Mode);
};
