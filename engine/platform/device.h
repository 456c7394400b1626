#pragma once

#include <string>

/// The machine that the game runs on, and what it does for the game.
namespace Device {
/// The same at every start, and of no use to anybody else: it was drawn by lot at the first.
std::string Id();
/// The language that the player has set for his machine, as "en" or "zh-tw".
std::string Language();
/// Shows a web page in the player's browser. Anything but a web address is refused. Returns whether it was handed over.
bool OpenPage(const std::string& url);
}
