/*
 * Measures the time from start to menu, and then how fast windows and matches are drawn, with the
 * memory in use. One game and one desktop serve the whole run, so the memory figures include what
 * earlier windows and matches left behind. Run waits for the menu, measures the windows, and then
 * plays the matches one after another. Each measurement becomes a row of the same table. PART
 * narrows down both windows and matches.
 */
#include "app/DrawingSpeed.h"
#include "app/ShownGame.h"
#include "app/WindowSamples.h"
#include "app/game/Game.h"
#include "core/Errors.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "core/text/Format.h"
#include "platform/host/Display.h"

#include <boost/core/demangle.hpp>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <future>

namespace {

using Clock = std::chrono::steady_clock;

void Print(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}

/// Returns a memory value from the process status, in megabytes.
int MemoryOf(const std::string& line) {
    // Reads word by word until the label, which includes its colon, and takes the number after it.
    // The kernel gives kilobytes, so 204800 becomes 200. The result is 0 if the label or the file
    // can't be found.
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        if (word == line) {
            int kilobytes = 0;
            status >> kilobytes;
            return kilobytes / 1024;
        }
    }
    return 0;
}

void PrintSpeed(const std::string& what, const app::DrawingSpeed& speed) {
    constexpr double WantedFrames = 60;
    constexpr double LongestFrame = 25;
    // Either limit is enough: 300 frames per second with a single frame of 30 ms still counts as
    // slow.
    const bool isSlow = speed.framesPerSecond < WantedFrames || speed.slowest > LongestFrame;
    std::printf("%-40s %6.0f %6.1f %6.1f %6.1f %6d%s\n", what.c_str(), speed.framesPerSecond, speed.percentile99,
                speed.slowest, speed.work, MemoryOf("VmRSS:"), isSlow ? "  slow" : "");
    std::fflush(stdout);
}

void PrintMemory(const std::string& when) {
    // VmRSS is the memory in use now, and VmHWM is its peak since the process started.
    Print(core::Format("{0}: {1} MB in use, at most {2} MB", when, MemoryOf("VmRSS:"), MemoryOf("VmHWM:")));
}

/// Waits for the menu to open. Frames run in real time, as they do in a window.
void WaitForMenu(app::Game& game, platform::Desktop& desktop) {
    constexpr double Patience = 60; // seconds
    const auto start = Clock::now();
    auto last = start;
    // The menu counts as open once this one target can be reached.
    const auto isThere = [&] {
        return std::ranges::any_of(game.Host().Interface().Reachable(), [](const platform::PointerTarget* target) {
            return target->Object().Name() == "Windows/Main.LootBoxes";
        });
    };
    while (!isThere()) {
        const auto now = Clock::now();
        // Passes on the time that really went by since the last frame, unlike Play, which uses
        // fixed steps.
        desktop.Frame(std::chrono::duration<double>(now - last).count());
        last = now;
        if (now - start > std::chrono::duration<double>(Patience)) {
            throw core::Error("timed out while waiting for the menu");
        }
    }
}

void Play(const std::string& name, game::EGameMode mode, float seconds, app::Game& game, platform::Desktop& desktop) {
    constexpr int CoveredFrames = 90; // until the loading screen has gone
    game.Containers()->GlobalContainer().Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
    // These frames let the switch of modes run through the desktop without any game time passing.
    desktop.Frame(0);
    desktop.Frame(0);
    game.StartMatch();
    // Drawn but not measured, so that the loading screen doesn't distort the figures.
    for (int i = 0; i < CoveredFrames; ++i) {
        desktop.Frame(app::FrameSeconds);
    }
    PrintSpeed(name, app::MeasureDrawing(seconds, desktop));
}

