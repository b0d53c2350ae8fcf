/*
 * Writes a picture to a PNG file with libpng's simplified API, and throws if that fails.
 */
#include "platform/drawing/Picture.h"

#include "core/Errors.h"

#include <png.h>

namespace platform {

void Picture::SavePng(const std::filesystem::path& file) const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGB;
    // A row stride of 0 means rows without padding, at three bytes per pixel.
    if (!png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), 0, nullptr)) {
        throw core::Error("Can't write " + file.string() + ": " + image.message);
    }
}

} // namespace platform
