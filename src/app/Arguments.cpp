/*
 * Turns the command line into an Arguments value, and writes the help text from the same table of
 * options, so that the two can't disagree about which options exist. ParseArguments hands the
 * table to core::ReadOptions, and each row brings a function that stores its option in the
 * Arguments. Rules that involve several options are checked after that, when all values are known.
 * Defaults are filled in last, because some rules take a value that is set as a sign that its
 * option was given. Input that breaks a rule ends in an exception, so the caller never gets a
 * half-checked result.
 */
#include "app/Arguments.h"

#include "core/text/CommandLine.h"
#include "core/text/Languages.h"
#include "game/online/NetworkHelper.h"
#include "match/GameModeHelper.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <string_view>

namespace app {

namespace {

using core::ReadCount;
using core::ReadInteger;
using core::ReadPositive;

struct Option {
    std::string_view group; // heading in the help text
    std::string_view name;
    std::string_view value; // placeholder for the option's value; empty if it takes none
    bool isForScreenshots;  // can't be used with --headless
    std::string_view help;
    // A plain function pointer, so the lambdas in the table can't capture anything; whatever they
    // read goes into the Arguments they are given.
    void (*read)(Arguments& arguments, std::string_view value);
};

// Both ends of the range are allowed: 1 and 10 pass, 0 and 11 throw. The message takes its limit
// from the constant, but the help text in the table repeats it and must be changed along with it.
int32_t ReadPlayer(std::string_view text) {
    constexpr int32_t Last = 10;
    const int32_t player = ReadInteger(text);
    if (player < 1 || player > Last) {
        throw core::ArgumentError("'" + std::string(text) + "' must be from 1 to " + std::to_string(Last));
    }
    return player;
}

// Compares the whole word including its case, so 'Eyes' is refused. A new view must be added to
// the condition, to the choices for the message and to the help text.
std::string ReadView(std::string_view text) {
    if (text != "eyes" && text != "shoulder" && text != "free") {
        throw core::InvalidChoice(text, {"eyes", "shoulder", "free"});
    }
    return std::string(text);
}

// An empty name must not get through, because the checks on combinations take an empty string to
// mean that the option wasn't given.
std::string ReadFile(std::string_view text) {
    if (text.empty()) {
        throw core::ArgumentError("the file name is empty");
    }
    return std::string(text);
}

/// Reads a position in metres, followed by the yaw (positive to the right) and pitch (positive downwards) in degrees.
std::array<float, 5> ReadPlace(std::string_view text) {
    std::array<float, 5> position{};
    for (float& number : position) {
        // Takes the text up to the next comma, or all of it if there is none. With too few numbers
        // the part is empty in the end, and the conversion below fails.
        const std::string_view part = text.substr(0, text.find(','));
        const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
        // The number must use up the whole part, which refuses '1x'. A leading space or plus sign
        // fails as well. from_chars accepts 'inf' and 'nan', which isfinite then turns away.
        if (error != std::errc() || end != part.data() + part.size() || !std::isfinite(number)) {
            throw core::ArgumentError("invalid number '" + std::string(part) + "' (expected X,Y,Z,YAW,PITCH)");
        }
        // Drops the part and its comma: '1,2,3,90,0' becomes '2,3,90,0'. The last part has no
        // comma after it, and the minimum keeps remove_prefix within the text, as going beyond its
        // end is undefined.
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
    // After five numbers nothing may be left: '1,2,3,4,5,6' still has '6' here.
    if (!text.empty()) {
        throw core::ArgumentError("too many numbers (expected X,Y,Z,YAW,PITCH)");
    }
    return position;
}

/// Reads "HOST" or "HOST:PORT".
void ReadServer(Arguments& arguments, std::string_view text) {
    const size_t colon = text.find(':');
    // A port is split off only at a single colon in a text without a slash: 'example:7000' gives
    // 'example' and '7000'. Otherwise the whole text goes to ReadHostName, so '::1' or a web
    // address is judged in one piece instead of being cut at a colon.
    const bool hasPort = std::ranges::count(text, ':') == 1 && text.find('/') == text.npos;
    arguments.server = core::ReadHostName(hasPort ? text.substr(0, colon) : text);
    // NetworkSettings supplies the port if the text has none.
    arguments.serverPort = hasPort ? core::ReadPort(text.substr(colon + 1)) : game::NetworkSettings().ServerPort;
}

// Looks the word up among the modes that GameModeHelper lists, so a mode added there is accepted
// without a change here. The words gathered on the way are needed only if none matches, and by
// then the list is complete.
game::EGameMode ReadMode(std::string_view text) {
    std::vector<std::string> words;
    for (const match::PlayableMode& mode : match::GameModeHelper::GetAllModes()) {
        if (mode.CommandLineName == text) {
            return mode.Mode;
        }
        words.emplace_back(mode.CommandLineName);
    }
    throw core::InvalidChoice(text, words);
}

std::string ReadLanguage(std::string_view text) {
    std::vector<std::string> names = core::Languages::Shared().Names();
    // Adds MadeUp to the accepted names, which also puts it among the choices in the message about
    // a wrong name.
    names.emplace_back(core::Languages::MadeUp);
    if (std::ranges::find(names, text) == names.end()) {
        throw core::InvalidChoice(text, names);
    }
    return std::string(text);
}

constexpr std::string_view Playing = "Playing";
constexpr std::string_view Online = "Online";
constexpr std::string_view Headless = "Matches without graphics";
constexpr std::string_view Recordings = "Recordings";
constexpr std::string_view Screenshots = "Screenshots";
constexpr std::string_view Testing = "Testing";

// clang-format off
constexpr Option Options[] = {
    {Playing,     "--mode",       "NAME", false, "deathmatch, solo, domination, gunfight, royale or tutorial (default: deathmatch)",
        [](Arguments& arguments, std::string_view value) { arguments.mode = ReadMode(value); }},
    {Playing,     "--variant",    "NAME", false, "blitz, chaos, killzone or hill, depending on the mode (default: core; needs --mode)",
        [](Arguments& arguments, std::string_view value) { arguments.variant = value; }},
    {Playing,     "--map",        "NAME", false, "Arena or Depot (default: random; in a window, needs --mode)",
        [](Arguments& arguments, std::string_view value) { arguments.map = value; }},
    {Playing,     "--language",   "NAME", true,  "a language in data/Languages, or MadeUp to find texts that don't fit (default: as in the settings)",
        [](Arguments& arguments, std::string_view value) { arguments.language = ReadLanguage(value); }},
    {Playing,     "--aim-help",   "",     true,  "turn on aim assist, which is off by default with a mouse",
        [](Arguments& arguments, std::string_view) { arguments.helpsToAim = true; }},
    {Playing,     "--touch",      "",     true,  "show the touch controls and use the mouse as a finger",
        [](Arguments& arguments, std::string_view) { arguments.isTouch = true; }},
    {Online,      "--join",       "HOST", false, "join the server at HOST[:PORT], a name or IPv4 address; with --headless, a bot plays for you",
        [](Arguments& arguments, std::string_view value) { ReadServer(arguments, value); }},
    {Headless,    "--headless",   "",     false, "run a match without graphics",
        [](Arguments& arguments, std::string_view) { arguments.isHeadless = true; }},
    {Headless,    "--series",     "N",    false, "play N matches per mode and print a summary (needs --headless)",
        [](Arguments& arguments, std::string_view value) { arguments.series = ReadCount(value); }},
    {Headless,    "--tally",      "",     false, "print each player's results and frame times at the end (needs --headless)",
        [](Arguments& arguments, std::string_view) { arguments.printsTally = true; }},
    {Headless,    "--idle",       "",     false, "make the first player a person who does nothing (needs --headless)",
        [](Arguments& arguments, std::string_view) { arguments.hasIdlePerson = true; }},
    {Headless,    "--hover",      "",     false, "keep that player flying (needs --idle)",
        [](Arguments& arguments, std::string_view) { arguments.hovers = true; }},
    {Headless,    "--wins",       "N",    false, "treat the first player as a beginner with N wins (needs --headless)",
        [](Arguments& arguments, std::string_view value) { arguments.wins = ReadInteger(value, 0); }},
    {Recordings,  "--record",     "FILE", false, "record the match to FILE",
        [](Arguments& arguments, std::string_view value) { arguments.record = ReadFile(value); }},
    {Recordings,  "--states",     "",     false, "record the state of the match instead of players' inputs (needs --record)",
        [](Arguments& arguments, std::string_view) { arguments.recordsStates = true; }},
    {Recordings,  "--replay",     "FILE", false, "play back a recorded match",
        [](Arguments& arguments, std::string_view value) { arguments.replay = ReadFile(value); }},
    {Recordings,  "--from",       "N",    true,  "fast-forward to second N (needs --replay and a window)",
        [](Arguments& arguments, std::string_view value) { arguments.from = ReadPositive(value); }},
    {Screenshots, "--offscreen",  "",     true,  "draw without a display",
        [](Arguments& arguments, std::string_view) { arguments.isOffscreen = true; }},
    {Screenshots, "--screenshot", "FILE", true,  "save the last frame as a PNG",
        [](Arguments& arguments, std::string_view value) { arguments.screenshot = ReadFile(value); }},
    {Screenshots, "--seconds",    "N",    false, "seconds of game time to run (default: 2; with --headless, the whole match)",
        [](Arguments& arguments, std::string_view value) { arguments.seconds = ReadPositive(value); }},
    {Screenshots, "--size",       "WxH",  true,  "image size in pixels (default: 1280x720)",
        [](Arguments& arguments, std::string_view value) { std::tie(arguments.width, arguments.height) = core::ReadSize(value); }},
    {Screenshots, "--menu",       "",     true,  "show the menu instead of a match (needs --offscreen or --screenshot)",
        [](Arguments& arguments, std::string_view) { arguments.showsMenu = true; }},
    {Screenshots, "--view",       "FROM", true,  "camera: eyes, shoulder or free (default: eyes)",
        [](Arguments& arguments, std::string_view value) { arguments.view = ReadView(value); }},
    {Screenshots, "--player",     "N",    true,  "player to follow, from 1 to 10 (default: you)",
        [](Arguments& arguments, std::string_view value) { arguments.player = ReadPlayer(value); }},
    {Screenshots, "--place",      "POSE", true,  "take the screenshot from X,Y,Z,YAW,PITCH; repeat for a sheet of pictures (needs --screenshot)",
        [](Arguments& arguments, std::string_view value) { arguments.positions.push_back(ReadPlace(value)); }},
    {Screenshots, "--press",      "NAME", true,  "press a control before the screenshot, e.g. settings or Escape; can be repeated (needs --screenshot)",
        [](Arguments& arguments, std::string_view value) { arguments.presses.emplace_back(value); }},
    {Screenshots, "--windows",    "",     true,  "show all menu windows on one sheet (needs --menu and --screenshot)",
        [](Arguments& arguments, std::string_view) { arguments.showsWindows = true; }},
    {Screenshots, "--panels",     "",     true,  "show all debug panels on one sheet (needs --debug and --screenshot)",
        [](Arguments& arguments, std::string_view) { arguments.showsPanels = true; }},
    {Testing,     "--seed",       "N",    false, "random seed (default: 1; in a window, a new one for each match)",
        [](Arguments& arguments, std::string_view value) { arguments.seed = ReadInteger(value); }},
    {Testing,     "--profile",    "NAME", true,  "use a sample player, e.g. \"Level 20\" or Everything, without saving progress",
        [](Arguments& arguments, std::string_view value) { arguments.profile = value; }},
    {Testing,     "--debug",      "",     true,  "show debug panels (F3 hides them)",
        [](Arguments& arguments, std::string_view) { arguments.isDebug = true; }},
    {Testing,     "--loopback",   "",     true,  "show the match as online players and replays see it (needs --mode)",
        [](Arguments& arguments, std::string_view) { arguments.isReplicated = true; }},
    {Testing,     "--physics",    "",     true,  "show collision shapes",
        [](Arguments& arguments, std::string_view) { arguments.showsPhysics = true; }},
};
// clang-format on

/// Throws if an option needs another one that is missing, or if options can't be combined.
void CheckTogether(const Arguments& all, bool isTimed) {
    // A combination that isn't allowed: isThere tells whether the arguments contain it, and reason
    // is the message for it.
    struct Fault {
        bool isThere;
        const char* reason;
    };
    // A series of 0 and an empty file name stand for options that weren't given.
    const bool isSeries = all.series > 0;
    const bool hasPicture = !all.screenshot.empty();
    // All conditions are worked out before the first true one is reported, so the order decides
    // the message: '--series 3 --tally' without --headless complains about --tally, which stands
    // further up. Each condition must therefore be valid to evaluate whatever the others say.
    const Fault faults[] = {
        {all.isHeadless && all.mode == game::EGameMode::Tutorial, "--mode tutorial can't be used with --headless"},
        {all.printsTally && !all.isHeadless, "--tally needs --headless"},
        {all.hasIdlePerson && !all.isHeadless, "--idle needs --headless"},
        {all.hovers && !all.hasIdlePerson, "--hover needs --idle"},
        {all.hasIdlePerson && all.wins, "--idle can't be combined with --wins"},
        {!all.server.empty() && (isSeries || all.hasIdlePerson), "--join can't be combined with --series or --idle"},
        {isSeries && !all.isHeadless, "--series needs --headless"},
        {all.wins && !all.isHeadless, "--wins needs --headless"},
        {isSeries && (all.printsTally || all.seconds > 0), "--series can't be combined with --tally or --seconds"},
        {!all.positions.empty() && !hasPicture, "--place needs --screenshot"},
        {!all.presses.empty() && !hasPicture, "--press needs --screenshot"},
        {all.showsWindows && !(all.showsMenu && hasPicture), "--windows needs --menu and --screenshot"},
        {all.showsPanels && !(all.isDebug && hasPicture), "--panels needs --debug and --screenshot"},
        {!all.profile.empty() && !all.showsMenu && (isTimed || all.mode || !all.server.empty() || !all.replay.empty()),
         "--profile starts in the menu: add --menu for a screenshot, and leave out options that start a match"},
        {all.seconds > 0 && !isTimed, "--seconds needs --headless, --offscreen or --screenshot"},
        {all.showsMenu && (!isTimed || all.mode || !all.map.empty()),
         "--menu needs --offscreen or --screenshot, and can't be combined with --mode or --map"},
        {!all.variant.empty() && !all.mode, "--variant needs --mode"},
        {all.recordsStates && all.record.empty(), "--states needs --record"},
        {!all.record.empty() && (isSeries || all.showsMenu), "--record can't be combined with --series or --menu"},
        {!all.record.empty() && all.wins, "--record can't be combined with --wins"},
        {all.from > 0 && (all.replay.empty() || isTimed), "--from needs --replay and a window"},
        {!all.replay.empty() && (all.mode || !all.map.empty() || !all.record.empty() || isSeries || all.showsMenu ||
                                 all.hasIdlePerson || !all.server.empty() || all.wins || all.seed != 0),
         "--replay can't be combined with options that choose or record a match"},
        {all.isReplicated && (!all.mode || all.mode == game::EGameMode::Tutorial),
         "--loopback needs a --mode other than tutorial"},
        {all.isReplicated && all.mode == game::EGameMode::BattleRoyale, "--loopback does not support battle royale"},
        {!all.map.empty() && !isTimed && !all.mode, "in a window, --map needs --mode"}};
    const auto fault = std::ranges::find_if(faults, &Fault::isThere);
    if (fault != std::end(faults)) {
        throw core::ArgumentError(fault->reason);
    }
}

} // namespace

Arguments ParseArguments(std::span<const char* const> texts) {
    Arguments arguments;
    // Help wins over everything else: nothing is read or checked, so a help option works even next
    // to a wrong one. The caller has to look at isHelp first, as the other fields keep their
    // initial values.
    if (std::ranges::any_of(texts, core::IsHelpOption)) {
        arguments.isHelp = true;
        return arguments;
    }
    // Fills the arguments and also returns the rows that were used, which the next check needs to
    // tell what was given.
    const auto used = core::ReadOptions(Options, texts, arguments);
    // Goes by the flag in the table, so a new option marked there is refused with --headless
    // without a rule of its own in CheckTogether.
    const auto screenshotOption = std::ranges::find_if(used, &Option::isForScreenshots);
    if (arguments.isHeadless && screenshotOption != used.end()) {
        throw core::ArgumentError(std::string((*screenshotOption)->name) + " can't be used with --headless");
    }
    // Anything but a normal window counts as timed: a headless match, drawing without a display,
    // or a run that ends in a screenshot. CheckTogether needs this to tell whether options such as
    // --seconds or --from make sense.
    const bool isTimed = arguments.isHeadless || arguments.isOffscreen || !arguments.screenshot.empty();
    // Must run before the defaults are filled in. The rule for --replay refuses a seed other than
    // 0, so setting the seed to 1 first would turn away every replay that is drawn for a
    // screenshot.
    CheckTogether(arguments, isTimed);
    // A headless run keeps 0, which stands for the whole match according to the help text.
    if (isTimed && !arguments.isHeadless && arguments.seconds == 0) {
        arguments.seconds = 2; // the loading screen has gone by then
    }
    // In a window the seed stays 0, for which the help text promises a new one in each match.
    if (isTimed && arguments.seed == 0) {
        arguments.seed = 1;
    }
    return arguments;
}

std::string HelpText() {
    return core::HelpOn("fracas", Options, "A first-person shooter. Without options, the game opens in a window.");
}

} // namespace app
