#pragma once

#include "engine/core/answer.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// What the player should know of his files.
enum class FileTrouble : uint8_t {
    InUse,       // another program has them; this one saves nothing
    NotSaved,    // the disk is full, or isn't his
    SetAside,    // one can't be read, or makes no sense
};

/// Files in the player's own folder. A file is written whole or not at all, whenever the program or the machine stops,
/// and the one before it is kept.
namespace Files {
/// Before anything else; otherwise it is the usual place for a program's data.
void SetFolder(std::string folder);
const std::string& Folder();
/// Keeps other programs from saving in the player's folder, as long as this one runs. Where another was first, this one
/// saves nothing.
void Claim();

std::optional<std::string> Read(std::string_view name);    // none if there is none; one that can't be read is set aside
/// As it was before the last save.
std::optional<std::string> ReadPrevious(std::string_view name);
/// A file that makes no sense is kept under a free name, out of the way.
void SetAside(std::string_view name);

/// Returns at once. The content is made and written beside the main thread, everything in the order of the calls. The
/// answer tells whether it is on the disk.
Answer<bool> Write(std::string name, std::function<std::string()> content);
inline Answer<bool> Write(std::string name, std::string content)
{
    return Write(std::move(name), [content = std::move(content)] { return content; });
}
/// As above, with the content made from what the file holds by then.
Answer<bool> Change(std::string name, std::function<std::string(std::optional<std::string> before)> change);

/// What couldn't be written is tried again, as it should stand by now. If it still can't, that is news once more.
void SaveAgain();

/// Waits until all is written.
void Flush();
/// The next trouble that the player hasn't heard of.
std::optional<FileTrouble> TakeTrouble();
}
