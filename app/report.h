#pragma once

#include <string>
#include <vector>

namespace Korvane {
/// What a run was like, as JSON: frames, wall time, frame times, peak memory, live objects, errors logged.
class Report {
public:
    void AddFrame(double seconds) { m_FrameTimes.push_back(static_cast<float>(seconds)); }
    /// Raises an error if the file can't be written.
    void Write(const std::string& file, double wallSeconds);

private:
    std::vector<float> m_FrameTimes;    // seconds of computing
};
}
