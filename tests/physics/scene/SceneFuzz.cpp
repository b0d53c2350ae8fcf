#include "core/Errors.h"
#include "physics/scene/BinaryWriterEngineExt.h"

#include <cstdlib>

/// Any input must either throw one of our errors, or result in a scene that survives writing and reading.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace physics::BinaryWriterEngineExt;
    try {
        const auto written = ToBytes(ReadSceneInfo(std::span(data, size)));
        if (ToBytes(ReadSceneInfo(written)) != written) {
            std::abort();
        }
    } catch (const core::Error&) {
    }
    return 0;
}
