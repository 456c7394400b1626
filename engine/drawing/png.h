#pragma once

#include <cstdint>
#include <span>
#include <string>

/// Writes a picture into a PNG file. `pixels` are the bytes r, g, b, a of each pixel, row by row from the lower left corner.
/// Raises an error if the file can't be written.
void WritePng(const std::string& path, int width, int height, std::span<const uint8_t> pixels);
