#pragma once

#include <stdexcept>
#include <string>

/// Raised by game and engine code. It ends only the callback, routine, listener or call that it leaves;
/// the engine catches it there, writes it to the log and goes on.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message) : std::runtime_error(message) {}
};
