#pragma once

#include "engine/core/math.h"

#include <functional>
#include <string_view>
#include <vector>

// For the small text formats that people write by hand.

/// The words between blanks.
std::vector<std::string_view> Words(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, char by);
/// A number, or an error that shows the word.
float ReadNumber(std::string_view word);
/// "#RRGGBB" or "#RRGGBBAA", or an error that shows the word.
Color ReadColor(std::string_view word);

/// Calls `read` for each line that holds something, without what follows a "//" comment. What it raises is logged with
/// the file's name and the line's number, and reading goes on.
void ReadLines(std::string_view fileName, std::string_view text, const std::function<void(std::string_view line)>& read);
