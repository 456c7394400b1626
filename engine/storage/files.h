#pragma once

#include "engine/scene/routine.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// What the player should know of his files.
enum class FileTrouble : uint8_t {
    SetAside,    // one can't be read, or makes no sense
    NotSaved,    // the disk is full, or isn't his
    InUse,       // another program has them; this one saves nothing
};

/// Files in the player's own folder. A file is written whole or not at all, whenever the program or the machine stops,
/// and the one before it is kept.
namespace Files {
/// Before anything else; otherwise it is the usual place for a program's data.
void SetFolder(std::string folder);
const std::string& Folder();
/// Keeps other programs from saving there, as long as this one runs. Where another was first, this one saves nothing.
void Claim();

/// None if there is no such file. One that is there and can't be read is set aside.
std::optional<std::string> Read(std::string_view name);
/// As it was before the last save.
std::optional<std::string> ReadPrevious(std::string_view name);
/// Hands the file to `take`; if there is none, or `take` finds no sense in it, the one before it, which then is the file
/// again. False if neither will do.
bool Restore(std::string_view name, const std::function<bool(const std::string&)>& take);
/// A file that makes no sense is kept under a free name, out of the way.
void SetAside(std::string_view name);
/// The next trouble that the player hasn't heard of. Each comes once a run.
std::optional<FileTrouble> TakeTrouble();

/// Returns at once. A thread of its own makes the content and writes it, everything in the order of the calls. The answer
/// tells whether it is on the disk.
Answer<bool> Write(std::string name, std::function<std::string()> content);
inline Answer<bool> Write(std::string name, std::string content)
{
    return Write(std::move(name), [content = std::move(content)] { return content; });
}
/// As above, with the content made from what the file holds by then.
Answer<bool> Change(std::string name, std::function<std::string(std::optional<std::string> before)> change);

/// For the frame loop: gives the answers.
void Deliver();
/// Waits until all is written; the program does so when it ends.
void Flush();
}
