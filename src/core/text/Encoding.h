#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// Writes two hexadecimal digits per byte.
std::string ToHexString(std::span<const uint8_t> data, bool uppercase = false);

std::string ToBase64(std::span<const uint8_t> data);
/// Returns nullopt if the text isn't valid Base64 with padding.
std::optional<std::vector<uint8_t>> FromBase64(std::string_view text);

} // namespace core
