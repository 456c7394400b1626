#pragma once

#include "engine/scene/routine.h"

/// What everybody sees and hears around the waves of a defence. Routines for the mode to start, or to wait for.
namespace Korvane::WaveNotices {
/// Counts these seconds down. It ends a moment after "fight", when the first enemies come.
Routine CoStart(int wave, int seconds);
void ShowComplete(int wave);
Routine CoPrepareNext(int seconds);
}
