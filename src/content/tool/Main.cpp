/*
 * Regenerates the configuration files in a folder, then reports on the result. Run writes first
 * and reads the folder again afterwards, so the list of hand-edited files and the balance and
 * progress tables describe what is now on disk. With --words it only prints the accepted values
 * and writes nothing.
 */
#include "content/AllowedValues.h"
#include "content/Balance.h"
#include "content/Bots.h"
#include "content/Files.h"
#include "content/Progress.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/logging/EngineLogger.h"
#include "core/text/CommandLine.h"
#include "storage/StoredSettings.h"

#include <fmt/core.h>

#include <optional>

namespace {

struct Arguments {
    std::string folder = core::DataPath("Configs");
    // Unset means that --words was not given, which differs from an empty record name.
    std::optional<std::string> record;
    bool listsBots = false;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"[FOLDER]", "", "output folder (default: the game's data/Configs)",
        [](Arguments& arguments, std::string_view text) { arguments.folder = text; }},
    {"--words", "RECORD", "list the values that a record accepts, e.g. Quests or Scenery/Arena",
        [](Arguments& arguments, std::string_view text) { arguments.record = text; }},
    {"--bots", "", "also list the kinds of bots, for a spreadsheet",
        [](Arguments& arguments, std::string_view) { arguments.listsBots = true; }},
};
// clang-format on

void Run(const Arguments& arguments) {
    if (arguments.record) {
        // Returning here also means that --bots has no effect together with --words.
        return fmt::print("{}", content::AllowedValuesOf(*arguments.record));
    }
    // The files already in the folder are the input of MakeFiles, so they must be read before
    // WriteFiles changes them.
    const content::WrittenFiles written = content::WriteFiles(content::MakeFiles(content::ReadFiles(arguments.folder)),
                                                              arguments.folder, storage::UserFile("replaced"));
    for (const std::string& path : written.changed) {
        fmt::print("{}\n", path);
    }
    // The path is empty if there are no copies to point to.
    if (!written.copies.empty()) {
        fmt::print("The previous versions are in {}.\n", written.copies.string());
    }
    // Checks every file that ReadFiles returns, not just those in `written.changed`, so a kept
    // file is named on each run.
    for (const auto& [path, bytes] : content::ReadFiles(arguments.folder)) {
        if (content::IsEditedByHand(bytes)) {
            fmt::print("{} is edited by hand and was kept\n", path);
        }
    }
    core::ConsoleConfigReader records(arguments.folder);
    fmt::print("\n{}", content::BalanceTable(records));
    fmt::print("\n{}", content::ProgressTable(records));
    if (arguments.listsBots) {
        // The logger is set before the bots are printed, and only in this branch.
        core::Logger::SetLogger(std::make_shared<core::EngineLogger>(core::WriteToTerminal));
        content::BotModels().Print();
    }
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram(
        "fracas-content",
        "Generates the game's configuration from the source, and reports weapon balance and player progress.", Options,
        {texts + 1, texts + count}, Run);
}
