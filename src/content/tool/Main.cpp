#include "content/Arsenal.h"
#include "content/Balance.h"
#include "content/Bots.h"
#include "content/Files.h"
#include "content/Progress.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/logging/EngineLogger.h"

#include <fmt/core.h>

#include <exception>

/// Writes the game's configuration from the maps and tables in this program's source, and
/// shows how deadly the weapons are, and how players get on.
int main(int argc, char** argv) {
    const bool listsBots = argc == 3 && argv[2] == std::string_view("--bots");
    if (argc != 2 && !listsBots) {
        fmt::print(stderr, "usage: fracas-content FOLDER [--bots]   (the repository's is data/Configs)\n"
                           "  --bots   list the kinds of bots, too, for a spreadsheet\n");
        return 2;
    }
    try {
        for (const std::string& path : content::WriteFiles(content::MakeFiles(), argv[1])) {
            fmt::print("{}\n", path);
        }
        for (const auto& [path, bytes] : content::ReadFiles(argv[1])) {
            if (content::IsKeptByHand(bytes)) {
                fmt::print("{} is kept by hand\n", path);
            }
        }
        fmt::print("\n{}", content::BalanceTable(content::Arsenal()));
        core::ConsoleConfigReader records(argv[1]);
        fmt::print("\n{}", content::ProgressTable(records));
        if (listsBots) {
            core::Logger::SetLogger(std::make_shared<core::EngineLogger>(core::WriteToTerminal));
            content::BotModels().Print();
        }
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
