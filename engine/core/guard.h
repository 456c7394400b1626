#pragma once

#include "engine/core/log.h"

#include <exception>
#include <string_view>
#include <type_traits>

/// Calls game code from the engine: an error ends only this call. Returns whether it ran to its end. `where` is a text, or a
/// function that makes it.
template <class Where, class Call>
bool Guarded(const Where& where, Call&& call)
{
    const auto name = [&] {
        if constexpr (std::is_invocable_v<Where>)
            return where();
        else
            return std::string_view(where);
    };
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        Log::Exception(error.what(), name());
    } catch (...) {
        Log::Exception("unknown error", name());
    }
    return false;
}
