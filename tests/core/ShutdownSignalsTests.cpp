/*
 * Raises real signals and reads the outcome from how the process ends. EXPECT_EXIT runs its
 * statement in a child process, so the test program itself survives.
 */
#include "core/runtime/ShutdownSignals.h"

#include <gtest/gtest.h>

#include <csignal>
#include <thread>

namespace core {

TEST(ShutdownSignals, RequestAShutdownButASecondCtrlCEndsTheProgram) {
    const auto end = [](std::initializer_list<int> signals) {
        HandleShutdownSignals();
        for (const int signal : signals) {
            std::raise(signal);
        }
        // Reports the flag as the exit code, 1 for a requested shutdown, and skips destructors and
        // exit handlers.
        std::_Exit(IsShutdownRequested());
    };
    for (const int signal : {SIGHUP, SIGTERM, SIGINT}) {
        EXPECT_EXIT(end({signal, signal}), testing::ExitedWithCode(1), "")
            << "a quick repeat may be the same signal, forwarded by a shell";
    }
    EXPECT_EXIT(
        {
            HandleShutdownSignals();
            std::raise(SIGINT);
            std::this_thread::sleep_for(std::chrono::milliseconds(300));
            std::raise(SIGINT);
        },
        testing::KilledBySignal(SIGINT), "");
    // A signal that was already ignored must stay ignored, so no shutdown is requested and the
    // code is 0.
    EXPECT_EXIT(
        {
            std::signal(SIGHUP, SIG_IGN); // as nohup does
            end({SIGHUP});
        },
        testing::ExitedWithCode(0), "");
}

} // namespace core
