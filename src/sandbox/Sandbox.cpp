/*
 * Sets up the process, a host, a desktop and a match, then runs them in one of three ways. Without
 * a time limit the desktop runs on; with one, it either measures how fast frames are drawn or
 * saves a picture at the end. The match is built on the host, so it is declared last and destroyed
 * first.
 */
#include "sandbox/Sandbox.h"

#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "platform/host/Desktop.h"
#include "sandbox/ShownMatch.h"
#include "sandbox/Tools.h"

#include <algorithm>
#include <chrono>

namespace sandbox {

static void MeasureDrawing(float seconds, platform::Desktop& desktop) {
    constexpr float FrameSeconds = 1.0f / 60;
    // At least one frame is drawn: 0.01 seconds would make 0.6 frames, which is cut to 0 and
    // raised to 1.
    const int frames = std::max(1, static_cast<int>(seconds / FrameSeconds));
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < frames; ++i) {
        // Each frame advances by the same time however long it takes to draw; only the steady
        // clock tells the real speed.
        desktop.Frame(FrameSeconds);
    }
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
    core::Logger::Log("Drew {0:F1} frames per second", frames / elapsed.count());
}

void Run(const Settings& settings) {
    core::LoggerInit::Init();
    // Seeded before the host and the match exist, so that nothing they draw at random comes
    // earlier.
    core::SeedProcess(settings.seed);
    platform::Host host;
    platform::Desktop desktop(host, {.isOffscreen = settings.isOffscreen});
    ShownMatch match(host, settings.configs, settings.view, settings.player, settings.mode, settings.helpsToAim,
                     settings.isDebug);
    if (!settings.isOffscreen || settings.showsPhysics) {
        host.Tree().Add("ReadOuts").Add<PhysicsReadOuts>(host, match, match.Container().Get<btIDebugDraw>());
    }
    host.ShowDebug(settings.showsPhysics);

    host.Input().CaptureMouse(true);
    if (settings.seconds == 0) {
        desktop.Run();
    } else if (settings.screenshot.empty()) {
        MeasureDrawing(settings.seconds, desktop);
    } else {
        desktop.RunFor(settings.seconds).SavePng(settings.screenshot);
    }
    host.Quit();
}

} // namespace sandbox
