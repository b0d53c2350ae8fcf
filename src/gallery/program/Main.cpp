#include "core/Errors.h"
#include "core/logging/EngineLogger.h"
#include "gallery/Pages.h"
#include "platform/host/Desktop.h"

#include <cstdio>

namespace {

struct Arguments {
    std::string page;
    bool isOffscreen = false;
    std::string screenshot;
    float seconds = 1; // until the screenshot
    int width = 1280;
    int height = 720;
    int quality = 2;
};

constexpr const char* Usage = "Usage: fracas-gallery PAGE [--offscreen] [--screenshot FILE] [--after SECONDS] "
                              "[--size WIDTHxHEIGHT] [--quality LEVEL]\n\n";

Arguments Parse(int count, char** texts) {
    Arguments arguments;
    for (int i = 1; i < count; ++i) {
        const std::string_view text = texts[i];
        const auto value = [&] {
            if (++i == count) {
                throw core::ArgumentError(std::string(text) + " needs a value");
            }
            return std::string(texts[i]);
        };
        if (text == "--help") {
            return {};
        }
        if (text == "--offscreen") {
            arguments.isOffscreen = true;
        } else if (text == "--screenshot") {
            arguments.screenshot = value();
        } else if (text == "--after") {
            arguments.seconds = std::stof(value());
        } else if (text == "--quality") {
            arguments.quality = std::stoi(value());
        } else if (text == "--size") {
            const std::string size = value();
            if (std::sscanf(size.c_str(), "%dx%d", &arguments.width, &arguments.height) != 2 || arguments.width < 1 ||
                arguments.height < 1) {
                throw core::ArgumentError("'" + size + "' is no size like 1280x720");
            }
        } else if (!text.starts_with("-") && arguments.page.empty()) {
            arguments.page = text;
        } else {
            throw core::ArgumentError("Unknown argument '" + std::string(text) + "'");
        }
    }
    return arguments;
}

void ListPages() {
    std::fputs(Usage, stdout);
    for (const gallery::Page& page : gallery::Pages()) {
        std::printf("  %-12s %s\n", std::string(page.name).c_str(), std::string(page.shows).c_str());
    }
}

void Show(const Arguments& arguments) {
    const gallery::Page* page = gallery::FindPage(arguments.page);
    if (!page) {
        throw core::ArgumentError("There is no page '" + arguments.page + "'; without one, all are listed");
    }
    platform::Host host;
    platform::Desktop desktop(host, {.title = "fracas: " + arguments.page,
                                     .width = arguments.width,
                                     .height = arguments.height,
                                     .isOffscreen = arguments.isOffscreen});
    host.Graphics().quality = arguments.quality;
    page->build(host);
    if (arguments.isOffscreen || !arguments.screenshot.empty()) {
        const platform::Picture picture = desktop.RunFor(arguments.seconds);
        if (!arguments.screenshot.empty()) {
            picture.SavePng(arguments.screenshot);
        }
    } else {
        desktop.Run();
    }
}

} // namespace

int main(int count, char** texts) {
    try {
        core::Logger::SetLogger(std::make_shared<core::EngineLogger>(core::WriteToTerminal));
        const Arguments arguments = Parse(count, texts);
        arguments.page.empty() ? ListPages() : Show(arguments);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "fracas-gallery: %s\n", error.what());
        return 1;
    }
    return 0;
}
