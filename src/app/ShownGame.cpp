#include "app/ShownGame.h"

#include "app/DrawingSpeed.h"
#include "app/FramePacer.h"
#include "app/WindowSamples.h"
#include "app/game/DataCheck.h"
#include "core/Errors.h"
#include "core/logging/EngineLogger.h"
#include "core/math/QuaternionUtility.h"
#include "core/text/CommandLine.h"
#include "platform/effects/EffectTextures.h"
#include "platform/host/Desktop.h"
#include "platform/host/Display.h"
#include "storage/StoredSettings.h"

#include <algorithm>
#include <future>
#include <set>
#include <thread>

namespace app {

static void PrintSpeed(float seconds, platform::Desktop& desktop) {
    constexpr int CoveredFrames = 90; // until the loading screen has gone
    for (int i = 0; i < CoveredFrames; ++i) {
        desktop.Frame(FrameSeconds);
    }
    const DrawingSpeed speed = MeasureDrawing(seconds, desktop);
    core::Logger::Log("Drew {0:F1} frames per second; 99th percentile {1:F1} ms, slowest {2:F1} ms",
                      speed.framesPerSecond, speed.percentile99, speed.slowest);
}

static platform::Bitmap RenderPositions(const std::vector<std::array<float, 5>>& positions,
                                        platform::Desktop& desktop) {
    constexpr int Columns = 4;
    std::vector<platform::Bitmap> pictures;
    for (const auto& [x, y, z, yaw, pitch] : positions) {
        pictures.push_back(desktop.See(
            {.position = {x, y, z}, .rotation = core::QuaternionUtility::RotationYawPitchRollDeg({pitch, yaw, 0})}));
    }
    return platform::Sheet(pictures, Columns);
}

static platform::Bitmap PictureOfTour(const ShownSettings& settings, Game& game, platform::Desktop& desktop) {
    constexpr int Columns = 4;
    constexpr float Seconds = 1; // until the window has opened
    std::vector<platform::Bitmap> pictures;
    const auto look = [&] { pictures.push_back(desktop.RunFor(Seconds)); };
    if (settings.showsWindows) {
        look();
        OpenWindows(game, [&](const shell::IWindowPresenter&) { look(); });
    }
    if (settings.tour) {
        settings.tour(game, look);
    }
    return platform::Sheet(pictures, Columns);
}

void Press(const std::string& name, platform::Host& host) {
    if (name == "Escape") {
        host.Input().SetKey(platform::Key::Escape, true);
        host.Advance(0); // the game must see the key before the window reads the keyboard again
        host.Input().SetKey(platform::Key::Escape, false);
        return;
    }
    const std::vector<platform::PointerTarget*> open = host.Interface().Reachable();
    const auto found = std::ranges::find_if(
        open, [&](const platform::PointerTarget* target) { return target->Object().Name() == name; });
    if (found == open.end()) {
        std::set<std::string> names{"Escape"};
        for (const platform::PointerTarget* target : open) {
            names.insert(target->Object().Name());
        }
        throw core::InvalidChoice("--press", name, {names.begin(), names.end()});
    }
    host.Interface().OnPress(**found);
    (*found)->OnKeyPress();
}

namespace {

/// Keeps online matches in step with real time, however fast this device can draw.
class SharedTime {
public:
    /// Waits for the end of a frame that lasts `seconds`, or for less time if the game is late. Returns the seconds
    /// since the previous call.
    double Pass(double seconds) {
        constexpr std::chrono::milliseconds MaxCatchUp(250);
        const auto frame = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
        _end = std::max(_end + frame, Clock::now() - MaxCatchUp);
        std::this_thread::sleep_until(_end);
        const Clock::time_point now = Clock::now();
        return std::chrono::duration<double>(now - std::exchange(_last, now)).count();
    }

private:
    using Clock = std::chrono::steady_clock;

    Clock::time_point _last = Clock::now();
    Clock::time_point _end = _last; // end of the current frame
};

} // namespace

void Prepare(bool isPlayed) {
    isPlayed ? CheckChangedData(storage::UserFile("LastDataCheck")) : void(CheckData());
    platform::EffectTextures::Sheet();
}

/// Creates the game. If that fails, throws the error of the data check instead, if there is one, because it explains
/// the failure.
static Game MakeGame(const GameSettings& settings, std::future<void>& check) {
    try {
        return Game(settings);
    } catch (...) {
        check.get();
        throw;
    }
}

/// Plays until the window is closed.
static void Play(const ShownSettings& settings, Game& game, platform::Desktop& desktop) {
    if (!settings.profile.empty()) {
        game.StartWithProfile(settings.profile);
    }
    desktop.Run();
    game.Containers(); // throws the error that kept the game from starting
}

/// Starts the match or menu to be measured or captured.
static void Begin(const ShownSettings& settings, Game& game) {
    if (settings.game.mode || settings.game.replay) {
        game.StartMatch();
    }
    if (!settings.profile.empty()) {
        game.StartWithProfile(settings.profile);
    }
}

static platform::Bitmap RenderScreenshot(const ShownSettings& settings, Game& game, platform::Desktop& desktop) {
    platform::Bitmap last = desktop.RunFor(settings.seconds);
    for (const std::string& name : settings.presses) {
        constexpr float Seconds = 1; // until the control has taken effect
        Press(name, game.Host());
        last = desktop.RunFor(Seconds);
    }
    if (settings.showsWindows || settings.tour) {
        last = PictureOfTour(settings, game, desktop);
    }
    return settings.positions.empty() ? last : RenderPositions(settings.positions, desktop);
}

void RunShown(const ShownSettings& settings) {
    core::LoggerInit::Init(settings.log);
    // Creates the display before other threads start, because this briefly changes the locale of the whole process, and
    // with it how numbers are parsed.
    const platform::Display display(settings.isOffscreen);
    std::future<void> check =
        std::async(std::launch::async, Prepare, settings.game.keepsSettings); // runs while the window is being created
    Game game = MakeGame(settings.game, check);
    platform::Host& host = game.Host();
    platform::Desktop desktop(host, {.width = settings.width,
                                     .height = settings.height,
                                     .fitsDisplay = settings.screenshot.empty(),
                                     .isOffscreen = settings.isOffscreen});
    check.get();
    FramePacer pace(game);
    SharedTime time;
    // Online matches must run in real time. If the game is played in a window, the desktop already ensures this.
    const bool isShared = settings.game.online.Request && settings.seconds > 0;
    desktop.advance = [&](double seconds) { return pace.Advance(isShared ? time.Pass(seconds) : seconds); };
    host.ShowDebug(settings.showsPhysics);
    if (settings.emulatesTouch) {
        host.Input().EmulateTouch();
    }
    if (settings.seconds == 0) {
        Play(settings, game, desktop);
    } else {
        Begin(settings, game);
        settings.screenshot.empty() ? PrintSpeed(settings.seconds, desktop)
                                    : RenderScreenshot(settings, game, desktop).SavePng(settings.screenshot);
    }
    host.Quit();
    if (const std::string fault = game.RecordingFault(); !fault.empty()) {
        throw core::Error(fault);
    }
}

} // namespace app
