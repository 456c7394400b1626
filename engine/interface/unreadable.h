#pragma once

#include <map>
#include <string>

/// The texts on the screen that can't be read whole, by the paths of their controls: they are larger than those, run out of the
/// box on which they stand, or another text or box covers a part of them.
std::map<std::string, std::string> UnreadableTexts();
