#pragma once

#include "engine/core/whole_file.h"
#include "engine/storage/files.h"

/// What one of the player's files holds by now.
inline std::optional<std::string> SavedText(const std::string& name)
{
    Files::Flush();
    return ReadWhole(Files::Folder() + "/" + name);
}
