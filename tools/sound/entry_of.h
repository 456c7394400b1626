#pragma once

#include "engine/core/error.h"

#include <string>
#include <string_view>

/// Returns the entry of a table that has this name. Throws an `Error` if there is none. `kind` says in its message what the table contains,
/// for example "section".
template <class Table>
auto& EntryOf(Table& table, std::string_view name, const char* kind)
{
    const auto entry = table.find(name);
    if (entry == table.end())
        throw Error("There is no " + std::string(kind) + " \"" + std::string(name) + "\"");
    return entry->second;
}
