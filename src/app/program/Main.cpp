/*
 * Turns the command line into one of several ways to run the game: in a window, headless, as a
 * series of matches, or as a client of a server. The arguments are parsed and checked first, so
 * that wrong ones are reported before anything starts. Run then translates them into the settings
 * of the chosen way and hands over control until it ends. Failures come back to main as
 * exceptions, which become a message and an exit code. A shutdown signal is raised again at the
 * very end, once Run has cleaned up.
 */
#include "app/Arguments.h"
#include "app/HeadlessGame.h"
#include "app/MatchPlan.h"
#include "app/MatchSeries.h"
#include "app/OnlineGame.h"
#include "app/ShownGame.h"
#include "app/game/DataCheck.h"
#include "app/program/Commit.h"
#include "core/Errors.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/config/ProgramCommit.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "core/runtime/ShutdownSignals.h"
#include "core/text/CommandLine.h"
#include "match/GameModeHelper.h"
#include "meta/levels/Levels.h"
#include "meta/quests/Quests.h"
#include "net/replays/RecordingFile.h"
#include "platform/host/Notice.h"
#include "shell/saves/PlayerData.h"

#ifdef FRACAS_DEBUGGING
#include "debugging/DebugInstaller.h"
#include "debugging/DebugPanelsController.h"
#include "debugging/loopback/LoopbackServer.h"
#include "debugging/panels/EnginePanels.h"
#include "debugging/view/Viewer.h"
#endif

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>

static constexpr const char* Name = "fracas";

/// Adds the debug tools, unless the program was built without them.
static void AddTools([[maybe_unused]] app::ShownSettings& settings, [[maybe_unused]] const app::Arguments& arguments) {
#ifdef FRACAS_DEBUGGING
    using debugging::EView;
    // Names other than these two fall back to the free view.
    const EView view = arguments.view == "eyes"       ? EView::Eyes
                       : arguments.view == "shoulder" ? EView::Shoulder
                                                      : EView::Free;
    settings.game.projectTools = {debugging::InstallProjectDebugging(arguments.isDebug)};
    settings.game.matchTools = {
        debugging::InstallViewer(
            {.view = view, .player = arguments.player, .hasKeys = arguments.isDebug || arguments.showsPhysics}),
        debugging::InstallDebugging(arguments.isDebug)};
    if (arguments.isReplicated) {
        settings.game.matchTools.push_back(debugging::InstallLoopbackServer());
    }
    settings.game.menuTools = {debugging::InstallMenuDebugging(arguments.isDebug)};
    settings.log = &debugging::LogConsole::Write;
    if (arguments.showsPanels) {
        settings.tour = [](app::Game& game, const std::function<void()>& look) {
            game.Match().Get<debugging::DebugPanelsController>().ShowEach(look);
        };
    }
#endif
}

// A path is what turns recording on. Inputs are recorded unless states were asked for.
static game::ReplaysSettings ReplaysOf(const app::Arguments& arguments) {
    using enum game::EReplayType;
    return {.RecordingEnabled = !arguments.record.empty(),
            .Type = arguments.recordsStates ? StatesReplay : InputsReplay,
            .File = arguments.record};
}

/// Returns the request for a match on a server.
static net::MatchRequest RequestOf(const app::Arguments& arguments) {
    // Without a mode, the request keeps Unknown and names neither a variant nor a map.
    net::MatchRequest request{
        .Address = arguments.server, .Port = arguments.serverPort, .GameMode = game::EGameMode::Unknown};
    if (arguments.mode) {
        // PlanMatch translates the names into a full match, but only the parts that the person
        // named are copied. With a mode alone, GameSubMode and Scene keep their defaults, which
        // leaves them open.
        const players::MatchInfo match = app::PlanMatch({*arguments.mode, arguments.variant, arguments.map});
        request.GameMode = match.GameMode;
        if (!arguments.variant.empty()) { // otherwise any variant will do
            request.GameSubMode = match.GameSubMode;
        }
        if (!arguments.map.empty()) {
            request.Scene = match.Scene;
        }
    }
    return request;
}

