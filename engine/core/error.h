#pragma once

#include <stdexcept>
#include <string>

/// Raised by game and engine code. An uncaught error ends only the callback, routine, listener or remote call in which it was
/// raised: the engine writes it to the log and goes on.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message) : std::runtime_error(message) {}
};
