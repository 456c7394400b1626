#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// Returns the content of a file, or nothing if there is no such file. Raises an error if the file exists but can't be read.
std::optional<std::string> ReadWholeFile(const std::string& path);

/// Writes a file atomically: after a crash there is the old file or the new one. Only the current user may read the new file.
/// `beforeReplacing` is called when the new content is on the disk, just before it replaces the old file.
void WriteFileAtomically(const std::string& path, std::string_view content, const std::function<void()>& beforeReplacing = {});
