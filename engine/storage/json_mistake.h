#pragma once

#include <string>
#include <string_view>

/// What is wrong with a text that `Json::Parse` can't read: the line, the column and what was expected there.
std::string JsonMistake(std::string_view text);
