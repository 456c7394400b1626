#pragma once

#include "engine/core/async_result.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

/// A problem with the player's files that the game shows to the player.
enum class FileTrouble : uint8_t {
    UsedByOtherProgram,    // another running program uses the folder, so this program saves nothing
    NotSaved,              // a file couldn't be written: the disk may be full, or the folder write-protected
    SetAside,              // a file couldn't be read or had invalid content, and was renamed
};

/// The files in the player's own folder. A crash while a file is written leaves the old file or the new one. The version before
/// the last save is kept as `NAME.previous`.
namespace Files {
/// Changes the player's folder. Call it before files are read or written. Without it, the usual folder for a program's data is used.
void SetFolder(std::string folder);
const std::string& Folder();
/// Locks the folder until the program ends. If another running program has locked it, this program saves nothing from now on.
void LockFolder();

/// A function that receives the content of a file and returns whether the content is valid.
using Parser = std::function<bool(const std::string& text)>;
/// Passes the content of a file to `parse`. If the file is missing, unreadable or invalid, passes `NAME.previous`, the version before the
/// last save. Unreadable and invalid files are renamed, never overwritten. Returns whether the file itself was valid; if not, it
/// should be saved again. Waits first until all files are written.
bool Read(const std::string& name, const Parser& parse);

/// Writes a file on a background thread, after all files that were written before. `makeContent` is called on that thread. The
/// answer is whether the file is on the disk.
AsyncResult<bool> Write(std::string name, std::function<std::string()> makeContent);
inline AsyncResult<bool> Write(std::string name, std::string content)
{
    return Write(std::move(name), [content = std::move(content)] { return content; });
}
/// Changes a file on a background thread: passes its present content to `parse`, then writes what `makeContent` returns. The
/// answer is whether the file is on the disk.
AsyncResult<bool> Change(std::string name, Parser parse, std::function<std::string()> makeContent);

/// Tries to write all files again that couldn't be written, with their latest content. If that fails, `TakeTrouble` returns
/// `NotSaved` once more.
void RetryFailedWrites();

/// Waits until all files are written.
void Flush();
/// Returns a problem that the game hasn't shown to the player yet, or nothing.
std::optional<FileTrouble> TakeTrouble();
}
