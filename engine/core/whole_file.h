#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// None if there is none. Whatever else keeps a file from being read is an error: it may hold everything.
std::optional<std::string> ReadWhole(const std::string& path);

/// On the disk before it gets its name: after a crash there is the old file or the new one, never half of one. Only its
/// owner reads it. What `beforeIt` does happens once nothing but the name is missing.
void WriteWhole(const std::string& path, std::string_view content, const std::function<void()>& beforeIt = {});
