#pragma once

#include <map>
#include <string>

namespace Korvane {
/// Texts that couldn't be read whole, of all that a run has shown. Translations are tried with it.
class CrowdedTexts {
public:
    /// At what is seen now.
    void Look();
    /// A line for each: its control, what is wrong and its words, with "|" where a new line begins. Raises an error if the file can't be
    /// written.
    void Write(const std::string& file) const;

private:
    std::map<std::string, std::string> m_Texts;    // by their controls
};
}
