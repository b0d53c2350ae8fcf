/*
 * Turns the command line into one of three actions: saving pictures of items, listing the pages,
 * or showing a page. Options are parsed into a plain struct by small functions in a table, and the
 * struct is then passed to the function that does the work. A page is shown in a window until it
 * ends, or drawn for a set time and optionally saved. Wrong input is reported by throwing.
 */
#include "core/logging/EngineLogger.h"
#include "core/text/CommandLine.h"
#include "gallery/Pages.h"
#include "gallery/ScreenShoot.h"
#include "platform/host/Desktop.h"

namespace {

// The initial values hold for options that aren't given. A null page means that none was named; an
// unknown name never gets this far.
struct Arguments {
    const gallery::Page* page = nullptr;
    bool isOffscreen = false;
    std::string screenshot;
    std::string things;
    float seconds = 1;
    std::pair<int, int> size{1280, 720};
    int quality = 2;
};

// Throws for an unknown name, so that a typing error isn't mistaken for a missing page, which
// would list all pages.
const gallery::Page* ReadPage(std::string_view name) {
    const gallery::Page* page = gallery::FindPage(name);
    return page ? page : throw core::ArgumentError("there is no page '" + std::string(name) + "'");
}

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"[PAGE]",       "",        "page to show; without it, lists all pages",
        [](Arguments& arguments, std::string_view text) { arguments.page = ReadPage(text); }},
    {"--offscreen",  "",        "draw without a display",
        [](Arguments& arguments, std::string_view) { arguments.isOffscreen = true; }},
    {"--screenshot", "FILE",    "save the last frame as a PNG",
        [](Arguments& arguments, std::string_view text) { arguments.screenshot = text; }},
    {"--things",     "FOLDER",  "save a picture of each weapon and item to FOLDER, with a transparent background",
        [](Arguments& arguments, std::string_view text) { arguments.things = text; }},
    {"--after",      "SECONDS", "seconds to wait before the screenshot (default: 1)",
        [](Arguments& arguments, std::string_view text) { arguments.seconds = core::ReadPositive(text); }},
    {"--size",       "WxH",     "image size in pixels (default: 1280x720)",
        [](Arguments& arguments, std::string_view text) { arguments.size = core::ReadSize(text); }},
    {"--quality",    "LEVEL",   "graphics quality from 0 to 3 (default: 2)",
        [](Arguments& arguments, std::string_view text) { arguments.quality = core::ReadInteger(text, 0, platform::Graphics::QualityLevels - 1); }},
};
// clang-format on

void Run(const Arguments& arguments) {
    // Comes first and needs no page. If a page or a screenshot is requested as well, it is
    // ignored; the size applies to each picture.
    if (!arguments.things.empty()) {
        gallery::ScreenShoot(arguments.things, {arguments.size.first, arguments.size.second});
        return;
    }
    // Must precede the listing below, which would otherwise run and silently save no screenshot.
    if (!arguments.page && !arguments.screenshot.empty()) {
        throw core::Error("--screenshot needs a PAGE");
    }
    if (!arguments.page) {
        for (const gallery::Page& page : gallery::Pages()) {
            // Pads the names to 12 characters to align the descriptions. The copies are there
            // because printf needs text that ends in a null character, which a string_view doesn't
            // promise.
            std::printf("  %-12s %s\n", std::string(page.name).c_str(), std::string(page.shows).c_str());
        }
        return;
    }
    // Declared before the desktop, which uses it and is therefore destroyed first.
    platform::Host host;
    // Fitting to the display is left out for a screenshot, whose size should be the requested one.
    platform::Desktop desktop(host, {.title = "fracas: " + std::string(arguments.page->name),
                                     .width = arguments.size.first,
                                     .height = arguments.size.second,
                                     .fitsDisplay = arguments.screenshot.empty(),
                                     .isOffscreen = arguments.isOffscreen});
    host.Graphics().quality = arguments.quality;
    arguments.page->build(host);
    // Without a display, nobody could close the page, so it runs for the given seconds even if no
    // picture is saved. With a screenshot, the same happens in a window.
    if (arguments.isOffscreen || !arguments.screenshot.empty()) {
        const platform::Bitmap picture = desktop.RunFor(arguments.seconds);
        if (!arguments.screenshot.empty()) {
            picture.SavePng(arguments.screenshot);
        }
    } else {
        desktop.Run();
    }
}

} // namespace

int main(int count, char** texts) {
    // Set before anything else, so that messages from parsing and start-up reach the terminal too.
    core::Logger::SetLogger(std::make_shared<core::EngineLogger>(core::WriteToTerminal));
    // Skips the first text, which is the program's name by convention.
    return core::RunProgram("fracas-gallery", "Shows what the engine and the HUD can do, one page at a time.", Options,
                            {texts + 1, texts + count}, Run);
}
