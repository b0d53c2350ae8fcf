#include "app/Arguments.h"
#include "app/HeadlessGame.h"
#include "app/MatchSeries.h"
#include "app/ShownGame.h"
#include "core/Errors.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"

#include <cstdio>
#include <exception>

static sandbox::EView ViewNamed(const std::string& name) {
    using sandbox::EView;
    return name == "eyes" ? EView::Eyes : name == "shoulder" ? EView::Shoulder : EView::Free;
}

static void RunWithoutWindow(const app::Arguments& arguments) {
    using enum core::EGameMode;
    const auto tell = [](std::string_view line) {
        std::fwrite(line.data(), 1, line.size(), stdout);
        std::fflush(stdout);
    };
    if (arguments.series == 0) {
        app::RunHeadless({.mode = arguments.mode.value_or(Deathmatch),
                          .seconds = arguments.seconds,
                          .seed = arguments.seed,
                          .tellsTally = arguments.tellsTally},
                         tell);
    } else {
        app::RunSeries({.modes = arguments.mode ? std::vector{*arguments.mode}
                                                : std::vector{Deathmatch, SoloDeathmatch, Domination, Gunfight},
                        .matches = arguments.series,
                        .firstSeed = arguments.seed},
                       tell);
    }
}

static void Run(const app::Arguments& arguments) {
    if (arguments.isHelp) {
        std::fputs(app::HelpText().c_str(), stdout);
    } else if (arguments.isHeadless) {
        core::Logger::SetLevel(arguments.series > 0 ? core::LogLevel::Error
                                                    : core::LogLevel::Warning); // or it would drown the story
        core::Logger::SetLogger(std::make_shared<core::EngineLogger>(core::WriteToTerminal));
        RunWithoutWindow(arguments);
    } else {
        if (arguments.seed != 0) {
            core::SeedProcess(arguments.seed);
        }
        const bool isPlayed = arguments.seconds == 0; // and begins with the menu
        const auto mode = arguments.mode || isPlayed ? arguments.mode : core::EGameMode::Deathmatch;
        app::RunShown(
            {.game = {.mode = mode,
                      .sight = sandbox::Settings{.view = ViewNamed(arguments.view),
                                                 .player = arguments.player,
                                                 .helpsToAim = arguments.helpsToAim,
                                                 .showsReadOuts = !arguments.isOffscreen || arguments.showsPhysics},
                      .isDebug = arguments.isDebug,
                      .keepsSettings = isPlayed},
             .isOffscreen = arguments.isOffscreen,
             .showsPhysics = arguments.showsPhysics,
             .seconds = arguments.seconds,
             .screenshot = arguments.screenshot});
    }
    if (std::fflush(stdout) != 0 || std::ferror(stdout)) {
        throw core::Error("the output could not be written");
    }
}

int main(int count, char** texts) {
    constexpr int failed = 1;
    constexpr int wrongArgument = 2;

    app::Arguments arguments;
    try {
        arguments = app::ParseArguments({texts + 1, texts + count});
    } catch (const core::ArgumentError& error) {
        std::fprintf(stderr, "fracas: %s\n`fracas --help` lists the options.\n", error.what());
        return wrongArgument;
    }

    try {
        Run(arguments);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "fracas: %s\n", error.what());
        return failed;
    }
    return 0;
}
