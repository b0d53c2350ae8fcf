#pragma once

#include <filesystem>
#include <string_view>

namespace core {

constexpr unsigned PrivateFile = 0600; // nobody else reads it
constexpr unsigned SharedFile = 0666;  // as the user's other files

/// Whoever reads the file, even after a power cut, finds the old text or the new one. Makes its folder when there is
/// none. What is no file, as a device, stays and is given the text. Throws a std::system_error.
void ReplaceFile(const std::filesystem::path& file, std::string_view text, unsigned rights = PrivateFile);

} // namespace core
