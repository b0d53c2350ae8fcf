/*
 * Reads the kernel's boot id and the time since boot from Linux.
 */
#include "core/time/Uptime.h"

#include <ctime>
#include <fstream>

namespace core {

IUptime::Reading MachineUptime::Read() const {
    Reading reading;
    std::ifstream("/proc/sys/kernel/random/boot_id") >> reading.Start;
    timespec passed{};
    // CLOCK_BOOTTIME also counts sleep, unlike CLOCK_MONOTONIC.
    clock_gettime(CLOCK_BOOTTIME, &passed);
    reading.Passed = std::chrono::seconds(passed.tv_sec);
    return reading;
}

} // namespace core
