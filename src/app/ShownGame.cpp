#include "app/ShownGame.h"

#include "core/logging/EngineLogger.h"
#include "platform/host/Desktop.h"

#include <algorithm>
#include <chrono>

namespace app {

static void MeasureDrawing(float seconds, platform::Desktop& desktop) {
    constexpr float FrameSeconds = 1.0f / 60;
    const int frames = std::max(1, static_cast<int>(seconds / FrameSeconds));
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < frames; ++i) {
        desktop.Frame(FrameSeconds);
    }
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
    core::Logger::Log("Drew {0:F1} frames per second", frames / elapsed.count());
}

void RunShown(const ShownSettings& settings) {
    core::LoggerInit::Init();
    Game game(settings.game);
    platform::Host& host = game.Host();
    platform::Desktop desktop(host, {.isOffscreen = settings.isOffscreen});
    host.ShowDebug(settings.showsPhysics);
    host.Input().CaptureMouse(true);
    if (settings.seconds == 0) {
        desktop.Run();
        game.Containers(); // or what kept the game from starting
    } else {
        game.StartMatch();
        if (settings.screenshot.empty()) {
            MeasureDrawing(settings.seconds, desktop);
        } else {
            desktop.RunFor(settings.seconds).SavePng(settings.screenshot);
        }
    }
    host.Quit();
}

} // namespace app
