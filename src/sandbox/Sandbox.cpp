#include "sandbox/Sandbox.h"

#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "platform/host/Desktop.h"
#include "sandbox/ShownMatch.h"
#include "sandbox/Tools.h"

#include <chrono>

namespace sandbox {

/// Draws only the last frame.
static platform::Picture TakePictureAfter(float seconds, platform::Host& host, platform::Desktop& desktop) {
    constexpr float FrameSeconds = 1.0f / 60;
    for (float passed = 0; passed < seconds; passed += FrameSeconds) {
        host.Advance(FrameSeconds);
    }
    return desktop.RunFor(0);
}

static void MeasureDrawing(float seconds, platform::Host& host, platform::Desktop& desktop) {
    const auto start = std::chrono::steady_clock::now();
    desktop.RunFor(seconds);
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
    core::Logger::Log("Drew {0:F1} frames per second", host.Clock().FrameCount() / elapsed.count());
}

void Run(const Settings& settings) {
    core::LoggerInit::Init();
    core::SeedProcess(settings.seed);
    platform::Host host;
    platform::Desktop desktop(host, {.isOffscreen = settings.isOffscreen});
    ShownMatch match(host, settings.configs, settings.view, settings.player);
    if (!settings.isOffscreen || settings.showsPhysics) {
        auto& world = match.Container().Get<physics::PhysEngine>().World();
        host.Tree().Add("ReadOuts").Add<PhysicsReadOuts>(host, world, match.Container().Get<btIDebugDraw>());
    }
    host.ShowDebug(settings.showsPhysics);

    if (settings.seconds == 0) {
        host.Input().CaptureMouse(true);
        desktop.Run();
    } else if (settings.screenshot.empty()) {
        MeasureDrawing(settings.seconds, host, desktop);
    } else {
        TakePictureAfter(settings.seconds, host, desktop).SavePng(settings.screenshot);
    }
    host.Quit();
}

} // namespace sandbox
