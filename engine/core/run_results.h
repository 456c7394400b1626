#pragma once

#include <map>
#include <string>

/// Names and values of results of this run, such as the winner of a simulated battle. `--report` writes them to its file.
namespace RunResults {
inline std::map<std::string, std::string>& All()
{
    static std::map<std::string, std::string> results;
    return results;
}
inline void Set(const std::string& name, std::string value) { All()[name] = std::move(value); }
}
