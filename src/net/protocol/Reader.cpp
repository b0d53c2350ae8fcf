/*
 * Decodes strings, collection headers and block heads from bytes that may be wrong. A code byte
 * gives the type and sometimes a small length or count, and longer ones follow it as separate
 * numbers. String lengths and the counts of lists and maps are compared with the remaining bytes
 * before they are used, so a false one ends in an exception instead of a huge allocation or a read
 * past the end.
 */
#include "net/protocol/Reader.h"

#include "core/Errors.h"
#include "core/text/Format.h"

#include <algorithm>

namespace net {

constexpr uint32_t MaxEntries = 1000; // far more than there can be players or items of loot in a match

/// Returns the length of the first UTF-8 character in bytes, or 0 if it is invalid.
static size_t LetterBytes(const uint8_t* text, size_t left) {
    struct Form {
        uint8_t mask, lead; // a first byte has this form if `(byte & mask) == lead`
        uint32_t smallest;  // smallest valid code point: lower ones must use fewer bytes
    };
    constexpr Form Forms[] = {{0x80, 0, 0}, {0xE0, 0xC0, 0x80}, {0xF0, 0xE0, 0x800}, {0xF8, 0xF0, 0x10000}};
    // The index is the number of bytes that follow the first. For C3 A9, the second form matches
    // and leaves 3, then 3 << 6 | 0x29 gives 0xE9. That is at least 0x80, so the result is 2. C0
    // 80 gives 0, which is too small for two bytes and therefore invalid.
    for (size_t more = 0; more < std::size(Forms); ++more) {
        if ((*text & Forms[more].mask) != Forms[more].lead) {
            continue;
        }
        uint32_t letter = *text & ~Forms[more].mask;
        for (size_t i = 1; i <= more; ++i) {
            // The end must be tested first, because the text may stop in the middle of a
            // character.
            if (i == left || (text[i] & 0xC0) != 0x80) {
                return 0;
            }
            letter = letter << 6 | (text[i] & 0x3F);
        }
        const bool isHalf = letter >= 0xD800 && letter < 0xE000;
        return letter < Forms[more].smallest || letter > 0x10FFFF || isHalf ? 0 : more + 1;
    }
    return 0;
}

static std::string ToValidText(const uint8_t* bytes, size_t count) {
    const auto* end = bytes + count;
    if (std::all_of(bytes, end, [](uint8_t byte) { return byte < 0x80; })) [[likely]] {
        return {reinterpret_cast<const char*>(bytes), count};
    }
    std::string text;
    while (bytes != end) {
        const size_t letter = LetterBytes(bytes, static_cast<size_t>(end - bytes));
        // U+FFFD takes 3 bytes in UTF-8. After an invalid byte, reading resumes at the very next
        // one, so that a valid character there isn't lost: 41 FF 42 becomes A, U+FFFD, B.
        text.append(letter ? reinterpret_cast<const char*>(bytes) : "\uFFFD", letter ? letter : 3);
        bytes += std::max<size_t>(letter, 1);
    }
    return text;
}

std::string Reader::ReadString() {
    const int code = ReadCode();
    size_t length = 0;
    if (code >= SmallText && code < Null) {
        length = static_cast<size_t>(code - SmallText);
    } else if (code == Text8) {
        length = Read<uint8_t>();
    } else if (code == Text16) {
        length = Read<uint16_t>();
    } else if (code == Text32) {
        length = Read<uint32_t>();
    } else {
        FailAtCode(code);
    }
    const uint8_t* text = Take(length);
    return ToValidText(text, length);
}

Reader::CollectionHeader Reader::ReadCollectionHeader() {
    const int code = ReadCode();
    if (code >= SmallMap && code < SmallText) {
        // The low four bits are the count, so these short forms hold at most 15 entries.
        return {static_cast<uint32_t>(code & 0x0F), code < SmallArray};
    }
    switch (code) {
    case Array16:
        return {Read<uint16_t>(), false};
    case Array32:
        return {Read<uint32_t>(), false};
    case Map16:
        return {Read<uint16_t>(), true};
    case Map32:
        return {Read<uint32_t>(), true};
    default:
        FailAtCode(code);
    }
}

size_t Reader::ReadArrayHeader(core::TypeKey element) {
    const CollectionHeader header = ReadCollectionHeader();
    if (header.isMap) {
        throw core::FormatError(
            core::Format("Expected Array collection while reading entity '{0}[]'", ProtocolName(element)));
    }
    // An element takes at least one byte, so a higher count can't be right. The `Read` for lists
    // relies on this check, because it resizes the list to the result.
    if (header.count > Left()) {
        FailAtEnd();
    }
    return header.count;
}

size_t Reader::ReadMapHeader(core::TypeKey value) {
    const CollectionHeader header = ReadCollectionHeader();
    if (!header.isMap) {
        throw core::FormatError(
            core::Format("Expected Map collection while reading entity 'Map<{0}>'", ProtocolName(value)));
    }
    if (header.count > Left() / 2) { // each entry has a key and a value
        FailAtEnd();
    }
    if (header.count > MaxEntries) {
        throw core::FormatError(
            core::Format("Too many entries while reading entity 'Map<{0}>': {1}", ProtocolName(value), header.count));
    }
    return header.count;
}

void Reader::CheckRecordHeader(int32_t fieldCount, core::TypeKey record) {
    const CollectionHeader header = ReadCollectionHeader();
    // ReadRecordHeader handles the usual short header itself. A header in the Array16 or Array32
    // form ends up here and is still accepted if its count matches.
    if (static_cast<int32_t>(header.count) != fieldCount) {
        throw core::FormatError(core::Format("Expected {0} items, got {1} while reading entity '{2}'", fieldCount,
                                             static_cast<int32_t>(header.count), ProtocolName(record)));
    }
    if (header.isMap) {
        throw core::InvalidOperationError("Map serialization type is not supported");
    }
}

uint8_t Reader::ReadExtendedTypeCode() {
    const int code = ReadCode();
    size_t length = 0;
    if (code >= Extended1Byte && code <= Extended16Bytes) {
        // These codes are consecutive, and each doubles the length: Extended1Byte + 3 gives 1 << 3
        // = 8.
        length = size_t{1} << (code - Extended1Byte);
    } else if (code == Extended8) {
        length = Read<uint8_t>();
    } else if (code == Extended16) {
        length = Read<uint16_t>();
    } else if (code == Extended32) {
        length = Read<uint32_t>();
    } else {
        FailAtCode(code);
    }
    const auto type = Read<uint8_t>();
    // The length doesn't include the type byte, so the comparison must come after reading it.
    if (length > Left()) {
        FailAtEnd();
    }
    return type;
}

/// Throws an error that names the code. For codes that include a value, names only their type.
void Reader::FailAtCode(int code) const {
    // The order of the tests matters, because each one assumes that the lower codes are already
    // handled. Small numbers are shown as 0x1, small negative ones as 0x2, and the end of the
    // bytes as 0xff.
    const int kind = code == EndOfBytes     ? 0xFF
                     : code <= MaxSmall     ? 1
                     : code < SmallArray    ? SmallMap
                     : code < SmallText     ? SmallArray
                     : code < Null          ? SmallText
                     : code == 0xC1         ? 0 // an unused code
                     : code < SmallNegative ? code
                                            : 2;
    const auto digit = [](int value) { return "0123456789abcdef"[value]; };
    std::string name = "0x";
    if (kind > 0xF) {
        name += digit(kind >> 4);
    }
    name += digit(kind & 0xF);
    // ReadCode has already moved on, so the position is one past the code, unless the bytes had
    // ended.
    throw core::FormatError(core::Format("Unexpected code {0} at {1}", name, _at - _begin));
}

void Reader::FailAtEnd() const {
    throw core::EndOfStreamError(core::Format("Unexpected end of stream at position {0}", _end - _begin));
}

std::string ProtocolName(core::TypeKey record) {
    const std::string name = core::TypeName(record);
    // If the name has no dot, rfind returns npos, and npos + 1 is 0, so the whole name is kept.
    return "Protocol." + name.substr(name.rfind('.') + 1);
}

} // namespace net
