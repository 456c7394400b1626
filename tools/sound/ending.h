#pragma once

#include "tools/sound/signal.h"

/// One round of a sound that repeats without a seam: what rings on after `length` is heard at its start, as it would
/// be in every round but the first.
Stereo CloseLoop(const Stereo& sound, size_t length);

/// Ends a sound where nobody hears it any more, without a click.
void CutEnding(Stereo& sound);
