#pragma once

#include "tools/sound/signal.h"

/// Returns a sound of `length` samples that can be repeated without an audible seam. Everything after `length` is mixed into the start,
/// where it would also be heard if the sound were repeated.
Stereo MakeLoop(const Stereo& sound, size_t length);

/// Removes the inaudible end of a sound and fades it out, so that it doesn't end with a click.
void TrimEnd(Stereo& sound);
