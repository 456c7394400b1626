#pragma once

#include "engine/core/log.h"

#include <exception>
#include <string_view>

/// Calls game code from the engine: an error ends only this call. Returns whether it ran to its end.
template <class Call>
bool Guarded(std::string_view where, Call&& call)
{
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        Log::Exception(error.what(), where);
    } catch (...) {
        Log::Exception("unknown error", where);
    }
    return false;
}
