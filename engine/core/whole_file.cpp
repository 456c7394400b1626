#include "engine/core/whole_file.h"

#include "engine/core/error.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>

namespace {
void Require(bool worked, const char* what, const std::string& path)
{
    if (!worked)
        throw Error(std::string("Can't ") + what + " " + path + ": " + std::strerror(errno));
}
}

std::optional<std::string> ReadWhole(const std::string& path)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0 && errno == ENOENT)
        return std::nullopt;
    Require(file >= 0, "read", path);
    std::string content;
    char part[64 * 1024];
    ssize_t count = 0;
    while ((count = read(file, part, sizeof part)) > 0 || (count < 0 && errno == EINTR))
        content.append(part, static_cast<size_t>(std::max(count, ssize_t{0})));
    const int cause = errno;
    close(file);
    errno = cause;
    Require(count == 0, "read", path);
    return content;
}

void WriteWhole(const std::string& path, std::string_view content, const std::function<void()>& beforeIt)
{
    const std::string fresh = path + ".new";
    if (const auto folder = std::filesystem::path(path).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    Require(file >= 0, "write", fresh);
    while (!content.empty()) {
        const ssize_t part = write(file, content.data(), content.size());
        if (part < 0 && errno == EINTR)
            continue;
        if (part < 0) {
            close(file);
            Require(false, "write", fresh);
        }
        content.remove_prefix(static_cast<size_t>(part));
    }
    const bool isSafe = fsync(file) == 0;
    close(file);
    Require(isSafe, "write", fresh);
    if (beforeIt)
        beforeIt();
    Require(rename(fresh.c_str(), path.c_str()) == 0, "write", path);
}
