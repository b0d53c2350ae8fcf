/*
 * Writes and reads numbers, flags and texts as a plain byte sequence without type marks, so a
 * reader must ask for the values in the order they were written. Writers append to Data; reads go
 * through Take, which checks the size and moves on through the remaining bytes.
 */
#include "physics/scene/BinaryStream.h"

#include "core/Errors.h"
#include "core/text/Format.h"

#include <bit>
#include <cstring>

namespace physics {

static_assert(std::endian::native == std::endian::little, "Values are copied without changing their byte order.");

namespace {

template <class T>
void Append(std::vector<uint8_t>& data, T value) {
    const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
    data.insert(data.end(), bytes, bytes + sizeof(T));
}

template <class T>
T Read(std::span<const uint8_t> bytes) {
    // Copied, because the bytes may not be aligned for T.
    T value;
    std::memcpy(&value, bytes.data(), sizeof(T));
    return value;
}

} // namespace

void BinaryWriter::Write(int32_t value) {
    Append(Data, value);
}

void BinaryWriter::Write(float value) {
    Append(Data, value);
}

void BinaryWriter::Write(bool value) {
    Data.push_back(value ? 1 : 0);
}

void BinaryWriter::Write(std::string_view text) {
    auto length = static_cast<uint32_t>(text.size());
    // Writes seven bits per byte, lowest first, with the top bit set if more follow: 300 becomes
    // 0xAC 0x02.
    for (; length >= 0x80; length >>= 7) {
        Data.push_back(static_cast<uint8_t>(length | 0x80));
    }
    Data.push_back(static_cast<uint8_t>(length));
    Data.insert(Data.end(), text.begin(), text.end());
}

int32_t BinaryReader::ReadInt32() {
    return Read<int32_t>(Take(sizeof(int32_t)));
}

float BinaryReader::ReadSingle() {
    return Read<float>(Take(sizeof(float)));
}

bool BinaryReader::ReadBool() {
    return Take(1)[0] != 0;
}

std::string BinaryReader::ReadString() {
    uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
        const uint8_t byte = Take(1)[0];
        length |= static_cast<uint64_t>(byte & 0x7F) << shift;
        if ((byte & 0x80) == 0) {
            break;
        }
        // Checked after the fifth byte, which is the most a 32-bit length needs.
        if (shift == 28) {
            throw core::FormatError("The encoded length of a text is longer than five bytes.");
        }
    }
    const auto bytes = Take(length);
    return {bytes.begin(), bytes.end()};
}

size_t BinaryReader::ReadCount(size_t elementBytes) {
    const int32_t count = ReadInt32();
    if (count < 0) {
        throw core::FormatError(core::Format("Unexpected count {0}", count));
    }
    return Check(count, elementBytes);
}

size_t BinaryReader::ReadSectionCount(size_t elementBytes) {
    const int32_t count = ReadInt32();
    // Unlike in ReadCount, a negative count stands for an empty section.
    return count < 0 ? 0 : Check(count, elementBytes);
}

size_t BinaryReader::Check(int32_t count, size_t elementBytes) const {
    // Dividing avoids an overflow. With 100 bytes left and 12 per element, 8 elements pass and 9
    // fail; elementBytes must not be 0.
    if (static_cast<size_t>(count) > _rest.size() / elementBytes) {
        throw core::EndOfStreamError(
            core::Format("Unexpected end of stream: {0} elements can't fit into {1} bytes.", count, _rest.size()));
    }
    return static_cast<size_t>(count);
}

std::span<const uint8_t> BinaryReader::Take(size_t count) {
    // Checked first, so a failed Take leaves the position unchanged.
    if (count > _rest.size()) {
        throw core::EndOfStreamError(
            core::Format("Unexpected end of stream: {0} bytes needed, {1} left.", count, _rest.size()));
    }
    const auto taken = _rest.first(count);
    _rest = _rest.subspan(count);
    return taken;
}

} // namespace physics
