#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// Red, green and blue bytes, rows from the top.
struct Bitmap {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;
    std::vector<uint8_t> coverage; // a byte for each pixel: 0 is clear; empty where nothing is

    /// Throws when the file can't be read, or is no picture of a useful size. What one could see through, is black.
    static Bitmap LoadPng(const std::filesystem::path& file);
    /// Reads the picture from a PNG file's bytes.
    static Bitmap FromPng(std::string_view bytes);
    /// Throws when the file can't be written.
    void SavePng(const std::filesystem::path& file) const;
    std::string ToPng() const;
};

/// Pictures of one size in rows, with a little space between.
Bitmap Sheet(std::span<const Bitmap> pictures, int columns);

} // namespace platform
