#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

enum class LogKind : uint8_t { Error = 0, Assert = 1, Warning = 2, Line = 3, Exception = 4 };

/// The run's log: lines go to the standard error stream and to whoever listens. Main thread, except the
/// writers' threads, whose lines are kept until the next frame.
namespace Log {
using Listener = std::function<void(const std::string& message, const std::string& trace, LogKind kind)>;

void Line(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);
/// An error that left a callback. `where` names the callback ("SignalLamp::OnFrame").
void Exception(std::string_view message, std::string_view where);

/// A listener may log; what it logs doesn't come back to it. Returns a number for `StopListening`.
int Listen(Listener listener);
void StopListening(int listener);

/// Hands the lines of other threads to the listeners; the frame loop calls it.
void Flush();
/// Errors and exceptions since the start.
int ErrorCount();
}
