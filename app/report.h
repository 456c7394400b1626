#pragma once

#include <string>
#include <vector>

namespace Korvane {
/// Measurements of a run, such as its frame times, its memory and the number of logged errors. `--report` writes them as JSON.
class Report {
public:
    void AddFrame(double seconds) { m_FrameTimes.push_back(static_cast<float>(seconds)); }
    /// Raises an error if the file can't be written.
    void Write(const std::string& file, double wallSeconds);

private:
    std::vector<float> m_FrameTimes;    // seconds that the computation of each frame took
};
}
