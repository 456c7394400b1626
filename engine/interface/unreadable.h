#pragma once

#include <map>
#include <string>

/// Finds texts on the screen that can't be read completely: they don't fit into their control, stick out of the box behind them, or are
/// partly covered by another text or box. The keys of the result are the paths of the controls, the values are the reasons with the texts.
std::map<std::string, std::string> FindUnreadableTexts();
