#pragma once

#include "engine/sound/sound.h"

#include <vector>

/// Returns the variants `NAME_1`, `NAME_2` ... of a sound, or only the sound itself if it has none.
const std::vector<Sound>& SoundVariants(std::string_view name);
/// Returns one of the variants at random. If there are several, never returns the same one twice in a row.
Sound PickSound(std::string_view name);
