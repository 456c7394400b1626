#pragma once

#include <map>
#include <string>

namespace Korvane {
/// Collects the texts that players can't read in full, because they don't fit or something covers them. `tools/language_sheets` checks the
/// translations with it.
class CrowdedTexts {
public:
    /// Adds the unreadable texts that are on the screen now.
    void Collect();
    /// Writes one line for each text: the path of its control, what is wrong, and the text with "|" for each line break. Raises an error if
    /// the file can't be written.
    void Write(const std::string& file) const;

private:
    std::map<std::string, std::string> m_Texts;    // what is wrong and the text, by the path of the control
};
}
