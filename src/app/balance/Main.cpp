#include "app/balance/Evenings.h"
#include "app/balance/Table.h"
#include "core/text/CommandLine.h"

namespace {

struct Arguments {
    app::TableSettings table;
    app::EveningSettings evenings{.evenings = 0};
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"[MATCHES]", "", "for each line of the table (40)",
        [](Arguments& arguments, std::string_view text) { arguments.table.matches = core::ReadCount(text); }},
    {"[MODE]", "", "only lines of modes whose names begin so",
        [](Arguments& arguments, std::string_view text) { arguments.table.part = text; }},
    {"--seed", "N", "of the first match (1); the others follow. Take some that nobody has tuned for",
        [](Arguments& arguments, std::string_view text) {
            arguments.table.firstSeed = arguments.evenings.firstSeed = core::ReadCount(text); }},
    {"--wins", "N", "in place of the table's own lines, print one for each mode after so many victories",
        [](Arguments& arguments, std::string_view text) { arguments.table.wins = core::ReadCount(text); }},
    {"--at-once", "N", "play so many matches side by side (2)",
        [](Arguments& arguments, std::string_view text) { arguments.table.processes = core::ReadCount(text); }},
    {"--evenings", "N", "instead, play so many evenings of eight matches from the very first one on, and tell of each",
        [](Arguments& arguments, std::string_view text) { arguments.evenings.evenings = core::ReadCount(text); }},
    {"--skill", "KIND", "of bots that play as well as the person does, but for who is named in the table (Veteran)",
        [](Arguments& arguments, std::string_view text) { arguments.table.skill = arguments.evenings.skill = text; }},
};
// clang-format on

void Run(const Arguments& arguments) {
    if (arguments.evenings.evenings > 0) {
        app::PlayEvenings(arguments.evenings);
    } else {
        app::PrintTable(arguments.table);
    }
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("fracas-balance",
                            "Lets players of several skills play matches after so many victories, and tells how they "
                            "fare and what it pays.",
                            Options, {texts + 1, texts + count}, Run);
}
