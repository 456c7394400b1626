#pragma once

#include <cstdint>
#include <optional>

/// What the player should know of his files.
enum class FileTrouble : uint8_t {
    InUse,       // another program has them; this one saves nothing
    NotSaved,    // the disk is full, or isn't his
    SetAside,    // one can't be read, or makes no sense
};

namespace Files {
/// Keeps other programs from saving in the player's folder, as long as this one runs. Where another was first, this one
/// saves nothing.
void Claim();
/// The next trouble that the player hasn't heard of. Each comes once a run.
std::optional<FileTrouble> TakeTrouble();
}
