#include "core/runtime/ShutdownSignals.h"

#include <atomic>
#include <csignal>
#include <cstdio>
#include <ctime>

namespace core {

namespace {

std::atomic<bool> isShutdownRequested = false;
std::atomic<long> firstInterrupt = 0; // time of the first Ctrl-C in milliseconds; 0 if there was none

long Milliseconds() {
    timespec now{};
    clock_gettime(CLOCK_MONOTONIC, &now);
    return now.tv_sec * 1000 + now.tv_nsec / 1'000'000;
}

void TerminateByInterrupt() {
    std::signal(SIGINT, SIG_DFL);
    std::raise(SIGINT);
}

/// Calls only functions that are safe in a signal handler.
void OnShutdownSignal(int signal) {
    // Milliseconds; a second signal within this time may be the same Ctrl-C, forwarded by another program.
    constexpr long MinGap = 200;
    if (signal == SIGINT) {
        long first = 0;
        if (!firstInterrupt.compare_exchange_strong(first, Milliseconds()) && Milliseconds() - first > MinGap) {
            TerminateByInterrupt();
        }
    }
    std::signal(SIGPIPE, SIG_IGN); // otherwise, writing output would kill the program if its reader has already ended
    isShutdownRequested = true;
}

void SetSignalHandlers(void (*handle)(int)) {
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) {
        // Keep ignoring signals that the parent process ignores, as with nohup.
        if (std::signal(signal, handle) == SIG_IGN) {
            std::signal(signal, SIG_IGN);
        }
    }
}

} // namespace

void HandleShutdownSignals() {
    SetSignalHandlers(&OnShutdownSignal);
}

void ResetShutdownSignals() {
    SetSignalHandlers(SIG_DFL);
}

bool IsShutdownRequested() {
    return isShutdownRequested;
}

void ReraiseShutdownSignal() {
    if (firstInterrupt != 0) {
        std::fflush(nullptr);
        TerminateByInterrupt();
    }
}

} // namespace core
