#pragma once

#include "engine/core/math.h"

#include <functional>
#include <string_view>
#include <vector>

// For the small text formats that people write by hand.

/// Splits a line at its blanks and tabs. Several of them count as one.
std::vector<std::string_view> SplitWords(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, char separator);
/// Raises an error if `word` is no number.
float ReadNumber(std::string_view word);
/// Reads "#RRGGBB" or "#RRGGBBAA". Raises an error if `word` is neither.
Color ReadColor(std::string_view word);

/// Calls `read` for each line that isn't empty, without its `//` comment. If `read` raises an error, the error is logged with the
/// name of the file and the number of the line, and the next line is read.
void ReadLines(std::string_view fileName, std::string_view text, const std::function<void(std::string_view line)>& read);
