#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace physics {

/// Appends little-endian values to `Data`.
class BinaryWriter {
public:
    void Write(int32_t value);
    void Write(float value);
    void Write(bool value);
    /// The byte count as a variable-length integer, then the bytes.
    void Write(std::string_view text);
    void Write(const char* text) { Write(std::string_view(text)); }

    std::vector<uint8_t> Data;
};

/// Reads little-endian values from bytes that may be cut or damaged; nothing is allocated that the bytes can't fill.
class BinaryReader {
public:
    explicit BinaryReader(std::span<const uint8_t> data) : _rest(data) {}

    int32_t ReadInt32();
    float ReadSingle();
    bool ReadBool();
    std::string ReadString();

    /// A count of elements that take at least so many bytes each. Fails when it is negative or the rest can't hold
    /// them.
    size_t ReadCount(size_t elementBytes);
    /// Reads a count like ReadCount, but a negative one means none.
    size_t ReadSectionCount(size_t elementBytes);

private:
    std::span<const uint8_t> Take(size_t count);
    size_t Check(int32_t count, size_t elementBytes) const;

    std::span<const uint8_t> _rest;
};

} // namespace physics
