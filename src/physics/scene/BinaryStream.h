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
    /// Writes the number of bytes as a variable-length integer, then the bytes.
    void Write(std::string_view text);
    void Write(const char* text) { Write(std::string_view(text)); }

    std::vector<uint8_t> Data;
};

/// Reads little-endian values from data that may be truncated or damaged. Never allocates more than the data can fill.
class BinaryReader {
public:
    explicit BinaryReader(std::span<const uint8_t> data) : _rest(data) {}

    int32_t ReadInt32();
    float ReadSingle();
    bool ReadBool();
    std::string ReadString();

    /// Reads the length of a list whose elements take at least `elementBytes` each. Throws if it is negative or if the
    /// remaining data can't contain that many.
    size_t ReadCount(size_t elementBytes);
    /// Like ReadCount, but a negative number counts as 0.
    size_t ReadSectionCount(size_t elementBytes);

private:
    std::span<const uint8_t> Take(size_t count);
    size_t Check(int32_t count, size_t elementBytes) const;

    std::span<const uint8_t> _rest;
};

} // namespace physics
