#include "app/Arguments.h"
#include "app/HeadlessGame.h"
#include "app/MatchSeries.h"
#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/logging/EngineLogger.h"
#include "sandbox/Sandbox.h"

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
        sandbox::Run({.configs = core::DataPath("Configs"),
                      .mode = arguments.mode.value_or(core::EGameMode::Deathmatch),
                      .isOffscreen = arguments.isOffscreen,
                      .seconds = arguments.seconds,
                      .seed = arguments.seed,
                      .showsPhysics = arguments.showsPhysics,
                      .isDebug = arguments.isDebug,
                      .helpsToAim = arguments.helpsToAim,
                      .screenshot = arguments.screenshot,
                      .view = ViewNamed(arguments.view),
                      .player = arguments.player});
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
