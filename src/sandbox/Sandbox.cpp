#include "sandbox/Sandbox.h"

#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "platform/host/Desktop.h"
#include "sandbox/ShownMatch.h"
#include "sandbox/Tools.h"

#include <chrono>

namespace sandbox {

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
    } else {
        const auto start = std::chrono::steady_clock::now();
        const auto picture = desktop.RunFor(settings.seconds);
        const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
        core::Logger::Log("Drew {0:F1} frames per second", host.Clock().FrameCount() / elapsed.count());
        if (!settings.screenshot.empty()) {
            picture.SavePng(settings.screenshot);
        }
    }
    host.Quit();
}

} // namespace sandbox
