#pragma once

extern "C" void __lsan_disable() __attribute__((weak));
extern "C" void __lsan_enable() __attribute__((weak));

/// Graphics drivers leave a little behind; the leak checker, where there is one, looks away meanwhile.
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
