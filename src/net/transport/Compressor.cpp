#include "net/transport/Compressor.h"

#include <enet/enet.h>

#include <new>

namespace net {

Compressor::Compressor() : _coder(enet_range_coder_create()) {
    if (!_coder) {
        throw std::bad_alloc();
    }
}

void Compressor::Delete::operator()(void* coder) const {
    enet_range_coder_destroy(coder);
}

std::span<const uint8_t> Compressor::Pack(std::span<const uint8_t> bytes) {
    _result.resize(bytes.size());
    const ENetBuffer source{const_cast<uint8_t*>(bytes.data()), bytes.size()}; // only read, despite the cast
    const size_t size =
        enet_range_coder_compress(_coder.get(), &source, 1, bytes.size(), _result.data(), _result.size());
    return {_result.data(), size < bytes.size() ? size : 0};
}

std::span<const uint8_t> Compressor::Unpack(std::span<const uint8_t> packed, size_t maxSize) {
    _result.resize(maxSize);
    return {_result.data(),
            enet_range_coder_decompress(_coder.get(), packed.data(), packed.size(), _result.data(), maxSize)};
}

} // namespace net
