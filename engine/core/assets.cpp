#include "engine/core/assets.h"

#include "engine/core/log.h"

#include <fstream>
#include <iterator>

namespace {
std::string& Folder()
{
    static std::string folder = KORVANE_ASSETS;
    return folder;
}
}

void Assets::SetFolder(std::string folder) { Folder() = std::move(folder); }
std::string Assets::Path(std::string_view name) { return Folder() + "/" + std::string(name); }

std::optional<std::string> Assets::ReadText(std::string_view name)
{
    std::ifstream file(Path(name), std::ios::binary);
    if (!file) {
        Log::Error("Can't read " + Path(name));
        return std::nullopt;
    }
    return std::string(std::istreambuf_iterator<char>(file), {});
}
