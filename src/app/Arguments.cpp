#include "app/Arguments.h"

#include "core/Errors.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string_view>

namespace app {

namespace {

struct Option {
    std::string_view name;
    std::string_view value; // what stands behind the name, if anything
    bool isForPictures;     // says nothing to a match that is not drawn
    std::string_view help;
    void (*read)(Arguments& arguments, std::string_view value);
};

float ReadPositive(std::string_view text) {
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number) || number <= 0) {
        throw core::ArgumentError("'" + std::string(text) + "' is not a number above 0");
    }
    return number;
}

int32_t ReadWhole(std::string_view text) {
    int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) {
        throw core::ArgumentError("'" + std::string(text) + "' is not a whole number");
    }
    return number;
}

int32_t ReadCount(std::string_view text) {
    const int32_t number = ReadWhole(text);
    if (number < 1) {
        throw core::ArgumentError("'" + std::string(text) + "' is not a whole number above 0");
    }
    return number;
}

void ReadSize(Arguments& arguments, std::string_view text) {
    const size_t cross = std::min(text.find('x'), text.size());
    arguments.width = ReadCount(text.substr(0, cross));
    arguments.height = ReadCount(text.substr(std::min(cross + 1, text.size())));
}

int32_t ReadPlayer(std::string_view text) {
    constexpr int32_t last = 10;
    const int32_t player = ReadWhole(text);
    if (player < 1 || player > last) {
        throw core::ArgumentError("there are players 1 to " + std::to_string(last));
    }
    return player;
}

std::string ReadView(std::string_view text) {
    if (text != "eyes" && text != "shoulder" && text != "free") {
        throw core::ArgumentError("'" + std::string(text) + "' is none of eyes, shoulder, free");
    }
    return std::string(text);
}

core::EGameMode ReadMode(std::string_view text) {
    constexpr std::pair<std::string_view, core::EGameMode> modes[] = {{"deathmatch", core::EGameMode::Deathmatch},
                                                                      {"solo", core::EGameMode::SoloDeathmatch},
                                                                      {"domination", core::EGameMode::Domination},
                                                                      {"gunfight", core::EGameMode::Gunfight}};
    for (const auto& [name, mode] : modes) {
        if (name == text) {
            return mode;
        }
    }
    throw core::ArgumentError("'" + std::string(text) + "' is none of deathmatch, solo, domination, gunfight");
}

// clang-format off
constexpr Option options[] = {
    {"--offscreen",  "",     true,  "draw without a display",
        [](Arguments& arguments, std::string_view) { arguments.isOffscreen = true; }},
    {"--headless",   "",     false, "run without drawing",
        [](Arguments& arguments, std::string_view) { arguments.isHeadless = true; }},
    {"--tally",      "",     false, "tell last how each player fared: with --headless",
        [](Arguments& arguments, std::string_view) { arguments.tellsTally = true; }},
    {"--idle",       "",     false, "let the first player be a person who does nothing: with --headless",
        [](Arguments& arguments, std::string_view) { arguments.hasIdlePerson = true; }},
    {"--series",     "N",    false, "play N matches of each mode, or of one, and tell how they went: with --headless",
        [](Arguments& arguments, std::string_view value) { arguments.series = ReadCount(value); }},
    {"--mode",       "NAME", false, "what to play: deathmatch, solo, domination or gunfight (deathmatch)",
        [](Arguments& arguments, std::string_view value) { arguments.mode = ReadMode(value); }},
    {"--map",        "NAME", false, "where to play: Arena or Depot (any; with --mode, --headless or a picture)",
        [](Arguments& arguments, std::string_view value) { arguments.map = value; }},
    {"--seconds",    "N",    false, "how much game time to run with --headless (to the end), --offscreen or --screenshot (2)",
        [](Arguments& arguments, std::string_view value) { arguments.seconds = ReadPositive(value); }},
    {"--seed",       "N",    false, "what the match's random numbers follow from (1; in a window a new one each time)",
        [](Arguments& arguments, std::string_view value) { arguments.seed = ReadWhole(value); }},
    {"--screenshot", "FILE", true,  "save the last frame as PNG",
        [](Arguments& arguments, std::string_view value) { arguments.screenshot = value; }},
    {"--menu",       "",     true,  "draw the menu instead of a match: with --offscreen or --screenshot",
        [](Arguments& arguments, std::string_view) { arguments.showsMenu = true; }},
    {"--size",       "WxH",  true,  "how large the picture is, in pixels (1280x720)",
        [](Arguments& arguments, std::string_view value) { ReadSize(arguments, value); }},
    {"--view",       "FROM", true,  "see from a player's eyes, shoulder or a free camera (eyes)",
        [](Arguments& arguments, std::string_view value) { arguments.view = ReadView(value); }},
    {"--player",     "N",    true,  "follow one of the ten players; the first is yours (1)",
        [](Arguments& arguments, std::string_view value) { arguments.player = ReadPlayer(value); }},
    {"--aim-help",   "",     true,  "be helped to aim, which is off with a mouse",
        [](Arguments& arguments, std::string_view) { arguments.helpsToAim = true; }},
    {"--debug",      "",     true,  "see what bots know and do; F3 hides it, the arrow keys choose more",
        [](Arguments& arguments, std::string_view) { arguments.isDebug = true; }},
    {"--physics",    "",     true,  "show the physics world's shapes",
        [](Arguments& arguments, std::string_view) { arguments.showsPhysics = true; }},
    {"--help",       "",     false, "show this list",
        [](Arguments& arguments, std::string_view) { arguments.isHelp = true; }},
};
// clang-format on

} // namespace