// Picks one of three ways, in this order: a server if one is named, a single local match if no
// series is wanted, and otherwise a series. A server therefore wins over a series.
static void RunWithoutWindow(const app::Arguments& arguments) {
    // A string_view needn't end in a null character, so the length is passed along. Flushing after
    // each line lets a program that reads through a pipe follow the match while it runs.
    const auto print = [](std::string_view line) {
        std::fwrite(line.data(), 1, line.size(), stdout);
        std::fflush(stdout);
    };
    if (!arguments.server.empty()) {
        // Of the three ways, only the online one installs the handlers here. Local matches and
        // series keep the signal behaviour they started with.
        core::HandleShutdownSignals();
        app::RunOnline({.request = RequestOf(arguments),
                        .seconds = arguments.seconds,
                        .printsTally = arguments.printsTally,
                        .replays = ReplaysOf(arguments)},
                       print);
    } else if (arguments.series == 0) {
        app::RunHeadless({.mode = arguments.mode.value_or(game::EGameMode::Deathmatch),
                          .variant = arguments.variant,
                          .map = arguments.map,
                          .seconds = arguments.seconds,
                          .seed = arguments.seed,
                          .printsTally = arguments.printsTally,
                          .hasIdlePerson = arguments.hasIdlePerson,
                          .hovers = arguments.hovers,
                          .beginnersWins = arguments.wins,
                          .replays = ReplaysOf(arguments),
                          .replay = arguments.replay},
                         print);
    } else {
        std::vector<game::EGameMode> modes;
        for (const match::PlayableMode& mode : match::GameModeHelper::GetOfferedModes()) {
            // A mode that was named is taken even if it isn't available at the moment. Without
            // one, the series covers the modes that are available.
            if (arguments.mode ? mode.Mode == *arguments.mode : mode.IsAvailable) {
                modes.push_back(mode.Mode);
            }
        }
        app::RunSeries({.modes = modes,
                        .variant = arguments.variant,
                        .map = arguments.map,
                        .matches = arguments.series,
                        .firstSeed = arguments.seed,
                        .hasIdlePerson = arguments.hasIdlePerson,
                        .hovers = arguments.hovers,
                        .beginnersWins = arguments.wins},
                       print);
    }
}

/// Whether a person is playing, as opposed to a headless match or a timed run.
static bool IsPlayed(const app::Arguments& arguments) {
    // A window with a time limit doesn't count as played: 30 seconds gives false, and 0 gives
    // true. This decides about the menu, saved settings, shutdown signals, recordings and how
    // failures are shown.
    return !arguments.isHeadless && arguments.seconds == 0;
}

static void Run(const app::Arguments& arguments) {
    if (arguments.isHelp) {
        std::fputs(app::HelpText().c_str(), stdout);
    } else if (arguments.isHeadless) {
        core::Logger::SetLevel(arguments.series > 0 ? core::LogLevel::Error
                                                    // Less important messages would hide the events of the match.
                                                    : core::LogLevel::Warning);
        core::Logger::SetLogger(std::make_shared<core::EngineLogger>(core::WriteToTerminal));
        app::CheckData();
        RunWithoutWindow(arguments);
    } else {
        // A seed of 0 means that none is wanted, and leaves the random source of the process
        // alone.
        if (arguments.seed != 0) {
            core::SeedProcess(arguments.seed);
        }
        const bool isPlayed = IsPlayed(arguments); // if so, the game starts in the menu by default
        if (isPlayed) {
            core::HandleShutdownSignals();
        }
        // The mode may stay empty if the menu or a replay comes first. A timed run has nobody to
        // choose one, so it falls back to Deathmatch.
        const auto mode = isPlayed || arguments.showsMenu || !arguments.replay.empty()
                              ? arguments.mode
                              : arguments.mode.value_or(game::EGameMode::Deathmatch);
        // Much here hinges on isPlayed: a timed run is a sample, teaches nobody and keeps no
        // settings. Playing with a named profile doesn't keep settings either.
        app::ShownSettings settings{.game = {.mode = mode,
                                             .variant = arguments.variant,
                                             .map = arguments.map,
                                             .language = arguments.language,
                                             .seed = arguments.seed,
                                             .isSample = !isPlayed,
                                             .isReplicated = arguments.isReplicated,
                                             .teachesNewPlayers = isPlayed,
                                             .helpsToAim = arguments.helpsToAim,
                                             .keepsSettings = isPlayed && arguments.profile.empty(),
                                             .replays = ReplaysOf(arguments)},
                                    .isOffscreen = arguments.isOffscreen,
                                    .showsPhysics = arguments.showsPhysics,
                                    .emulatesTouch = arguments.isTouch,
                                    .width = arguments.width,
                                    .height = arguments.height,
                                    .seconds = arguments.seconds,
                                    .screenshot = arguments.screenshot,
                                    .profile = arguments.profile,
                                    .positions = arguments.positions,
                                    .showsWindows = arguments.showsWindows,
                                    .presses = arguments.presses};
        if (!arguments.replay.empty()) {
            settings.game.replay = net::ReadGameRecord(arguments.replay);
            // Converts to thousandths and cuts off the rest: 12.5 becomes 12500.
            settings.game.replay->SkipUntil = static_cast<int32_t>(arguments.from * 1000);
            settings.game.replay->FollowedPlayer = arguments.player;
        }
        if (!arguments.server.empty()) {
            // RequestOf reads the mode from the arguments, so clearing it in the settings doesn't
            // lose it for the server.
            settings.game.mode.reset();
            settings.game.online.Request = RequestOf(arguments);
        }
        // Changes the settings in place, so it has to come before RunShown receives them.
        AddTools(settings, arguments);
        app::RunShown(settings);
    }
    // After a shutdown signal, the program that reads the output may have ended too, and flushing would fail.
    if (!core::IsShutdownRequested()) {
        core::FlushOutput();
    }
}

