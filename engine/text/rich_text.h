#pragma once

#include "engine/core/math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A stretch of text that looks alike.
struct TextRun {
    std::string Text;
    std::optional<Color> Tint;
    std::optional<float> Size;
    bool IsItalic = false;
};

/// Takes a text apart at its tags `<color=#RRGGBB>`, `<size=24>` and `<i>`, in any case. A tag that isn't known, or that
/// nobody closes, is plain text.
std::vector<TextRun> ReadRichText(std::string_view text);
