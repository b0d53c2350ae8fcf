#include "app/Arguments.h"
#include "app/HeadlessGame.h"
#include "app/MatchSeries.h"
#include "app/ShownGame.h"
#include "core/Errors.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "meta/levels/Levels.h"
#include "meta/quests/Quests.h"

#ifdef FRACAS_DEBUGGING
#include "debugging/DebugInstaller.h"
#include "debugging/panels/EnginePanels.h"
#include "debugging/view/Viewer.h"
#endif

#include <cstdio>
#include <exception>

#ifdef FRACAS_DEBUGGING
static debugging::DebugSettings DebugSettingsOf(const app::Arguments& arguments) {
    using enum debugging::EDebugType;
    return {arguments.isDebug ? EnabledAlways : Disabled};
}
#endif

static shell::Installations MenuToolsFor(const app::Arguments& arguments) {
    shell::Installations tools{[level = arguments.level](core::Container& menu) {
        auto& levels = menu.Get<meta::IPlayerLevelController>();
        while (levels.Level() < level && levels.Level() < meta::IPlayerLevelController::LevelLimit) {
            levels.AddExp(levels.Model().Exp);
        }
        if (level > 0) {
            constexpr int32_t IsNewUntil = 10;
            auto& quests = menu.Get<meta::QuestEntityController>();
            quests.SetRookieQuestsCompleted(level > IsNewUntil);
            quests.All().at(0)->IncrementProgress(quests.All().at(0)->QuestModel.Goal);
        }
    }};
#ifdef FRACAS_DEBUGGING
    tools.push_back(debugging::InstallMenuDebugging(DebugSettingsOf(arguments)));
#endif
    return tools;
}

/// None in a program that was built without them.
static shell::Installations ToolsFor([[maybe_unused]] const app::Arguments& arguments) {
#ifdef FRACAS_DEBUGGING
    using debugging::EView;
    const std::string& view = arguments.view;
    shell::Installations tools{debugging::InstallViewer({.view = view == "eyes"       ? EView::Eyes
                                                                 : view == "shoulder" ? EView::Shoulder
                                                                                      : EView::Free,
                                                         .player = arguments.player,
                                                         .hasKeys = arguments.isDebug || arguments.showsPhysics})};
    tools.push_back(debugging::InstallDebugging(DebugSettingsOf(arguments)));
    return tools;
#else
    return {};
#endif
}

static void RunWithoutWindow(const app::Arguments& arguments) {
    using enum game::EGameMode;
    const auto tell = [](std::string_view line) {
        std::fwrite(line.data(), 1, line.size(), stdout);
        std::fflush(stdout);
    };
    if (arguments.series == 0) {
        app::RunHeadless({.mode = arguments.mode.value_or(Deathmatch),
                          .map = arguments.map,
                          .seconds = arguments.seconds,
                          .seed = arguments.seed,
                          .tellsTally = arguments.tellsTally,
                          .hasIdlePerson = arguments.hasIdlePerson,
                          .hovers = arguments.hovers},
                         tell);
    } else {
        app::RunSeries({.modes = arguments.mode ? std::vector{*arguments.mode}
                                                : std::vector{Deathmatch, SoloDeathmatch, Domination, Gunfight},
                        .map = arguments.map,
                        .matches = arguments.series,
                        .firstSeed = arguments.seed,
                        .hasIdlePerson = arguments.hasIdlePerson,
                        .hovers = arguments.hovers,
                        .beginnersWins = arguments.wins},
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
        const auto mode =
            isPlayed || arguments.showsMenu ? arguments.mode : arguments.mode.value_or(game::EGameMode::Deathmatch);
        app::RunShown({.game = {.mode = mode,
                                .map = arguments.map,
                                .language = arguments.language,
                                .seed = arguments.seed,
                                .isSample = !isPlayed,
                                .teachesNewPlayers = isPlayed,
                                .helpsToAim = arguments.helpsToAim,
                                .keepsSettings = isPlayed,
                                .matchTools = ToolsFor(arguments),
                                .menuTools = MenuToolsFor(arguments)},
                       .isOffscreen = arguments.isOffscreen,
                       .showsPhysics = arguments.showsPhysics,
                       .touchesWithMouse = arguments.hasFingers,
                       .width = arguments.width,
                       .height = arguments.height,
                       .seconds = arguments.seconds,
                       .screenshot = arguments.screenshot,
                       .places = arguments.places,
                       .showsWindows = arguments.showsWindows,
                       .presses = arguments.presses,
#ifdef FRACAS_DEBUGGING
                       .log = &debugging::LogConsole::Write
#endif
        });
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
