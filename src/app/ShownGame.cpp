#include "app/ShownGame.h"

#include "core/Errors.h"
#include "core/logging/EngineLogger.h"
#include "core/math/QuaternionUtility.h"
#include "platform/host/Desktop.h"
#include "shell/windows/WindowsController.h"

#include <algorithm>
#include <chrono>
#include <numeric>

namespace app {

static void MeasureDrawing(float seconds, platform::Desktop& desktop) {
    constexpr float FrameSeconds = 1.0f / 60;
    constexpr int CoveredFrames = 90; // until the load screen has gone
    for (int i = 0; i < CoveredFrames; ++i) {
        desktop.Frame(FrameSeconds);
    }
    const int frames = std::max(1, static_cast<int>(seconds / FrameSeconds));
    std::vector<double> milliseconds;
    for (int i = 0; i < frames; ++i) {
        const auto start = std::chrono::steady_clock::now();
        desktop.Frame(FrameSeconds);
        milliseconds.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    const double whole = std::accumulate(milliseconds.begin(), milliseconds.end(), 0.0);
    std::ranges::sort(milliseconds);
    core::Logger::Log("Drew {0:F1} frames per second; 99 of 100 took up to {1:F1} ms, the slowest {2:F1} ms",
                      1000 * frames / whole, milliseconds[(frames - 1) * 99 / 100], milliseconds.back());
}

static platform::Picture PictureOf(const std::vector<std::array<float, 5>>& places, platform::Desktop& desktop) {
    constexpr int Columns = 4;
    std::vector<platform::Picture> pictures;
    for (const auto& [x, y, z, yaw, pitch] : places) {
        pictures.push_back(desktop.See(
            {.position = {x, y, z}, .rotation = core::QuaternionUtility::RotationYawPitchRollDeg({pitch, yaw, 0})}));
    }
    return platform::Sheet(pictures, Columns);
}

/// One after the other, each as it is when nobody has told it anything.
static platform::Picture PictureOfWindows(Game& game, platform::Desktop& desktop) {
    constexpr int Columns = 4;
    constexpr float Seconds = 1; // until one is there
    core::Container& menu = *game.Containers()->SceneContainer();
    auto& windows = menu.Get<shell::WindowsController>();
    std::vector<platform::Picture> pictures{desktop.RunFor(Seconds)};
    for (shell::IWindowPresenter& window : menu.All<shell::IWindowPresenter>()) {
        if (!window.IsOpened()) {
            windows.Open(window);
            pictures.push_back(desktop.RunFor(Seconds));
            windows.Back();
        }
    }
    return platform::Sheet(pictures, Columns);
}

static void Press(const std::string& name, platform::Host& host) {
    const std::vector<platform::PointerTarget*> open = host.Interface().Reachable();
    const auto found = std::ranges::find_if(
        open, [&](const platform::PointerTarget* target) { return target->Object().Name() == name; });
    if (found == open.end()) {
        throw core::ArgumentError("there is nothing to press with the name '" + name + "'");
    }
    (*found)->OnKeyPress();
}

void RunShown(const ShownSettings& settings) {
    core::LoggerInit::Init(settings.log);
    Game game(settings.game);
    platform::Host& host = game.Host();
    platform::Desktop desktop(
        host, {.width = settings.width, .height = settings.height, .isOffscreen = settings.isOffscreen});
    host.ShowDebug(settings.showsPhysics);
    if (settings.touchesWithMouse) {
        host.Input().TouchWithMouse();
    }
    if (settings.seconds == 0) {
        desktop.Run();
        game.Containers(); // or what kept the game from starting
    } else {
        if (settings.game.mode) {
            game.StartMatch();
        }
        if (settings.screenshot.empty()) {
            MeasureDrawing(settings.seconds, desktop);
        } else {
            platform::Picture last = desktop.RunFor(settings.seconds);
            for (const std::string& name : settings.presses) {
                constexpr float Seconds = 1; // until what it opens is there
                Press(name, host);
                last = desktop.RunFor(Seconds);
            }
            constexpr int DrawnFrames = 24; // for the pictures within the picture
            for (int i = 0; i < DrawnFrames && !settings.presses.empty(); ++i) {
                last = desktop.RunFor(1.0f / 60);
            }
            if (settings.showsWindows) {
                last = PictureOfWindows(game, desktop);
            }
            if (!settings.places.empty()) {
                last = PictureOf(settings.places, desktop);
            }
            last.SavePng(settings.screenshot);
        }
    }
    host.Quit();
}

} // namespace app
