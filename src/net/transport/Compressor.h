#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace net {

/// Says the same in fewer bytes. Not from several threads at once.
class Compressor final {
public:
    Compressor();

    /// Packs bytes. The result is valid until the next call, and empty when nothing is gained.
    std::span<const uint8_t> Pack(std::span<const uint8_t> bytes);
    /// Gives the packed bytes back. Empty for what was never packed, or is longer than that.
    std::span<const uint8_t> Unpack(std::span<const uint8_t> packed, size_t longest);

private:
    struct Delete {
        void operator()(void* coder) const;
    };
    std::unique_ptr<void, Delete> _coder;
    std::vector<uint8_t> _result;
};

} // namespace net
