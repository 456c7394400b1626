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

std::string DefaultFolder()
{
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
        return std::string(data) + "/korvane";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/korvane";
}

std::string& TheFolder()
{
    static std::string folder = DefaultFolder();
    return folder;
}

/// Returns the path of a file in the player's folder. If there is a symbolic link of this name, returns the path of its target: writing
/// replaces the file at the path, and the link must stay.
std::string PathOf(const std::string& name)
{
    const fs::path path = TheFolder() + "/" + name;
    std::error_code error;
    const auto target = fs::read_symlink(path, error);
    const bool isLink = !error;
    return isLink ? path.parent_path() / target : path;
}

std::atomic<bool> g_IsFolderUsedByOtherProgram = false;    // then this program must not write to the folder

enum class TroubleState : uint8_t { None, New, Reported };
std::array<std::atomic<TroubleState>, 3> g_Troubles;    // by `FileTrouble`

std::atomic<TroubleState>& StateOf(FileTrouble trouble) { return g_Troubles[static_cast<size_t>(trouble)]; }

/// Lets the game show a problem to the player: the next `TakeTrouble` returns it. Does nothing if this problem was reported before.
void ReportToPlayer(FileTrouble trouble)
{
    auto expected = TroubleState::None;
    StateOf(trouble).compare_exchange_strong(expected, TroubleState::New);
}

/// Lets `ReportToPlayer` report this problem once more.
void ForgetReport(FileTrouble trouble) { StateOf(trouble) = TroubleState::None; }

/// Maps the path of each file that couldn't be written to its content. Only tasks of `Background::RunInOrder` use this, so no lock is
/// needed.
std::map<std::string, std::string> g_Unsaved;

/// Renames a file that can't be used, so that it isn't overwritten.
void SetAside(const std::string& path)
{
    if (g_IsFolderUsedByOtherProgram)    // then this program changes nothing in the folder
        return;
    ReportToPlayer(FileTrouble::SetAside);
    std::error_code ignored;
    auto newPath = path + ".broken";
    for (int number = 2; fs::exists(fs::symlink_status(newPath, ignored)); ++number)
        newPath = path + ".broken" + std::to_string(number);
    fs::rename(path, newPath, ignored);
}

enum class UsedVersion : uint8_t { None, Previous, Current };

/// Passes the content of a file to `parse`. If the file is missing or can't be used, tries its previous version. Renames the
/// versions that can't be used. Returns which version was used, or `None`.
UsedVersion ReadOrSetAside(const std::string& path, const Files::Parser& parse)
{
    const std::pair<UsedVersion, std::string> versions[] = {{UsedVersion::Current, path}, {UsedVersion::Previous, path + ".previous"}};
    for (const auto& [version, file] : versions) {
        try {
            const auto text = ReadWholeFile(file);
            if (!text)
                continue;
            const bool isValid = parse(*text);
            if (isValid)
                return version;
            Log::Error("The file " + file + " is damaged");
        } catch (const Error& error) {
            Log::Error(error.what());
        }
        SetAside(file);
    }
    return UsedVersion::None;
}

/// Keeps the present content of a file as `NAME.previous`. Called before the file is replaced.
void KeepPrevious(const std::string& path)
{
    // A new hard link can't replace a file, but renaming can. So the link is created under another name first, and `previous` exists at any
    // time.
    const std::string previous = path + ".previous", newPrevious = previous + ".new";
    std::error_code failure, ignored;
    fs::remove(newPrevious, ignored);    // left over if an earlier run crashed before renaming it
    fs::create_hard_link(path, newPrevious, failure);
    if (!failure)
        fs::rename(newPrevious, previous, ignored);
}

/// Writes a file and returns whether it is on the disk. If writing fails, keeps the content in `g_Unsaved` for `RetryFailedWrites`.
bool Save(const std::string& path, const std::function<std::string()>& makeContent)
{
    if (g_IsFolderUsedByOtherProgram)    // then this program saves nothing, now or later
        return false;
    try {
        const std::string content = makeContent();
        g_Unsaved[path] = content;
        const auto beforeReplacing = [&] { KeepPrevious(path); };
        WriteFileAtomically(path, content, beforeReplacing);
        g_Unsaved.erase(path);
        return true;
    } catch (const std::exception& error) {
        Log::Error(std::string("Not saved: ") + error.what());
        ReportToPlayer(FileTrouble::NotSaved);
        return false;
    }
}
}

void Files::SetFolder(std::string folder) { TheFolder() = std::move(folder); }
const std::string& Files::Folder() { return TheFolder(); }

/// Locks the player's folder until the program ends. If another program has locked it, this program saves nothing from now on.
void Files::LockFolder()
{
    const auto path = PathOf("in-use");
    std::error_code ignored;
    fs::create_directories(TheFolder(), ignored);
    // Never closed: the system releases the lock when the program ends, even after a crash.
    static const int file = open(path.c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
    const bool isLockRefused = file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0;
    g_IsFolderUsedByOtherProgram = isLockRefused && errno == EWOULDBLOCK;    // other errors only mean that the disk has no locks
    if (!g_IsFolderUsedByOtherProgram)
        return;
    ReportToPlayer(FileTrouble::UsedByOtherProgram);
    Log::Warning("Another program uses " + Folder() + ": this program saves nothing");
}

bool Files::Read(const std::string& name, const Parser& parse)
{
    Flush();
    return ReadOrSetAside(PathOf(name), parse) == UsedVersion::Current;
}

/// Returns a problem that the game hasn't shown to the player yet, or nothing.
std::optional<FileTrouble> Files::TakeTrouble()
{
    for (size_t i = 0; i < g_Troubles.size(); ++i) {
        // Changes the state to `Reported`, but only if it is `New`.
        auto expected = TroubleState::New;
        const bool wasNew = g_Troubles[i].compare_exchange_strong(expected, TroubleState::Reported);
        if (wasNew)
            return static_cast<FileTrouble>(i);
    }
    return std::nullopt;
}

AsyncResult<bool> Files::Write(std::string name, std::function<std::string()> makeContent)
{
    return Background::RunInOrder([path = PathOf(name), makeContent = std::move(makeContent)] { return Save(path, makeContent); });
}

/// Changes a file in the background, after all earlier writes are finished: passes its present content to `parse`, then writes what
/// `makeContent` returns.
AsyncResult<bool> Files::Change(std::string name, Parser parse, std::function<std::string()> makeContent)
{
    auto parseAndMakeContent = [path = PathOf(name), parse = std::move(parse), makeContent = std::move(makeContent)] {
        const auto unsaved = g_Unsaved.find(path);
        if (unsaved != g_Unsaved.end())
            parse(unsaved->second);    // newer than the file itself, which couldn't be written
        else
            ReadOrSetAside(path, parse);    // renames a damaged file, so that it isn't overwritten
        return makeContent();
    };
    return Write(name, std::move(parseAndMakeContent));
}

void Files::RetryFailedWrites()
{
    Background::RunInOrder([] {
        const auto unsaved = g_Unsaved;    // a copy, because `Save` changes the original
        if (!unsaved.empty())
            ForgetReport(FileTrouble::NotSaved);    // so that the player is told again if `Save` fails again
        for (const auto& [path, content] : unsaved)
            Save(path, [&] { return content; });
        return true;    // nobody uses it, but `RunInOrder` needs a result
    });
}

void Files::Flush() { Background::FinishOrdered(); }
