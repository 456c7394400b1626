#pragma once

#include <string>

/// The machine that the game runs on.
namespace Device {
/// A random id that was chosen at the first start and is stored with the preferences.
std::string Id();
/// A hash of `Id()`, from which `Id()` can't be found out. Room servers identify this machine by it. Nobody else may
/// get it: another machine that knows it could pretend to be this one.
std::string IdForRoomServers();
std::string Kind();               // "Desktop"
std::string Model();              // the product name that the manufacturer has given the machine, or "PC"
std::string OperatingSystem();    // "Debian GNU/Linux 12 (bookworm)"
std::string GameVersion();        // "1.0.0"
/// The language of the operating system, such as "en" or "zh-tw".
std::string Language();

/// Whether the machine is connected to any network. That doesn't mean that a server can be reached.
bool HasNetwork();
/// For tests: `HasNetwork` returns this value from now on.
void SetHasNetwork(bool has);

/// Opens a web page in the player's browser. Returns false if `url` is no web address, or if `xdg-open` can't be started.
bool OpenPage(const std::string& url);
}
