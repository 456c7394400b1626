#pragma once

#include "engine/core/log.h"

#include <exception>
#include <string_view>
#include <type_traits>

/// Runs `call`. If it raises an error, logs the error and returns false; otherwise returns true. `where` tells the log what
/// has failed: a text, or a function that returns one and is only called after an error.
template <class Where, class Call>
bool RunOrLogError(const Where& where, Call&& call)
{
    const auto failedPart = [&] {
        if constexpr (std::is_invocable_v<Where>)
            return where();
        else
            return std::string_view(where);
    };
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        Log::Exception(error.what(), failedPart());
    } catch (...) {
        Log::Exception("unknown error", failedPart());
    }
    return false;
}
