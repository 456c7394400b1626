#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

enum class LogKind : uint8_t { Error = 0, Assert = 1, Warning = 2, Line = 3, Exception = 4 };

/// The program's log. Any thread may write to it. Entries go to the standard error stream and to all listeners.
///
/// Listeners are added, removed and called on the main thread only. Entries of other threads reach them in the next frame.
namespace Log {
using Listener = std::function<void(const std::string& message, const std::string& where, LogKind kind)>;

void Line(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);
/// Logs an error that a callback didn't handle. `where` names the callback, for example "SignalLamp::OnFrame".
void Exception(std::string_view message, std::string_view where);

/// Adds a listener and returns its number for `StopListening`. Entries that a listener itself writes go to no listener.
int Listen(Listener listener);
void StopListening(int listener);

/// Passes the entries of other threads to the listeners. The frame loop calls it.
void Flush();
/// How many errors and exceptions have been logged since the start.
int ErrorCount();
}
