#include "app/Arguments.h"
#include "app/HeadlessGame.h"
#include "core/Errors.h"

#include <cstdio>
#include <exception>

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
        std::fputs((arguments.isHelp ? app::HelpText() : app::RunHeadless(arguments.seconds, arguments.seed)).c_str(),
                   stdout);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "fracas: %s\n", error.what());
        return failed;
    }
    return 0;
}
