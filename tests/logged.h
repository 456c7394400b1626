#pragma once

#include "engine/core/log.h"

/// All that is logged meanwhile, a line for each message.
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
