#pragma once

#include "engine/core/whole_file.h"
#include "engine/storage/files.h"

/// Waits until everything is saved and returns the content of one of the player's files, or nothing if it doesn't exist.
inline std::optional<std::string> SavedText(const std::string& name)
{
    Files::Flush();
    return ReadWholeFile(Files::Folder() + "/" + name);
}
