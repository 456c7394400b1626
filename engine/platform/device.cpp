#include "engine/platform/device.h"

#include "engine/core/log.h"
#include "engine/storage/digest.h"
#include "engine/storage/preferences.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>

#include <cstdlib>
#include <fstream>
#include <random>

extern char** environ;

namespace {
std::optional<bool> g_HasNetwork;    // in a trial

std::string FirstLine(const char* file)
{
    std::ifstream stream(file);
    std::string line;
    std::getline(stream, line);
    return line;
}

/// Hands it to the program that the player has for such things.
bool Show(std::string what)
{
    while (waitpid(-1, nullptr, WNOHANG) > 0) {
        // Takes leave of those that have ended since the last time.
    }
    std::string program = "xdg-open";
    char* arguments[] = {program.data(), what.data(), nullptr};    // no shell reads them
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        Log::Warning("Nothing here opens " + what);
        return false;
    }
    return true;
}
}

std::string Device::Id()
{
    constexpr const char* Key = "device_id";
    if (!Preferences::Has(Key)) {
        std::random_device lot;    // not the game's own chance: trials seed that
        std::array<unsigned char, 16> id{};
        std::ranges::generate(id, [&] { return static_cast<unsigned char>(lot()); });
        Preferences::SetText(Key, HexDigits(id));
    }
    return Preferences::GetText(Key);
}

std::string Device::PublicId() { return Digest(Id()); }

std::string Device::Kind() { return "Desktop"; }

std::string Device::Model()
{
    const std::string model = FirstLine("/sys/class/dmi/id/product_name");
    return model.empty() ? "PC" : model;
}

std::string Device::OperatingSystem()
{
    constexpr std::string_view Key = "PRETTY_NAME=\"";
    std::ifstream facts("/etc/os-release");
    for (std::string line; std::getline(facts, line);) {
        if (line.starts_with(Key))
            return line.substr(Key.size(), line.find('"', Key.size()) - Key.size());
    }
    return "Linux";
}

std::string Device::GameVersion() { return KORVANE_VERSION; }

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

bool Device::HasNetwork()
{
    if (g_HasNetwork)
        return *g_HasNetwork;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0)
        return false;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        const bool hasAddress = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        if (hasAddress && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK))
            return true;
    }
    return false;
}

void Device::SetHasNetwork(bool has) { g_HasNetwork = has; }

bool Device::OpenPage(const std::string& url)
{
    if (url.starts_with("https://") || url.starts_with("http://"))
        return Show(url);
    Log::Warning("Not a web page: " + url);
    return false;
}
