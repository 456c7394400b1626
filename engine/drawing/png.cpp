#include "engine/drawing/png.h"

#include "engine/core/error.h"

#include <png.h>

void WritePng(const std::string& path, int width, int height, std::span<const uint8_t> pixels)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGBA;
    constexpr int Reduces16BitPixels = 0;
    constexpr const void* NoColorTable = nullptr;
    const png_int_32 rowSize = -width * 4;    // a negative size means that `pixels` begins with the lowest row
    if (!png_image_write_to_file(&image, path.c_str(), Reduces16BitPixels, pixels.data(), rowSize, NoColorTable))
        throw Error("Can't write " + path + ": " + image.message);
}
