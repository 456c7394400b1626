#include "engine/storage/files.h"

#include "engine/core/background.h"
#include "engine/core/error.h"
#include "engine/core/whole_file.h"

#include <fcntl.h>
#include <sys/file.h>

#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <map>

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

/// If the file is a link, returns the path of the file that it points to: writing replaces a file, and would replace the link.
std::string PathOf(const std::string& name)
{
    const fs::path path = TheFolder() + "/" + name;
    std::error_code isNoLink;
    const auto target = fs::read_symlink(path, isNoLink);
    return isNoLink ? path : path.parent_path() / target;
}

std::atomic<bool> g_IsInUse = false;    // by another program

enum class Telling : uint8_t { Nothing, News, Told };
std::array<std::atomic<Telling>, 3> g_Troubles;    // by `FileTrouble`

std::atomic<Telling>& TellingOf(FileTrouble trouble) { return g_Troubles[static_cast<size_t>(trouble)]; }

void Notice(FileTrouble trouble)
{
    auto nothing = Telling::Nothing;
    TellingOf(trouble).compare_exchange_strong(nothing, Telling::News);
}

/// What should stand in each file that couldn't be written, by its path. It belongs to what runs in order.
std::map<std::string, std::string> g_Unsaved;

void SetAside(const std::string& path)
{
    if (g_IsInUse)
        return;    // the other program decides about it
    Notice(FileTrouble::SetAside);
    std::error_code failure;
    auto aside = path + ".broken";
    for (int i = 2; fs::exists(fs::symlink_status(aside, failure)); ++i)
        aside = path + ".broken" + std::to_string(i);
    fs::rename(path, aside, failure);
}

bool ReadOrSetAside(const std::string& path, const Files::Take& take)
{
    for (const auto& version : {path, path + ".previous"}) {
        try {
            const auto text = ReadWhole(version);
            if (!text)
                continue;
            if (take(*text))
                return version == path;
            Log::Error("The file " + version + " is damaged");
        } catch (const Error& error) {
            Log::Error(error.what());
        }
        SetAside(version);
    }
    return false;
}

/// Under a new name first: if that fails, the older one stays.
void KeepPrevious(const std::string& path)
{
    const std::string link = path + ".previous.new";
    std::error_code failure, ignored;
    fs::remove(link, ignored);    // left by a program that was stopped here
    fs::create_hard_link(path, link, failure);
    if (!failure)
        fs::rename(link, path + ".previous", ignored);
}

bool Save(const std::string& path, const std::function<std::string()>& content)
{
    if (g_IsInUse)
        return false;
    try {
        auto& text = g_Unsaved[path] = content();
        WriteWhole(path, text, [&] { KeepPrevious(path); });
        g_Unsaved.erase(path);
        return true;
    } catch (const std::exception& error) {
        Log::Error(std::string("Not saved: ") + error.what());
        Notice(FileTrouble::NotSaved);
        return false;
    }
}
}

void Files::SetFolder(std::string folder) { TheFolder() = std::move(folder); }
const std::string& Files::Folder() { return TheFolder(); }

void Files::Claim()
{
    const auto path = PathOf("in-use");
    std::error_code ignored;
    fs::create_directories(TheFolder(), ignored);
    // The system lets it go when the program ends, however that happens.
    static const int file = open(path.c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
    g_IsInUse = file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!g_IsInUse)
        return;
    Notice(FileTrouble::InUse);
    Log::Warning("Another program uses " + Folder() + ": this one saves nothing");
}

bool Files::Read(const std::string& name, const Take& take)
{
    Flush();
    return ReadOrSetAside(PathOf(name), take);
}

std::optional<FileTrouble> Files::TakeTrouble()
{
    for (size_t i = 0; i < g_Troubles.size(); ++i) {
        auto news = Telling::News;
        if (g_Troubles[i].compare_exchange_strong(news, Telling::Told))
            return static_cast<FileTrouble>(i);
    }
    return std::nullopt;
}

Answer<bool> Files::Write(std::string name, std::function<std::string()> content)
{
    return Background::RunInOrder([path = PathOf(name), content = std::move(content)] { return Save(path, content); });
}

Answer<bool> Files::Change(std::string name, Take take, std::function<std::string()> content)
{
    return Write(name, [path = PathOf(name), take = std::move(take), content = std::move(content)] {
        if (const auto unsaved = g_Unsaved.find(path); unsaved != g_Unsaved.end())
            take(unsaved->second);
        else
            ReadOrSetAside(path, take);
        return content();
    });
}

void Files::SaveAgain()
{
    Background::RunInOrder([] {
        if (!g_Unsaved.empty())
            TellingOf(FileTrouble::NotSaved) = Telling::Nothing;
        for (const auto& [path, text] : std::map(g_Unsaved))
            Save(path, [&] { return text; });
        return true;
    });
}

void Files::Flush() { Background::FinishOrdered(); }