Arguments ParseArguments(std::span<const char* const> texts) {
    Arguments arguments;
    const Option* forPictures = nullptr;
    for (size_t i = 0; i < texts.size(); ++i) {
        const std::string name = texts[i];
        const Option* option = std::ranges::find(options, name, &Option::name);
        if (option == std::end(options)) {
            throw core::ArgumentError("Unknown argument '" + name + "'");
        }
        if (option->isForPictures) {
            forPictures = option;
        }
        if (option->value.empty()) {
            option->read(arguments, {});
            continue;
        }
        if (++i == texts.size()) {
            throw core::ArgumentError(name + " needs a value: " + name + " " + std::string(option->value));
        }
        try {
            option->read(arguments, texts[i]);
        } catch (const core::ArgumentError& error) {
            throw core::ArgumentError(name + ": " + error.what());
        }
    }
    if (arguments.isHelp) {
        return arguments;
    }
    if (arguments.isHeadless && forPictures) {
        throw core::ArgumentError("--headless draws nothing, so " + std::string(forPictures->name) + " has no use");
    }
    if (arguments.tellsTally && !arguments.isHeadless) {
        throw core::ArgumentError("--tally needs --headless");
    }
    if (arguments.hasIdlePerson && !arguments.isHeadless) {
        throw core::ArgumentError("--idle needs --headless");
    }
    if (arguments.series > 0 && !arguments.isHeadless) {
        throw core::ArgumentError("--series needs --headless");
    }
    if (arguments.series > 0 && (arguments.tellsTally || arguments.seconds > 0)) {
        throw core::ArgumentError("--series plays whole matches and tells no more than its table");
    }
    const bool isTimed = arguments.isHeadless || arguments.isOffscreen || !arguments.screenshot.empty();
    if (!isTimed && arguments.seconds > 0) {
        throw core::ArgumentError("--seconds needs --offscreen, --headless or --screenshot: a window stays open");
    }
    if (arguments.showsMenu && (!isTimed || arguments.mode || !arguments.map.empty())) {
        throw core::ArgumentError("--menu needs --offscreen or --screenshot, and neither --mode nor --map");
    }
    if (!isTimed && !arguments.map.empty() && !arguments.mode) {
        throw core::ArgumentError("--map needs --mode: the menu draws a map for what is chosen there");
    }
    if (isTimed && !arguments.isHeadless && arguments.seconds == 0) {
        arguments.seconds = 2; // the load screen has gone by then
    }
    if (isTimed && arguments.seed == 0) {
        arguments.seed = 1;
    }
    return arguments;
}

std::string HelpText() {
    std::string text = "Usage: fracas [options]\n\n";
    for (const Option& option : options) {
        std::string left = "  " + std::string(option.name) + " " + std::string(option.value);
        left.resize(22, ' ');
        text += left + std::string(option.help) + "\n";
    }
    return text;
}

} // namespace app
