#include "engine/core/log.h"

#include "engine/core/utf8.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

namespace {
struct Entry {
    std::string Message;
    std::string Where;
    LogKind Kind;
};

const std::thread::id g_MainThread = std::this_thread::get_id();
std::mutex g_Mutex;
std::vector<Entry> g_FromOtherThreads;    // `Log::Flush` sends these to the listeners
std::map<int, Log::Listener> g_Listeners;
int g_NextListener = 1;
bool g_IsCallingListeners = false;
std::atomic<int> g_ErrorCount = 0;

const char* Label(LogKind kind)
{
    switch (kind) {
    case LogKind::Error: return "error: ";
    case LogKind::Assert: return "assert: ";
    case LogKind::Warning: return "warning: ";
    case LogKind::Exception: return "exception: ";
    case LogKind::Line: break;
    }
    return "";
}

/// Returns a text that is safe to print. Texts of other players must neither look like lines of the log nor control the terminal.
std::string Printable(std::string_view text)
{
    constexpr char32_t Replacement = U'\ufffd';
    std::string printable;
    for (size_t at = 0; at < text.size();) {
        const char32_t character = NextCharacter(text, at);
        const bool isControl = character < 0x20 || (character >= 0x7f && character < 0xa0);
        if (character == '\n')
            printable += "\n    ";    // the indentation shows that this line belongs to the same entry
        else if (isControl && character != '\t')
            AppendCharacter(printable, Replacement);
        else
            AppendCharacter(printable, character);
    }
    return printable;
}

/// Returns whether this many bytes may be printed now, and counts them if so. Without a limit other players could fill the
/// disk: they can cause any number of lines, and some desktops store all of them in a file.
bool TryCountOutput(size_t byteCount)
{
    using Clock = std::chrono::steady_clock;
    constexpr double MaxBytesAtOnce = 1e6;       // the most that is printed at once, after a time without output
    constexpr double MaxBytesPerSecond = 1e4;    // on average over a long time
    static std::mutex mutex;
    static double recentBytes = 0;    // grows with each output, and falls by `MaxBytesPerSecond` each second
    static auto lastCall = Clock::now();

    const std::lock_guard lock(mutex);
    const auto now = Clock::now();
    const double passedSeconds = std::chrono::duration<double>(now - lastCall).count();
    lastCall = now;
    recentBytes = std::max(recentBytes - passedSeconds * MaxBytesPerSecond, 0.0);
    const auto bytes = static_cast<double>(byteCount);
    if (recentBytes + bytes > MaxBytesAtOnce)
        return false;
    recentBytes += bytes;
    return true;
}

/// Passes an entry to all listeners. Entries that a listener itself logs go to no listener. Otherwise, listeners could call each other
/// forever.
void CallListeners(const Entry& entry)
{
    if (g_IsCallingListeners)
        return;
    g_IsCallingListeners = true;
    const auto listeners = g_Listeners;    // a copy, because a listener may remove itself
    for (const auto& [number, listener] : listeners) {
        try {
            listener(entry.Message, entry.Where, entry.Kind);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "exception: a log listener failed: %s\n", error.what());
        }
    }
    g_IsCallingListeners = false;
}

/// Prints an entry and passes it to the listeners: immediately on the main thread, otherwise in the next `Log::Flush`. `where` names the
/// callback that has raised an exception, and is empty for all other entries.
void Write(LogKind kind, std::string_view message, std::string_view where = {})
{
    const bool isError = kind != LogKind::Line && kind != LogKind::Warning;
    if (isError)
        ++g_ErrorCount;
    // After too much output, entries aren't printed for a while. The listeners still get them.
    if (TryCountOutput(message.size() + where.size())) {
        const std::string place = where.empty() ? "" : "\n    in " + Printable(where);
        std::fprintf(stderr, "%s%s%s\n", Label(kind), Printable(message).c_str(), place.c_str());
    }
    Entry entry{std::string(message), std::string(where), kind};
    if (std::this_thread::get_id() == g_MainThread) {
        CallListeners(entry);
        return;
    }
    std::lock_guard lock(g_Mutex);
    g_FromOtherThreads.push_back(std::move(entry));
}
}

void Log::Line(std::string_view message) { Write(LogKind::Line, message); }
void Log::Warning(std::string_view message) { Write(LogKind::Warning, message); }
void Log::Error(std::string_view message) { Write(LogKind::Error, message); }
void Log::Exception(std::string_view message, std::string_view where) { Write(LogKind::Exception, message, where); }

int Log::Listen(Listener listener)
{
    const int number = g_NextListener++;
    g_Listeners[number] = std::move(listener);
    return number;
}

void Log::StopListening(int listener) { g_Listeners.erase(listener); }

/// Passes the entries of other threads to the listeners, which are only called on the main thread.
void Log::Flush()
{
    std::vector<Entry> entries;
    {
        std::lock_guard lock(g_Mutex);
        entries.swap(g_FromOtherThreads);
    }
    for (const auto& entry : entries)
        CallListeners(entry);
}

int Log::ErrorCount() { return g_ErrorCount; }
