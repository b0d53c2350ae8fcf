/*
 * Converts bitmaps from and to PNG through libpng's simplified interface, and arranges several on
 * one sheet. Both loaders only begin the read and leave the rest to a shared function, which
 * checks the result, the size and the pixels. Saving encodes the whole image in memory before the
 * file is replaced.
 */
#include "platform/drawing/Bitmap.h"

#include "core/Errors.h"
#include "core/files/ReplaceFile.h"

#include <algorithm>
#include <png.h>
#include <system_error>

namespace platform {

/// Reads the pixels of an image after libpng has read its header. Throws if `isBegun` is false, which means that the
/// header couldn't be read.
static Bitmap Read(png_image& image, bool isBegun, const std::string& name) {
    constexpr png_uint_32 MaxSide = 8192; // GPUs may not support larger textures
    const auto fail = [&](const char* why) {
        png_image_free(&image);
        throw core::Error("Can't read " + name + ": " + why);
    };
    if (!isBegun) {
        fail(image.message);
    }
    // Checked before the pixels are allocated, which limits them to 8192 * 8192 * 3 bytes, about
    // 200 MB.
    if (image.width > MaxSide || image.height > MaxSide) {
        fail("it is too large");
    }
    // Makes libpng convert any kind of PNG to three bytes per pixel. It must be set before the
    // size is computed, which depends on it. Transparent parts are blended with black, so
    // `coverage` stays empty.
    image.format = PNG_FORMAT_RGB;
    Bitmap picture{static_cast<int>(image.width), static_cast<int>(image.height)};
    picture.pixels.resize(PNG_IMAGE_SIZE(image));
    const png_color black{};
    if (!png_image_finish_read(&image, &black, picture.pixels.data(), 0, nullptr)) {
        fail(image.message);
    }
    return picture;
}

Bitmap Bitmap::LoadPng(const std::filesystem::path& file) {
    png_image image{.version = PNG_IMAGE_VERSION};
    return Read(image, png_image_begin_read_from_file(&image, file.c_str()) != 0, file.string());
}

Bitmap Bitmap::FromPng(std::string_view bytes) {
    png_image image{.version = PNG_IMAGE_VERSION};
    return Read(image, png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) != 0, "an image");
}

static png_image ImageOf(const Bitmap& picture) {
    return {.version = PNG_IMAGE_VERSION,
            .width = static_cast<png_uint_32>(picture.width),
            .height = static_cast<png_uint_32>(picture.height),
            .format = static_cast<png_uint_32>(picture.coverage.empty() ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA)};
}

// Returns the pixels in the layout that ImageOf declares: RGB, or RGBA with the coverage as alpha.
// Both functions must decide by the same condition, or libpng would misread the buffer.
static std::vector<uint8_t> BytesOf(const Bitmap& picture) {
    if (picture.coverage.empty()) {
        return picture.pixels;
    }
    std::vector<uint8_t> bytes;
    bytes.reserve(picture.coverage.size() * 4);
    for (size_t i = 0; i < picture.coverage.size(); ++i) {
        bytes.insert(bytes.end(), &picture.pixels[i * 3], &picture.pixels[i * 3] + 3);
        bytes.push_back(picture.coverage[i]);
    }
    return bytes;
}

void Bitmap::SavePng(const std::filesystem::path& file) const {
    try {
        core::ReplaceFile(file, ToPng(), core::SharedFile);
    } catch (const std::system_error& error) {
        throw core::Error("Can't write " + file.string() + ": " + error.code().message());
    }
}

std::string Bitmap::ToPng() const {
    png_image image = ImageOf(*this);
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    // Passes in the capacity, an upper limit for the encoded size, and receives the number of
    // bytes written.
    png_alloc_size_t size = bytes.size();
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, BytesOf(*this).data(), 0, nullptr)) {
        throw core::Error(std::string("Can't encode an image: ") + image.message);
    }
    bytes.resize(size);
    return bytes;
}

// The first picture sets the size of all cells, so no other may be larger. `columns` must be at
// least 1.
Bitmap Sheet(std::span<const Bitmap> pictures, int columns) {
    constexpr int Space = 6;
    if (pictures.empty()) {
        return {};
    }
    const int count = static_cast<int>(pictures.size());
    const int width = pictures[0].width + Space;
    const int height = pictures[0].height + Space;
    columns = std::min(columns, count);
    // Rounds the rows up and leaves out the space after the last cell. Five pictures of 100 x 50
    // in 2 columns need 3 rows, so the sheet is 206 x 162.
    Bitmap sheet{columns * width - Space, (count + columns - 1) / columns * height - Space, {}};
    sheet.pixels.resize(static_cast<size_t>(sheet.width) * sheet.height * 3, 255);
    for (int i = 0; i < count; ++i) {
        const Bitmap& picture = pictures[i];
        for (int row = 0; row < picture.height; ++row) {
            // Counted in pixels, not bytes. In that example, picture 3 starts at column 106 of row
            // 56.
            const size_t offset = static_cast<size_t>(i / columns * height + row) * sheet.width + i % columns * width;
            std::copy_n(&picture.pixels[static_cast<size_t>(row) * picture.width * 3],
                        static_cast<size_t>(picture.width) * 3, &sheet.pixels[offset * 3]);
        }
    }
    return sheet;
}

} // namespace platform
