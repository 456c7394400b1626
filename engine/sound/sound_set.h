#pragma once

#include "engine/sound/sound.h"

#include <vector>

/// A sound's variants `NAME_1`, `NAME_2` ...; the sound itself where it has none.
const std::vector<Sound>& SoundVariants(std::string_view name);
/// One of them, drawn anew each time, and never the same twice in a row: a burst is no stamp.
Sound PickSound(std::string_view name);
