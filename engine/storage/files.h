#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// Files in the player's own folder. A file is written whole or not at all, whenever the program or the machine stops,
/// and the one before it is kept.
namespace Files {
/// Before anything else; otherwise it is the usual place for a program's data.
void SetFolder(std::string folder);
const std::string& Folder();

std::optional<std::string> Read(std::string_view name);
/// As it was before the last save.
std::optional<std::string> ReadPrevious(std::string_view name);
/// A file that makes no sense is kept under another name, out of the way.
void SetAside(std::string_view name);

/// Returns at once. A thread of its own makes the content and writes it, everything in the order of the calls.
void Write(std::string name, std::function<std::string()> content);
inline void Write(std::string name, std::string content)
{
    Write(std::move(name), [content = std::move(content)] { return content; });
}
/// Waits until all is written; the program does so when it ends.
void Flush();
}
