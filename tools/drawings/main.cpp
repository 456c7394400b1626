// Converts all SVG drawings of a folder into triangles and writes them to one file: drawings FOLDER PACK

#include "engine/core/error.h"
#include "engine/core/thread_pool.h"
#include "engine/core/whole_file.h"
#include "engine/drawing/picture_pack.h"
#include "tools/drawings/svg_reader.h"

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <mutex>

namespace fs = std::filesystem;

namespace {
std::atomic<int> g_ProblemCount = 0;

/// Reads a drawing and, recursively, all other drawings that it contains.
Picture ReadFile(const fs::path& path, int depth = 0)
{
    constexpr int maxDepth = 4;    // a drawing that contains itself would never end
    const auto text = ReadWholeFile(path);
    if (!text || depth > maxDepth)
        throw Error("can't show " + path.string());
    const auto report = [&](int line, const std::string& problem) {
        ++g_ProblemCount;
        std::fprintf(stderr, "%s:%d: %s\n", path.c_str(), line, problem.c_str());
    };
    const auto readOther = [&](const std::string& file) { return ReadFile(path.parent_path() / file, depth + 1); };
    return ReadSvg(*text, report, readOther);
}

std::vector<fs::path> FindDrawings(const fs::path& folder)
{
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == ".svg")
            files.push_back(entry.path());
    }
    return files;
}
}

int main(int count, char** arguments)
{
    if (count != 3) {
        std::fputs("usage: drawings FOLDER PACK\n", stderr);
        return 2;
    }
    const fs::path folder = arguments[1];
    const auto files = FindDrawings(folder);
    PicturePack::Pictures pictures;
    std::mutex lock;
    ThreadPool().ForEachPart(static_cast<int>(files.size()), [&](int index, int /*worker*/) {
        const auto& path = files[static_cast<size_t>(index)];
        try {
            auto picture = ReadFile(path);
            const auto name = fs::relative(path, folder).replace_extension().generic_string();
            const std::lock_guard guard(lock);
            pictures[name] = std::move(picture);
        } catch (const std::exception& error) {    // an error that isn't caught in a thread of the pool would end the program
            ++g_ProblemCount;
            std::fprintf(stderr, "%s\n", error.what());
        }
    });

    try {
        PicturePack::Write(arguments[2], pictures);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    std::printf("%zu drawings, %zu KB\n", pictures.size(), static_cast<size_t>(fs::file_size(arguments[2]) / 1024));
    return g_ProblemCount > 0 ? 1 : 0;
}
