#include "engine/storage/files.h"

#include "engine/core/error.h"
#include "engine/core/log.h"
#include "engine/storage/file_trouble.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <filesystem>
#include <mutex>
#include <map>
#include <thread>

namespace {
namespace fs = std::filesystem;

std::string UsualFolder()
{
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
        return std::string(data) + "/korvane";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/korvane";
}

std::string& TheFolder()
{
    static std::string folder = UsualFolder();
    return folder;
}

fs::path PathOf(std::string_view name, std::string_view ending = "") { return fs::path(TheFolder()) / (std::string(name) + std::string(ending)); }

bool g_IsInUse = false;    // by another program
std::map<FileTrouble, bool> g_Troubles;    // whether the player knows

void Require(bool worked, const char* what, const fs::path& path)
{
    if (!worked)
        throw Error(std::string("Can't ") + what + " " + path.string() + ": " + std::strerror(errno));
}

/// Only a file that doesn't exist is none. Whatever else keeps it from being read is an error: it may hold everything.
std::optional<std::string> ReadWhole(const fs::path& path)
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

std::optional<std::string> ReadOrSetAside(const std::string& name)
{
    Files::Flush();
    try {
        return ReadWhole(PathOf(name));
    } catch (const Error& error) {
        Log::Error(error.what());
        Files::SetAside(name);
        return std::nullopt;
    }
}

/// Under a new name first: if that fails, the older one stays.
void KeepPrevious(const std::string& name)
{
    const fs::path link = PathOf(name, ".previous.new");
    std::error_code failure, ignored;
    fs::remove(link, ignored);    // left by a program that was stopped here
    fs::create_hard_link(PathOf(name), link, failure);
    if (!failure)
        fs::rename(link, PathOf(name, ".previous"), ignored);
}

/// On the disk before it gets its name: after a crash there is the old file or the new one, never half of one.
void WriteWhole(const std::string& name, const std::string& content)
{
    const fs::path path = PathOf(name), fresh = PathOf(name, ".new");
    fs::create_directories(path.parent_path());
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    Require(file >= 0, "write", fresh);
    size_t written = 0;
    while (written < content.size()) {
        const ssize_t part = write(file, content.data() + written, content.size() - written);
        if (part < 0 && errno == EINTR)
            continue;
        if (part < 0) {
            close(file);
            Require(false, "write", fresh);
        }
        written += static_cast<size_t>(part);
    }
    const bool isSafe = fsync(file) == 0;
    close(file);
    Require(isSafe, "write", fresh);
    KeepPrevious(name);
    Require(rename(fresh.c_str(), path.c_str()) == 0, "write", path);
}

/// Writes in the order of the requests, off the main thread. The thread ends when nothing is left to write.
class Writer {
public:
    ~Writer() { Flush(); }

    Answer<bool> Add(std::string name, std::function<std::string()> content)
    {
        const Answer<bool> isSaved;
        const std::lock_guard lock(m_Mutex);
        m_Jobs.push_back({std::move(name), std::move(content), isSaved});
        if (m_IsWriting)
            return isSaved;
        if (m_Thread.joinable())
            m_Thread.join();    // it has just ended
        m_IsWriting = true;
        m_Thread = std::thread([this] { Run(); });
        return isSaved;
    }

    // Only the main thread asks for these.

    void Deliver()
    {
        std::vector<Done> done;
        {
            const std::lock_guard lock(m_Mutex);
            done.swap(m_Done);
        }
        for (const auto& [isSaved, worked] : done) {
            if (!worked && !g_IsInUse)
                g_Troubles.emplace(FileTrouble::NotSaved, false);
            isSaved.Give(worked);
        }
    }

    void Flush()
    {
        if (m_Thread.joinable())
            m_Thread.join();
        Deliver();
    }

private:
    struct Job {
        std::string Name;
        std::function<std::string()> Content;
        Answer<bool> IsSaved;
    };
    using Done = std::pair<Answer<bool>, bool>;

    void Run()
    {
        while (const auto job = Next()) {
            bool worked = false;
            try {
                if (!g_IsInUse)
                    WriteWhole(job->Name, job->Content());
                worked = !g_IsInUse;
            } catch (const std::exception& error) {
                Log::Error(std::string("Not saved: ") + error.what());
            }
            const std::lock_guard lock(m_Mutex);
            m_Done.emplace_back(job->IsSaved, worked);
        }
    }

    std::optional<Job> Next()
    {
        const std::lock_guard lock(m_Mutex);
        if (m_Jobs.empty()) {
            m_IsWriting = false;
            return std::nullopt;
        }
        Job job = std::move(m_Jobs.front());
        m_Jobs.pop_front();
        return job;
    }

    std::mutex m_Mutex;
    std::deque<Job> m_Jobs;
    std::vector<Done> m_Done;
    bool m_IsWriting = false;
    std::thread m_Thread;
};

Writer& TheWriter()
{
    TheFolder();    // must outlive the writer, which works to the last
    static Writer writer;
    return writer;
}
}

void Files::SetFolder(std::string folder) { TheFolder() = std::move(folder); }
const std::string& Files::Folder() { return TheFolder(); }

void Files::Claim()
{
    const fs::path path = PathOf("in-use");
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    // The system lets it go when the program ends, however that happens.
    static const int file = open(path.c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
    g_IsInUse = file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!g_IsInUse)
        return;
    g_Troubles.emplace(FileTrouble::InUse, false);
    Log::Warning("Another program uses " + Folder() + ": this one saves nothing");
}

std::optional<std::string> Files::Read(std::string_view name) { return ReadOrSetAside(std::string(name)); }
std::optional<std::string> Files::ReadPrevious(std::string_view name) { return ReadOrSetAside(std::string(name) + ".previous"); }

void Files::SetAside(std::string_view name)
{
    Flush();
    if (g_IsInUse)
        return;    // the other program decides about it
    g_Troubles.emplace(FileTrouble::SetAside, false);
    std::error_code failure;
    fs::path aside = PathOf(name, ".broken");
    for (int i = 2; fs::exists(fs::symlink_status(aside, failure)); ++i)
        aside = PathOf(name, ".broken" + std::to_string(i));
    fs::rename(PathOf(name), aside, failure);
}

std::optional<FileTrouble> Files::TakeTrouble()
{
    for (auto& [trouble, isTold] : g_Troubles) {
        if (!std::exchange(isTold, true))
            return trouble;
    }
    return std::nullopt;
}

Answer<bool> Files::Write(std::string name, std::function<std::string()> content)
{
    return TheWriter().Add(std::move(name), std::move(content));
}

Answer<bool> Files::Change(std::string name, std::function<std::string(std::optional<std::string>)> change)
{
    const fs::path path = PathOf(name);
    return Write(std::move(name), [path, change = std::move(change)] { return change(ReadWhole(path)); });
}

void Files::Deliver() { TheWriter().Deliver(); }
void Files::Flush() { TheWriter().Flush(); }
