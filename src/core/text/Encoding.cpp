/*
 * Converts bytes to hexadecimal text, and to Base64 and back. Both Base64 directions share one
 * digit string, from which the decoding table is built at compile time, so they can't disagree.
 * Decoding returns no value for malformed text, whereas empty text gives an empty vector.
 */
#include "core/text/Encoding.h"

#include <algorithm>
#include <array>

namespace core {

std::string ToHexString(std::span<const uint8_t> data, bool uppercase) {
    const char* digits = uppercase ? "0123456789ABCDEF" : "0123456789abcdef";
    std::string text;
    text.reserve(data.size() * 2);
    for (const uint8_t byte : data) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

static constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::span<const uint8_t> data) {
    // Rounds up to whole groups of four, e.g. 8 characters for 4 bytes. Digits then overwrite the
    // '=' signs, and those left over are the padding.
    std::string text((data.size() + 2) / 3 * 4, '=');
    char* next = text.data();
    for (size_t i = 0; i < data.size(); i += 3) {
        const size_t count = std::min<size_t>(data.size() - i, 3);
        uint32_t bits = data[i] << 16;
        bits |= count > 1 ? data[i + 1] << 8 : 0;
        bits |= count > 2 ? data[i + 2] : 0;
        // A group of count bytes needs count + 1 digits: the single byte 77 becomes "TQ" and keeps
        // "==".
        for (size_t digit = 0; digit <= count; ++digit) {
            next[digit] = Base64Digits[bits >> (18 - 6 * digit) & 63];
        }
        next += 4;
    }
    return text;
}

static constexpr auto Base64Values = [] {
    std::array<int8_t, 256> values{};
    values.fill(-1);
    for (size_t i = 0; i < Base64Digits.size(); ++i) {
        values[static_cast<uint8_t>(Base64Digits[i])] = static_cast<int8_t>(i);
    }
    return values;
}();

std::optional<std::vector<uint8_t>> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) {
        return {};
    }
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    text.remove_suffix(padding);
    std::vector<uint8_t> data;
    data.reserve(text.size() / 4 * 3 + 2);
    uint32_t bits = 0;
    int count = 0;
    for (const char digit : text) {
        const int8_t value = Base64Values[static_cast<uint8_t>(digit)];
        if (value < 0) {
            return {};
        }
        // Old bits may shift out at the top, since only the newest count bits are still needed.
        // Over four digits, count goes 6, 4, 2, 0 and three bytes come out.
        bits = bits << 6 | static_cast<uint32_t>(value);
        count += 6;
        if (count >= 8) {
            count -= 8;
            data.push_back(static_cast<uint8_t>(bits >> count));
        }
    }
    return data;
}

} // namespace core
