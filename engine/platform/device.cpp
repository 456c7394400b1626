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
std::optional<bool> g_HasNetworkInTest;    // set by tests only

std::string FirstLine(const char* file)
{
    std::ifstream stream(file);
    std::string line;
    std::getline(stream, line);
    return line;
}

/// Lets the system forget the programs that this one has started and that have ended. Otherwise they would stay as zombie processes.
void ReapEndedChildren()
{
    constexpr pid_t AnyChild = -1;
    while (waitpid(AnyChild, nullptr, WNOHANG) > 0) {
    }
}

/// Opens a web address in the program that the desktop uses for it. Returns whether `xdg-open` could be started.
bool OpenOnDesktop(std::string url)
{
    ReapEndedChildren();    // from earlier calls
    std::string program = "xdg-open";
    char* arguments[] = {program.data(), url.data(), nullptr};    // without a shell, which could read commands in the address
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        Log::Warning("Can't start " + program + " to open " + url);
        return false;
    }
    return true;
}
}

/// Returns the random id of this machine. The first call chooses and stores it.
std::string Device::Id()
{
    constexpr const char* Key = "device_id";
    if (!Preferences::Has(Key)) {
        std::random_device random;    // not `Random`: with the same seed, two machines would get the same id
        std::array<unsigned char, 16> id{};
        std::ranges::generate(id, [&] { return static_cast<unsigned char>(random()); });
        Preferences::SetText(Key, HexDigits(id));
    }
    return Preferences::GetText(Key);
}

std::string Device::IdForRoomServers() { return Digest(Id()); }

std::string Device::Kind() { return "Desktop"; }

std::string Device::Model()
{
    const std::string model = FirstLine("/sys/class/dmi/id/product_name");
    return model.empty() ? "PC" : model;
}

/// Returns the name and version of the Linux distribution, or "Linux" if they aren't known.
std::string Device::OperatingSystem()
{
    constexpr std::string_view Key = "PRETTY_NAME=\"";
    std::ifstream file("/etc/os-release");
    for (std::string line; std::getline(file, line);) {
        if (line.starts_with(Key)) {
            const auto closingQuote = line.find('"', Key.size());
            return line.substr(Key.size(), closingQuote - Key.size());
        }
    }
    return "Linux";
}

std::string Device::GameVersion() { return KORVANE_VERSION; }

/// Returns the language of the operating system, such as "de" or "zh-tw". Without a language, returns "en".
std::string Device::Language()
{
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value)
            continue;
        std::string language(value);                                    // for example "de_DE.UTF-8"
        language = language.substr(0, language.find_first_of(".@"));    // without the encoding: "de_DE"
        std::ranges::transform(language, language.begin(), [](char c) { return c == '_' ? '-' : static_cast<char>(std::tolower(c)); });
        if (language == "c" || language == "posix")    // the user has chosen no language
            break;
        const bool isChinese = language.starts_with("zh");    // keeps its region, because "zh-tw" and "zh-cn" are written differently
        return isChinese ? language : language.substr(0, 2);
    }
    return "en";
}

/// Whether the machine has an address in any network other than its own loopback.
bool Device::HasNetwork()
{
    if (g_HasNetworkInTest)
        return *g_HasNetworkInTest;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0)
        return false;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> list(first, freeifaddrs);
    for (const ifaddrs* entry = first; entry; entry = entry->ifa_next) {
        const bool hasAddress = entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
        const bool isRunning = entry->ifa_flags & IFF_RUNNING;
        const bool isOnlyLocal = entry->ifa_flags & IFF_LOOPBACK;
        if (hasAddress && isRunning && !isOnlyLocal)
            return true;
    }
    return false;
}

void Device::SetHasNetwork(bool has) { g_HasNetworkInTest = has; }

bool Device::OpenPage(const std::string& url)
{
    if (url.starts_with("https://") || url.starts_with("http://"))
        return OpenOnDesktop(url);
    Log::Warning("Not a web page: " + url);
    return false;
}
