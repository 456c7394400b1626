#include "engine/storage/files.h"

#include "engine/core/error.h"
#include "engine/core/log.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <sstream>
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

std::optional<std::string> ReadWhole(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return std::nullopt;
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

void Require(bool worked, const fs::path& path)
{
    if (!worked)
        throw Error("Can't write " + path.string() + ": " + std::strerror(errno));
}

/// On the disk before it gets its name: after a crash there is the old file or the new one, never half of one.
void WriteWhole(const std::string& name, const std::string& content)
{
    const fs::path path = PathOf(name), fresh = PathOf(name, ".new"), previous = PathOf(name, ".previous");
    fs::create_directories(path.parent_path());
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    Require(file >= 0, fresh);
    size_t written = 0;
    while (written < content.size()) {
        const ssize_t part = write(file, content.data() + written, content.size() - written);
        if (part < 0 && errno == EINTR)
            continue;
        if (part < 0) {
            close(file);
            Require(false, fresh);
        }
        written += static_cast<size_t>(part);
    }
    const bool isSafe = fsync(file) == 0;
    close(file);
    Require(isSafe, fresh);
    if (std::error_code ignored; fs::exists(path, ignored)) {    // otherwise the previous one may be the only one
        fs::remove(previous, ignored);
        fs::create_hard_link(path, previous, ignored);
    }
    Require(rename(fresh.c_str(), path.c_str()) == 0, path);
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
        for (const auto& [isSaved, worked] : done)
            isSaved.Give(worked);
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
                WriteWhole(job->Name, job->Content());
                worked = true;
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

std::optional<std::string> Files::Read(std::string_view name)
{
    Flush();
    return ReadWhole(PathOf(name));
}

std::optional<std::string> Files::ReadPrevious(std::string_view name)
{
    Flush();
    return ReadWhole(PathOf(name, ".previous"));
}

void Files::SetAside(std::string_view name)
{
    Flush();
    std::error_code ignored;
    fs::rename(PathOf(name), PathOf(name, ".broken"), ignored);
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
