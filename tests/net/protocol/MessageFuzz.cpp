#include "core/Errors.h"
#include "net/protocol/ProtoSerializer.h"

#include <algorithm>
#include <cstdlib>

/// Any input must either fail with one of our errors, be ignored as an unknown message, or be a message that can be
/// written and read back to the same bytes.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    try {
        if (const auto message = net::ProtoSerializer::Deserialize({data, size})) {
            net::ProtoSerializer first;
            net::ProtoSerializer second;
            const auto written = first.Serialize(*message);
            const auto again = second.Serialize(*net::ProtoSerializer::Deserialize(written));
            if (!std::equal(written.begin(), written.end(), again.begin(), again.end())) {
                std::abort();
            }
        }
    } catch (const core::Error&) {
    }
    return 0;
}
