#include "platform/host/Device.h"

#include <unistd.h>

namespace platform {

int Device::SystemMemoryMegabytes() {
    return static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * (sysconf(_SC_PAGESIZE) / 1024));
}

} // namespace platform
