#pragma once

#include "engine/core/answer.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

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

/// Takes over what a file says; false if that makes no sense.
using Take = std::function<bool(const std::string& text)>;
/// Hands over the file, or if it is damaged, how it was before the last save. What can't be read or makes no sense is kept
/// under a free name, out of the way. False if it wasn't the file itself: then it should be saved again.
bool Read(const std::string& name, const Take& take);

/// Returns at once. The content is made and written beside the main thread, everything in the order of the calls. The
/// answer tells whether it is on the disk.
Answer<bool> Write(std::string name, std::function<std::string()> content);
inline Answer<bool> Write(std::string name, std::string content)
{
    return Write(std::move(name), [content = std::move(content)] { return content; });
}
/// As above, but what the file holds by then is handed over first, as by `Read`.
Answer<bool> Change(std::string name, Take take, std::function<std::string()> content);

/// What couldn't be written is tried again, as it should stand by now. If it still can't, that is news once more.
void SaveAgain();

/// Waits until all is written.
void Flush();
/// The next trouble that the player hasn't heard of.
std::optional<FileTrouble> TakeTrouble();
}
