#pragma once

extern "C" void __lsan_disable() __attribute__((weak));
extern "C" void __lsan_enable() __attribute__((weak));

/// Makes the leak checker, if there is one, ignore allocations for as long as this object exists. Graphics drivers leak
/// a little memory.
struct DriverLeaks {
    DriverLeaks() { Call(__lsan_disable); }
    ~DriverLeaks() { Call(__lsan_enable); }

private:
    static void Call(void (*function)()) {
        if (function) {
            function();
        }
    }
};
