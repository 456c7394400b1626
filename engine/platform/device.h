#pragma once

#include <string>

/// The machine that the game runs on, and what it does for the game.
namespace Device {
/// The same at every start, and of no use to anybody else: it was drawn by lot at the first.
std::string Id();
/// Tells this machine from others to the servers of its rooms, and to nobody else. No way leads from it to the id.
std::string PublicId();
std::string Kind();               // "Desktop"
std::string Model();              // as its maker calls it
std::string OperatingSystem();    // "Debian GNU/Linux 12 (bookworm)"
std::string GameVersion();        // "1.0.0"
/// The language that the player has set for his machine, as "en" or "zh-tw".
std::string Language();

/// Whether any way leads out of the machine. It says nothing about who is there.
bool HasNetwork();
/// For trials.
void SetHasNetwork(bool has);

/// Shows a web page in the player's browser. Anything but a web address is refused. Returns whether it was handed over.
bool OpenPage(const std::string& url);
}
