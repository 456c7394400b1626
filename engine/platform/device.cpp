#include "engine/platform/device.h"

#include "engine/core/log.h"
#include "engine/storage/preferences.h"

#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cstdlib>
#include <random>
#include <thread>

extern char** environ;

std::string Device::Id()
{
    constexpr const char* Key = "device_id";
    if (!Preferences::Has(Key)) {
        constexpr std::string_view digits = "0123456789abcdef";
        std::random_device lot;    // not the game's own chance: trials seed that
        std::string id;
        for (int i = 0; i < 32; ++i)
            id += digits[lot() % digits.size()];
        Preferences::SetText(Key, id);
    }
    return Preferences::GetText(Key);
}

std::string Device::Language()
{
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value)
            continue;
        std::string language(value);
        language.resize(std::min(language.find_first_of(".@"), language.size()));
        std::ranges::transform(language, language.begin(), [](char c) { return c == '_' ? '-' : static_cast<char>(std::tolower(c)); });
        if (language == "c" || language == "posix")
            break;
        return language.starts_with("zh") ? language : language.substr(0, 2);
    }
    return "en";
}

bool Device::OpenPage(const std::string& url)
{
    if (!url.starts_with("https://") && !url.starts_with("http://")) {
        Log::Warning("Not a web page: " + url);
        return false;
    }
    std::string program = "xdg-open", address = url;
    char* arguments[] = {program.data(), address.data(), nullptr};    // no shell reads the address
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        Log::Warning("No browser opens " + url);
        return false;
    }
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}
