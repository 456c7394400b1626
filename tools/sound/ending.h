#pragma once

#include "tools/sound/signal.h"

/// Returns a sound of `length` samples that can be repeated without an audible seam. What sounds on after `length` is mixed into the
/// start, so that it fades away during the next repetition.
Stereo MakeLoop(const Stereo& sound, size_t length);

/// Removes the inaudible end of a sound and fades it out, so that it doesn't end with a click.
void TrimEnd(Stereo& sound);
