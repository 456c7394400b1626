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
    const png_int_32 fromTheBottom = -width * 4;
    if (!png_image_write_to_file(&image, path.c_str(), 0, pixels.data(), fromTheBottom, nullptr))
        throw Error("Can't write " + path + ": " + image.message);
}
