#pragma once

#include <cstdint>
#include <span>
#include <string>

/// Writes a picture of bytes r, g, b, a from the lower left corner. Raises an error if the file can't be written.
void WritePng(const std::string& path, int width, int height, std::span<const uint8_t> pixels);
