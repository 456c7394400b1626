#pragma once

#include <map>
#include <string>

/// What a run has to tell beyond its numbers, such as who won. The report holds it.
namespace RunFacts {
inline std::map<std::string, std::string>& All()
{
    static std::map<std::string, std::string> facts;
    return facts;
}
inline void Set(const std::string& name, std::string value) { All()[name] = std::move(value); }
}
