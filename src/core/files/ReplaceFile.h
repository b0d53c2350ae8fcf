#pragma once

#include <filesystem>
#include <string_view>

namespace core {

constexpr unsigned PrivateFile = 0600; // accessible to this user only
constexpr unsigned SharedFile = 0666;  // the default permissions of new files

/// Replaces a file atomically: readers see either the old text or the new one, even after a power cut. Creates the
/// folder if necessary. Devices and other special files are written to directly. Throws std::system_error.
void ReplaceFile(const std::filesystem::path& file, std::string_view text, unsigned rights = PrivateFile);

} // namespace core
