#pragma once

#include "engine/drawing/mesh.h"

#include <map>
#include <string>

/// All pictures in one file, quick to read: the tools write it, the game opens it once.
namespace PicturePack {
using Pictures = std::map<std::string, Picture, std::less<>>;

/// Raises an error if the file can't be written whole.
void Write(const std::string& path, const Pictures& pictures);
/// Raises an error if the file is missing or isn't a whole pack.
Pictures Read(const std::string& path);
}
