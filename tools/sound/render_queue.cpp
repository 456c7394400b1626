#include "tools/sound/render_queue.h"

#include "engine/core/crew.h"
#include "engine/core/whole_file.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sstream>

namespace {
constexpr const char* StampFile = "rendered.txt";    // a line for each file: its name and its source's stamp

std::string StampOf(const std::string& source)
{
    uint64_t stamp = 14695981039346656037u;
    for (const char letter : source)
        stamp = (stamp ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    std::ostringstream text;
    text << std::hex << stamp;
    return text.str();
}

/// Not of the program, which holds a part of the engine, too: each remark there would render all music again.
std::string StampOfRenderer()
{
    std::set<std::filesystem::path> files;    // in their order
    for (const auto& entry : std::filesystem::directory_iterator(KORVANE_SOUND_KIT))
        files.insert(entry.path());
    std::string source;
    for (const auto& file : files)
        source += ReadWhole(file).value_or("");
    return StampOf(source);
}

std::map<std::string, std::string> ReadStamps(const std::string& path)
{
    std::map<std::string, std::string> stamps;
    std::ifstream file(path);
    for (std::string name, stamp; file >> name >> stamp;)
        stamps[name] = stamp;
    return stamps;
}
}

RenderQueue::RenderQueue(std::string folder) : m_Folder(std::move(folder))
{
    std::filesystem::create_directories(m_Folder);
    m_Renderer = StampOfRenderer();
}

void RenderQueue::Add(const std::string& file, const std::string& source, std::function<void(const std::string&)> make)
{
    m_Jobs.push_back({file, StampOf(m_Renderer + source), std::move(make)});
}

bool RenderQueue::Run()
{
    const auto stampPath = m_Folder + "/" + StampFile;
    const auto known = ReadStamps(stampPath);
    std::set<std::string> wanted = {StampFile};
    std::vector<Job*> changed;
    for (auto& job : m_Jobs) {
        if (!wanted.insert(job.File).second) {
            std::cerr << "There are two recipes for " << job.File << "\n";
            return false;
        }
        const auto stamp = known.find(job.File);
        if (stamp == known.end() || stamp->second != job.Stamp || !std::filesystem::exists(m_Folder + "/" + job.File))
            changed.push_back(&job);
    }

    Crew().Share(static_cast<int>(changed.size()), [&](int number, int) {
        Job& job = *changed[static_cast<size_t>(number)];
        try {
            job.Make(m_Folder + "/" + job.File);
        } catch (const std::exception& error) {
            job.Fails = true;
            std::cerr << job.File + ": " + error.what() + "\n";
        }
    });

    for (const auto& entry : std::filesystem::directory_iterator(m_Folder))
        if (!wanted.contains(entry.path().filename()))
            std::filesystem::remove(entry.path());
    bool isWell = true;
    std::ofstream stamps(stampPath);
    for (const auto& job : m_Jobs) {
        if (!job.Fails)
            stamps << job.File << " " << job.Stamp << "\n";
        isWell &= !job.Fails;
    }
    std::cout << changed.size() << " of " << m_Jobs.size() << " sounds rendered\n";
    return isWell && stamps.good();
}
