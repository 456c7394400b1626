#include "engine/core/assets.h"

#include "engine/core/log.h"
#include "engine/core/whole_file.h"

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
    auto text = ReadWholeFile(Path(name));
    if (!text)
        Log::Error("Can't read " + Path(name));
    return text;
}
