#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// An image of red, green and blue bytes, with the top row first.
struct Bitmap {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;
    std::vector<uint8_t> coverage; // alpha, a byte per pixel; empty if the image is opaque

    /// Throws if the file can't be read or the image is too large. Transparent areas are blended with black.
    static Bitmap LoadPng(const std::filesystem::path& file);
    /// Reads an image from the contents of a PNG file.
    static Bitmap FromPng(std::string_view bytes);
    /// Throws if the file can't be written.
    void SavePng(const std::filesystem::path& file) const;
    std::string ToPng() const;
};

/// Arranges images of the same size in rows, with small gaps.
Bitmap Sheet(std::span<const Bitmap> pictures, int columns);

} // namespace platform
