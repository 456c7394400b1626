#include "tools/sound/render_queue.h"

#include "engine/core/thread_pool.h"
#include "engine/core/whole_file.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sstream>

namespace {
constexpr const char* HashFile = "rendered.txt";    // has one line for each rendered file: its name and the hash of its source

/// Returns the FNV-1a hash of a text as hexadecimal digits.
std::string HashOf(const std::string& source)
{
    constexpr uint64_t startValue = 14695981039346656037u, prime = 1099511628211u;    // given by FNV-1a
    uint64_t hash = startValue;
    for (const char letter : source)
        hash = (hash ^ static_cast<unsigned char>(letter)) * prime;
    std::ostringstream text;
    text << std::hex << hash;
    return text.str();
}

/// Returns the hash of the source code in tools/sound. The hash of the program would also change with the engine, and all music would be
/// rendered again after each change there.
std::string HashOfRenderer()
{
    std::set<std::filesystem::path> files;    // a set, because the order must always be the same
    for (const auto& entry : std::filesystem::directory_iterator(KORVANE_SOUND_KIT))
        files.insert(entry.path());
    std::string source;
    for (const auto& file : files)
        source += ReadWholeFile(file).value_or("");
    return HashOf(source);
}

/// Returns the hash that each file had at the last run. The keys are the names of the files.
std::map<std::string, std::string> ReadHashes(const std::string& path)
{
    std::map<std::string, std::string> hashes;
    std::ifstream file(path);
    for (std::string name, hash; file >> name >> hash;)
        hashes[name] = hash;
    return hashes;
}
}

RenderQueue::RenderQueue(std::string folder) : m_Folder(std::move(folder))
{
    std::filesystem::create_directories(m_Folder);
    m_RendererHash = HashOfRenderer();
}

void RenderQueue::Add(const std::string& file, const std::string& source, std::function<void(const std::string&)> render)
{
    m_Jobs.push_back({file, HashOf(m_RendererHash + source), std::move(render)});
}

/// Renders the files whose source has changed, and deletes all files of the folder that weren't added. Returns whether all went well.
bool RenderQueue::Run()
{
    std::set<std::string> wantedFiles = {HashFile};
    for (const auto& job : m_Jobs) {
        const bool isFirst = wantedFiles.insert(job.File).second;
        if (!isFirst) {
            std::cerr << "There are two recipes for " << job.File << "\n";
            return false;
        }
    }

    const auto changedJobs = FindChangedJobs();
    ThreadPool().ForEachPart(static_cast<int>(changedJobs.size()),
                             [&](int index, int /*worker*/) { Render(*changedJobs[static_cast<size_t>(index)]); });
    for (const auto& entry : std::filesystem::directory_iterator(m_Folder))
        if (!wantedFiles.contains(entry.path().filename()))
            std::filesystem::remove(entry.path());
    const bool areHashesWritten = WriteHashes();
    std::cout << changedJobs.size() << " of " << m_Jobs.size() << " sounds rendered\n";
    return areHashesWritten && std::ranges::none_of(m_Jobs, &Job::HasFailed);
}

/// Returns the jobs whose source has changed since the last run, or whose file is missing.
std::vector<RenderQueue::Job*> RenderQueue::FindChangedJobs()
{
    const auto lastHashes = ReadHashes(PathOf(HashFile));
    std::vector<Job*> changedJobs;
    for (auto& job : m_Jobs) {
        const auto lastHash = lastHashes.find(job.File);
        const bool isUnchanged = lastHash != lastHashes.end() && lastHash->second == job.SourceHash;
        if (!isUnchanged || !std::filesystem::exists(PathOf(job.File)))
            changedJobs.push_back(&job);
    }
    return changedJobs;
}

void RenderQueue::Render(Job& job) const
{
    try {
        job.Render(PathOf(job.File));
    } catch (const std::exception& error) {
        job.HasFailed = true;
        std::cerr << job.File + ": " + error.what() + "\n";    // one text, because several threads may write at the same time
    }
}

/// Stores the hashes for the next run. A file that couldn't be rendered gets none, so that the next run tries again.
bool RenderQueue::WriteHashes() const
{
    std::ofstream hashes(PathOf(HashFile));
    for (const auto& job : m_Jobs) {
        if (!job.HasFailed)
            hashes << job.File << " " << job.SourceHash << "\n";
    }
    return hashes.good();
}
