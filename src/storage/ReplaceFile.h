#pragma once

#include <filesystem>
#include <string_view>

namespace storage {

/// Whoever reads the file, even after a power cut, finds the old text or the new one. Makes its folder when there is
/// none. Throws a std::system_error.
void ReplaceFile(const std::filesystem::path& file, std::string_view text);

} // namespace storage