/// Checks the arguments that depend on the game's data or on existing files.
static void Check(const app::Arguments& arguments) {
    if (!arguments.profile.empty()) {
        // The valid names are read from the data folder, so a new profile there needs no change
        // here. The error gets the whole list.
        const auto known =
            core::ConsoleConfigReader(core::DataPath("Configs")).Names(shell::PlayerData::ConfigKindFolder);
        if (std::ranges::find(known, arguments.profile) == known.end()) {
            throw core::InvalidChoice("--profile", arguments.profile, known);
        }
    }
    if (!arguments.variant.empty() || !arguments.map.empty()) {
        // The plan is discarded. The call is made so that a variant or map that doesn't fit the
        // mode fails here, before the game starts. Deathmatch stands in for a missing mode, as it
        // does in Run.
        app::PlanMatch({arguments.mode.value_or(game::EGameMode::Deathmatch), arguments.variant, arguments.map});
    }
    // An empty text means that the file can be written. Without a recording, no path is examined.
    if (const std::string fault = arguments.record.empty() ? "" : net::RecordingFile::FaultOf(arguments.record);
        !fault.empty()) {
        throw core::ArgumentError("--record: cannot write '" + arguments.record + "': " + fault);
    }
    // Only a person's game refuses to replace a recording. Headless and timed runs pass this
    // check, so they can be repeated with the same path.
    if (!arguments.record.empty() && IsPlayed(arguments) && std::filesystem::exists(arguments.record)) {
        throw core::ArgumentError("--record: '" + arguments.record + "' already exists");
    }
}

static int ReportFailure(const app::Arguments& arguments, const std::exception& error) {
    // The error is reported in the usual way in any case, and this also yields the exit code. The
    // notice below comes on top of it.
    const int code = core::ReportFailure(Name, error);
    // If the game was started from an icon, there is no terminal that could show the error.
    if (IsPlayed(arguments) && !isatty(STDERR_FILENO) && !core::IsShutdownRequested()) {
        platform::ShowNotice(error.what());
    }
    return code;
}

int main(int count, char** texts) {
    core::ProgramCommit() = app::Commit();
    // Declared outside the try block because the handlers and Run need it. If parsing throws, it
    // still holds the defaults, and ReportFailure decides by those whether to show a notice.
    app::Arguments arguments;
    try {
        arguments = app::ParseArguments({texts + 1, texts + count});
        Check(arguments);
    } catch (const core::ArgumentError& error) {
        return core::ReportArgumentError(Name, error);
    } catch (const std::exception& error) { // e.g. unreadable data
        return ReportFailure(arguments, error);
    }

    try {
        Run(arguments);
    } catch (const std::exception& error) {
        return ReportFailure(arguments, error);
    }
    // Comes after Run has returned and its objects are gone, so that whoever started the program
    // can see that a signal ended it. Without a signal, the program returns 0.
    core::ReraiseShutdownSignal();
    return 0;
}
