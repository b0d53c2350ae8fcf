#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace net {

/// Compresses messages. Not thread-safe.
class Compressor final {
public:
    Compressor();

    /// Compresses bytes. The result is valid until the next call, and empty if it wouldn't be shorter.
    std::span<const uint8_t> Pack(std::span<const uint8_t> bytes);
    /// Returns the original bytes. Empty if the data isn't compressed, or if the result would exceed `maxSize`.
    std::span<const uint8_t> Unpack(std::span<const uint8_t> packed, size_t maxSize);

private:
    struct Delete {
        void operator()(void* coder) const;
    };
    std::unique_ptr<void, Delete> _coder;
    std::vector<uint8_t> _result;
};

} // namespace net
