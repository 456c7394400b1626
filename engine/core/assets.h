#pragma once

#include <optional>
#include <string>
#include <string_view>

/// The files that the game loads: drawings, sounds, motions, levels, texts, tables.
namespace Assets {
/// Sets the folder of all assets. The default is the folder into which the build puts them.
void SetFolder(std::string folder);
/// Returns the path of an asset such as "motion/walk.motion".
std::string Path(std::string_view name);
/// Returns the content of an asset. If there is no such file, logs an error and returns nothing.
std::optional<std::string> ReadText(std::string_view name);
}
