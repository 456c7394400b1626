#pragma once

#include "engine/core/log.h"

/// Returns what is logged while the action runs, one line for each message.
template <class Action>
std::string Logged(Action action)
{
    std::string log;
    const int listener = Log::Listen([&](const std::string& message, const std::string&, LogKind) { log += message + "\n"; });
    action();
    Log::Flush();
    Log::StopListening(listener);
    return log;
}
