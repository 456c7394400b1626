#pragma once

#include "game/player/player_kit.h"

namespace Korvane {
/// The kit of somebody in the room as the others know it: of a friend, what he has published. That is his perk, what he wears,
/// and the skills whose work the master does.
PlayerKit KitOf(int playerNumber);

/// The most that anybody in the room brings, where the master works something out for all of them.
float MostOfAll(float (*bring)(const PlayerKit& kit));
}
