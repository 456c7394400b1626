#include "engine/core/whole_file.h"

#include "engine/core/error.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>

namespace {
/// Raises an error with the reason that `errno` holds.
[[noreturn]] void RaiseFileError(const char* action, const std::string& path)
{
    throw Error(std::string("Can't ") + action + " " + path + ": " + std::strerror(errno));
}

/// Closes a file without changing `errno`, which still holds the reason of an earlier failure.
void CloseAndKeepErrno(int file)
{
    const int reason = errno;
    close(file);
    errno = reason;
}

bool TryWriteAll(int file, std::string_view content)
{
    while (!content.empty()) {
        const ssize_t count = write(file, content.data(), content.size());
        const bool wasInterrupted = count < 0 && errno == EINTR;
        if (wasInterrupted)
            continue;
        if (count < 0)
            return false;
        content.remove_prefix(static_cast<size_t>(count));
    }
    return true;
}
}

/// Returns the content of a file, or nothing if there is no such file.
std::optional<std::string> ReadWholeFile(const std::string& path)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0 && errno == ENOENT)
        return std::nullopt;
    if (file < 0)
        RaiseFileError("read", path);
    std::string content;
    char buffer[64 * 1024];
    while (true) {
        const ssize_t count = read(file, buffer, sizeof buffer);
        if (count > 0) {
            content.append(buffer, static_cast<size_t>(count));
        } else if (count == 0) {
            close(file);
            return content;
        } else if (errno != EINTR) {    // `EINTR` only means that a signal came: then, the loop reads again
            CloseAndKeepErrno(file);
            RaiseFileError("read", path);
        }
    }
}

/// Writes a new file beside the old one, then replaces the old one. So a crash never leaves half a file. Calls `beforeReplacing` when the
/// new file is complete, for example to keep the old one under another name.
void WriteFileAtomically(const std::string& path, std::string_view content, const std::function<void()>& beforeReplacing)
{
    const std::string newFile = path + ".new";
    if (const auto folder = std::filesystem::path(path).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);
    constexpr mode_t OnlyForThisUser = 0600;
    const int file = open(newFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, OnlyForThisUser);
    if (file < 0)
        RaiseFileError("write", newFile);
    const bool isOnDisk = TryWriteAll(file, content) && fsync(file) == 0;
    CloseAndKeepErrno(file);
    if (!isOnDisk)
        RaiseFileError("write", newFile);
    if (beforeReplacing)
        beforeReplacing();
    if (rename(newFile.c_str(), path.c_str()) != 0)
        RaiseFileError("write", path);
}
