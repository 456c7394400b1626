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
    std::string Trace;
    LogKind Kind;
};

const std::thread::id g_MainThread = std::this_thread::get_id();
std::mutex g_Lock;
std::vector<Entry> g_FromOtherThreads;
std::map<int, Log::Listener> g_Listeners;
int g_NextListener = 1;
bool g_Telling = false;
std::atomic<int> g_Errors = 0;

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

/// Names and calls of other players stand in the log: they can neither begin a line of it nor command the terminal.
std::string Printable(std::string_view text)
{
    std::string printable;
    for (size_t at = 0; at < text.size();) {
        const char32_t character = NextCharacter(text, at);
        const bool commands = character < 0x20 || (character >= 0x7f && character < 0xa0);
        if (character == '\n')
            printable += "\n    ";
        else
            AppendCharacter(printable, commands && character != '\t' ? U'\ufffd' : character);
    }
    return printable;
}

/// Other players can cause lines without end, and some desktops keep them all in a file.
bool IsTooMuch(size_t bytes)
{
    using Clock = std::chrono::steady_clock;
    constexpr double MostAtOnce = 1e6, MostPerSecond = 1e4;    // bytes
    static std::mutex lock;
    static double printed = 0;
    static auto last = Clock::now();
    const std::lock_guard guard(lock);
    const auto now = Clock::now();
    const double passed = std::chrono::duration<double>(now - std::exchange(last, now)).count();
    printed = std::max(printed - passed * MostPerSecond, 0.0);
    if (printed + static_cast<double>(bytes) > MostAtOnce)
        return true;
    printed += static_cast<double>(bytes);
    return false;
}

void Tell(const Entry& entry)
{
    if (g_Telling)
        return;
    g_Telling = true;
    const auto listeners = g_Listeners;    // a listener may take itself off the list
    for (const auto& [number, listener] : listeners) {
        try {
            listener(entry.Message, entry.Trace, entry.Kind);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "exception: a log listener failed: %s\n", error.what());
        }
    }
    g_Telling = false;
}

void Write(LogKind kind, std::string_view message, std::string_view trace = {})
{
    if (kind != LogKind::Line && kind != LogKind::Warning)
        ++g_Errors;
    Entry entry{std::string(message), std::string(trace), kind};
    if (!IsTooMuch(message.size() + trace.size()))
        std::fprintf(stderr, "%s%s%s%s\n", Label(kind), Printable(message).c_str(), trace.empty() ? "" : "\n    in ",
                     Printable(trace).c_str());
    if (std::this_thread::get_id() == g_MainThread)
        return Tell(entry);
    std::lock_guard lock(g_Lock);
    g_FromOtherThreads.push_back(std::move(entry));
}
}

void Log::Line(std::string_view message) { Write(LogKind::Line, message); }
void Log::Warning(std::string_view message) { Write(LogKind::Warning, message); }
void Log::Error(std::string_view message) { Write(LogKind::Error, message); }
void Log::Exception(std::string_view message, std::string_view where) { Write(LogKind::Exception, message, where); }

int Log::Listen(Listener listener)
{
    g_Listeners[g_NextListener] = std::move(listener);
    return g_NextListener++;
}

void Log::StopListening(int listener) { g_Listeners.erase(listener); }

void Log::Flush()
{
    std::vector<Entry> entries;
    {
        std::lock_guard lock(g_Lock);
        entries.swap(g_FromOtherThreads);
    }
    for (const auto& entry : entries)
        Tell(entry);
}

int Log::ErrorCount() { return g_Errors; }