struct Arguments {
    float seconds = 3;
    // Empty by default, which matches every name, because an empty text is found at position 0.
    std::string part;
    int width = 1280;
    int height = 720;
    bool isOffscreen = true;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"[SECONDS]", "", "game time per window; matches run three times as long (default: 3)",
        [](Arguments& arguments, std::string_view text) { arguments.seconds = core::ReadPositive(text); }},
    {"[PART]",    "", "only windows and matches whose name contains PART, e.g. LootBox or Domination",
        [](Arguments& arguments, std::string_view text) { arguments.part = text; }},
    {"--size",    "WxH", "size in pixels (default: 1280x720)",
        [](Arguments& arguments, std::string_view text) { std::tie(arguments.width, arguments.height) = core::ReadSize(text); }},
    {"--window",  "", "use a real window",
        [](Arguments& arguments, std::string_view) { arguments.isOffscreen = false; }},
};
// clang-format on

void Run(const Arguments& arguments) {
    using enum game::EGameMode;
    // Taken before the display, the data and the game are set up, so that the start time covers
    // them.
    const auto start = Clock::now();
    core::SeedProcess(1);
    // Creates the display before other threads start, because this briefly changes the locale of the whole process, and
    // with it how numbers are parsed.
    const platform::Display display(arguments.isOffscreen);
    // Runs beside the construction of the game. If that throws, the destructor of the future still
    // waits for this thread.
    std::future<void> check = std::async(std::launch::async, app::Prepare, false);
    app::Game game({.language = "English", .seed = 1});
    platform::Desktop desktop(
        game.Host(), {.width = arguments.width, .height = arguments.height, .isOffscreen = arguments.isOffscreen});
    // Waits for the preparation and throws again here if it failed.
    check.get();
    WaitForMenu(game, desktop);
    // std::clock adds up the CPU time of all threads, so it can exceed the elapsed time.
    Print(core::Format("Start to menu: {0:F1} s, including {1:F1} s of CPU time",
                       std::chrono::duration<double>(Clock::now() - start).count(),
                       static_cast<double>(std::clock()) / CLOCKS_PER_SEC));
    PrintMemory("In the menu");

    std::printf("%-40s %6s %6s %6s %6s %6s\n", "Drawing, in milliseconds", "per s", "99 %", "most", "work", "MB");
    PrintSpeed("first window", app::MeasureDrawing(arguments.seconds, desktop));
    bool isAnyMeasured = false;
    app::OpenWindows(game, [&](const shell::IWindowPresenter& window) {
        const std::string name = boost::core::demangle(typeid(window).name());
        // PART is compared with the full name, including namespaces, and case matters. The row
        // shows only what follows the last colon, or the whole name if there is none.
        if (name.find(arguments.part) == name.npos) {
            return;
        }
        isAnyMeasured = true;
        PrintSpeed(name.substr(name.rfind(':') + 1), app::MeasureDrawing(arguments.seconds, desktop));
    });
    if (isAnyMeasured) {
        PrintMemory("After all windows");
    }

    // Deathmatch comes three times, BattleRoyale once and the others twice, which makes ten.
    // Repeated modes get rows of their own.
    constexpr game::EGameMode Modes[] = {Deathmatch, Domination, Gunfight,       SoloDeathmatch, Deathmatch,
                                         Domination, Gunfight,   SoloDeathmatch, Deathmatch,     BattleRoyale};
    bool isAnyPlayed = false;
    for (const game::EGameMode mode : Modes) {
        // The prefix is part of the comparison, so "match" as PART selects all ten.
        const std::string name = "match, " + core::ToText(mode);
        if (name.find(arguments.part) != name.npos) {
            Play(name, mode, 3 * arguments.seconds, game, desktop);
            isAnyPlayed = true;
        }
    }
    if (isAnyPlayed) {
        PrintMemory("After all matches");
    }
    game.Host().Quit();
    // Window names are known only once the windows have been opened, so a PART that fits nothing
    // is reported at the end, after the game has been told to quit.
    if (!isAnyMeasured && !isAnyPlayed) {
        throw core::ArgumentError("no window's or match's name contains '" + arguments.part + "'");
    }
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("fracas-speed", "Measures how fast the menu, its windows and ten matches are drawn.",
                            Options, {texts + 1, texts + count}, Run);
}
