#pragma once

#include "engine/drawing/mesh.h"

#include <map>
#include <string>

/// The file with all drawings, in a format that is quick to read. The tools write it, and the game reads it once.
namespace PicturePack {
using Pictures = std::map<std::string, Picture, std::less<>>;    // by name

/// Raises an error if the file can't be written.
void Write(const std::string& path, const Pictures& pictures);
/// Raises an error if the file is missing, incomplete or of another format.
Pictures Read(const std::string& path);
}
