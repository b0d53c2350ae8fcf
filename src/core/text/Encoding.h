#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Writes two hexadecimal digits a byte.
std::string ToHexString(std::span<const uint8_t> data, bool uppercase = false);

std::string ToBase64(std::span<const uint8_t> data);
/// Nothing when the text is not Base64 with its padding.
std::optional<std::vector<uint8_t>> FromBase64(std::string_view text);

} // namespace core
