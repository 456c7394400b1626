#pragma once

#include "engine/sound/sound.h"

/// One of a sound's variants `NAME_1`, `NAME_2` ..., drawn anew each time; the sound itself where it has none.
Sound PickSound(std::string_view name);
