#pragma once

#include "engine/drawing/text_block.h"

/// The width of the longest piece of a text that a line can't break.
float WidestWord(std::string_view text, const TextStyle& style);
