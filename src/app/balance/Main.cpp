/*
 * Chooses between two simulations from the command line: a table of results, or a new player's
 * first evenings. The options write into one Arguments object that holds the settings of both, and
 * options that concern both set them together. Run checks the kind of bot before it starts either
 * of them, so that a misspelt name fails at once and not in the middle of a long simulation.
 */
#include "app/balance/Evenings.h"
#include "app/balance/Table.h"
#include "bots/AiModelDatabase.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/text/CommandLine.h"

namespace {

// The zero replaces the default of three evenings in EveningSettings. Run takes zero to mean that
// --evenings was not given, and prints the table.
struct Arguments {
    app::TableSettings table;
    app::EveningSettings evenings{.evenings = 0};
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"[MATCHES]", "", "matches per table row (default: 40)",
        [](Arguments& arguments, std::string_view text) { arguments.table.matches = core::ReadCount(text); }},
    {"[MODE]", "", "only modes whose name starts with MODE",
        [](Arguments& arguments, std::string_view text) { arguments.table.part = text; }},
    {"--variant", "NAME", "another variant of MODE, such as blitz",
        [](Arguments& arguments, std::string_view text) { arguments.table.variant = text; }},
    {"--seed", "N", "random seed of the first match (default: 1); use one that nobody has tuned for",
        [](Arguments& arguments, std::string_view text) {
            // Sets both seeds, because which simulation will run is not known until all options
            // are read.
            arguments.table.firstSeed = arguments.evenings.firstSeed = core::ReadCount(text); }},
    {"--wins", "N", "print one row per mode, for players with N wins",
        [](Arguments& arguments, std::string_view text) { arguments.table.wins = core::ReadCount(text); }},
    {"--at-once", "N", "matches to run in parallel (default: 2)",
        [](Arguments& arguments, std::string_view text) { arguments.table.processes = core::ReadCount(text); }},
    {"--evenings", "N", "simulate a new player's first N evenings of eight matches instead",
        [](Arguments& arguments, std::string_view text) { arguments.evenings.evenings = core::ReadCount(text); }},
    {"--skill", "KIND", "kind of bot that plays as the person (default: Veteran)",
        [](Arguments& arguments, std::string_view text) { arguments.table.skill = arguments.evenings.skill = text; }},
};
// clang-format on

/// Throws an error that lists all kinds of bots if there is none with this name.
void CheckSkill(const std::string& name) {
    // The names come from the same records that define the bots, so a new kind of bot is accepted
    // without a change here.
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    std::vector<std::string> names;
    for (const bots::AiModel& model : records.GetData<bots::AiModelDatabaseAssets>().Models) {
        names.push_back(model.Id.TextId::ToText());
    }
    // The comparison is exact, including upper and lower case: \"veteran\" does not match
    // \"Veteran\".
    if (std::ranges::count(names, name) == 0) {
        throw core::InvalidChoice("--skill", name, names);
    }
}

void Run(const Arguments& arguments) {
    // Checking the table's name is enough for both simulations, because --skill sets both to the
    // same text.
    CheckSkill(arguments.table.skill);
    if (arguments.evenings.evenings > 0) {
        app::PlayEvenings(arguments.evenings);
    } else {
        app::PrintTable(arguments.table);
    }
}

} // namespace

// Skips the first text, which is the name of the program by convention.
int main(int count, char** texts) {
    return core::RunProgram(
        "fracas-balance",
        "Simulates players of different skill after a given number of wins, and reports their results and rewards.",
        Options, {texts + 1, texts + count}, Run);
}
