#pragma once

#include <chrono>
#include <thread>

/// Runs frames until the condition is true. Returns false if that takes longer than 10 seconds.
template <class Frame, class Condition>
bool RunUntil(Frame frame, Condition condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) {
            return false;
        }
        frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
