#pragma once

#include "engine/drawing/text_block.h"

class Label;

/// How a text of this style is written where the width is short: smaller, down to `smallest`, if that keeps it on one line (0 lets
/// it wrap), and smaller still rather than break a word.
TextStyle FittedTo(float width, std::string_view text, TextStyle style, float smallest);

/// Whether a label lies whole in its area, every word included.
bool FitsItsArea(const Label& label);
