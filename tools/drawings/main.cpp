// Cuts all drawings of a folder into triangles: drawings FOLDER PACK

#include "engine/drawing/picture_pack.h"
#include "tools/drawings/svg_reader.h"

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>

namespace fs = std::filesystem;

int main(int count, char** arguments)
{
    if (count != 3) {
        std::fputs("usage: drawings FOLDER PACK\n", stderr);
        return 2;
    }
    const fs::path folder = arguments[1];
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == ".svg")
            files.push_back(entry.path());
    }

    PicturePack::Pictures pictures;
    std::mutex lock;
    std::atomic<size_t> next = 0;
    std::atomic<int> problems = 0;
    const auto work = [&] {
        for (size_t i = next++; i < files.size(); i = next++) {
            std::ifstream file(files[i], std::ios::binary);
            const std::string text(std::istreambuf_iterator<char>(file), {});
            auto picture = ReadSvg(text, [&](int line, const std::string& problem) {
                ++problems;
                std::fprintf(stderr, "%s:%d: %s\n", files[i].c_str(), line, problem.c_str());
            });
            const auto name = fs::relative(files[i], folder).replace_extension().generic_string();
            std::lock_guard guard(lock);
            pictures[name] = std::move(picture);
        }
    };
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
        workers.emplace_back(work);
    workers.clear();    // waits for them

    try {
        PicturePack::Write(arguments[2], pictures);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    std::printf("%zu drawings, %zu KB\n", pictures.size(), static_cast<size_t>(fs::file_size(arguments[2]) / 1024));
    return problems > 0 ? 1 : 0;
}
