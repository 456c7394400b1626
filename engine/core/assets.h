#pragma once

#include <optional>
#include <string>
#include <string_view>

/// The files that the game loads: drawings, sounds, motions, levels, texts, tables.
namespace Assets {
/// Where they lie, if not where they were built.
void SetFolder(std::string folder);
/// "motion/walk.motion" as a path to open.
std::string Path(std::string_view name);
/// The whole file. A missing one is logged and reads as none.
std::optional<std::string> ReadText(std::string_view name);
}
