#include "app/report.h"

#include "engine/core/error.h"
#include "engine/core/log.h"
#include "engine/core/run_results.h"
#include "engine/scene/scenes.h"
#include "engine/storage/json.h"

#include <sys/resource.h>

#include <algorithm>
#include <fstream>

namespace Korvane {
/// Writes all measurements to the file, as JSON. `wallSeconds` is the real duration of the run; the game may have run faster.
void Report::Write(const std::string& file, double wallSeconds)
{
    std::sort(m_FrameTimes.begin(), m_FrameTimes.end());
    const auto millisecondsAt = [&](double percentile) -> float {
        if (m_FrameTimes.empty())
            return 0;
        const auto lastIndex = static_cast<double>(m_FrameTimes.size() - 1);
        return 1000 * m_FrameTimes[static_cast<size_t>(percentile * lastIndex)];
    };
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    const int64_t peakKilobytes = usage.ru_maxrss;
    Json::Members report = {
        {"scene", {Scenes::ActiveName()}},
        {"frames", {static_cast<int64_t>(m_FrameTimes.size())}},
        {"wallSeconds", {wallSeconds}},
        {"frameMilliseconds",
         {Json::Members{{"median", {millisecondsAt(0.5)}},
                        {"p95", {millisecondsAt(0.95)}},
                        {"p99", {millisecondsAt(0.99)}},
                        {"longest", {millisecondsAt(1)}}}}},
        {"peakMegabytes", {peakKilobytes / 1024}},
        {"liveObjects", {static_cast<int64_t>(World::Get().ObjectCount())}},
        {"errorsLogged", {int64_t{Log::ErrorCount()}}},
    };
    for (const auto& [name, value] : RunResults::All())    // other results of this run, such as the winner of a battle
        report.emplace_back(name, Json{value});
    std::ofstream out(file);
    out << Json{report}.Write() << '\n';
    if (!out.flush())
        throw Error("Can't write " + file);
}
}
