/*
 * Adds the device's system, processor, memory and graphics data to an event and returns the same
 * event for further calls. Memory is sent as a category instead of its exact size.
 */
#include "reports/device/SystemInfo.h"

#include "platform/host/Device.h"

#include <array>

namespace reports {

reports::IAnalytics& AddSystemInfoAnalytics(reports::IAnalytics& analytics) {
    namespace Device = platform::Device;
    const platform::GraphicsDevice& graphics = Device::Graphics();
    return analytics.SetParameter("deviceModel", Device::Model())
        .SetParameter("operatingSystem", Device::OperatingSystem())
        .SetParameter("processorCount", Device::ProcessorCount())
        .SetParameter("processorFrequency", Device::ProcessorMegahertz())
        .SetParameter("processorType", Device::ProcessorType())
        .SetParameter("memory", ChooseMemoryCategory(Device::SystemMemoryMegabytes()))
        .SetParameter("graphicsName", graphics.name)
        .SetParameter("graphicsVendor", graphics.vendor)
        .SetParameter("graphicsDeviceId", graphics.id)
        .SetParameter("shaderLevel", graphics.shaderLevel)
        .SetParameter("graphicsMemory", graphics.memoryMegabytes)
        .SetParameter("maxTextureSize", graphics.maxTextureSize);
}

int ChooseMemoryCategory(int megabytes) {
    // Must stay in ascending order, as the loop stops at the first midpoint that isn't exceeded.
    constexpr std::array Sizes{512, 1024, 1536, 2048, 3072, 4096};
    constexpr int LargerSizes = 32323; // the number that the reporting service expects for larger sizes
    for (size_t i = 1; i < Sizes.size(); ++i) {
        // For 900, the midpoint (512 + 1024) / 2 = 768 is too small, but (1024 + 1536) / 2 = 1280
        // is enough, so the result is 1024. Anything up to 768 gives 512.
        if (megabytes <= (Sizes[i - 1] + Sizes[i]) / 2) {
            return Sizes[i - 1];
        }
    }
    return LargerSizes;
}

} // namespace reports
