#pragma once

#include "engine/core/math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A part of a text that has the same look.
struct TextRun {
    std::string Text;
    std::optional<Color> Tint;    // empty: the color of the whole text
    std::optional<float> Size;    // empty: the size of the whole text
    bool IsItalic = false;
};

/// Splits a text at its tags `<color=#RRGGBB>`, `<size=24>` and `<i>`, in upper or lower case. Unknown tags, and tags that
/// aren't closed, stay in the text.
std::vector<TextRun> ReadRichText(std::string_view text);
