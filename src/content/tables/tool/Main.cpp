/*
 * Prints one spreadsheet table to standard output. The options fill in the address, the
 * spreadsheet and the table's name, then Run adds the password from the environment and calls
 * content::DownloadTable. No option sets the timeout, so the default from SpreadsheetSettings
 * applies.
 */
#include "content/tables/Spreadsheet.h"
#include "core/text/CommandLine.h"

#include <cstdlib>

namespace {

struct Arguments {
    content::SpreadsheetSettings source;
    std::string table;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"ADDRESS",     "", "URL of the service, https://...",
        [](Arguments& arguments, std::string_view text) { arguments.source.Url = text; }},
    {"SPREADSHEET", "", "id of the spreadsheet",
        [](Arguments& arguments, std::string_view text) { arguments.source.Spreadsheet = text; }},
    {"TABLE",       "", "name of the table",
        [](Arguments& arguments, std::string_view text) { arguments.table = text; }},
};
// clang-format on

void Run(Arguments& arguments) {
    const char* password = std::getenv("FRACAS_TABLES_PASSWORD");
    // getenv returns null for an unset variable, and a std::string must not be assigned null.
    arguments.source.Password = password ? password : "";
    const std::string table = content::DownloadTable(arguments.source, arguments.table);
    // Writes exactly the table's bytes, without adding a newline.
    std::fwrite(table.data(), 1, table.size(), stdout);
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("fracas-tables",
                            "Prints a table from an online spreadsheet. The password is read from the environment "
                            "variable FRACAS_TABLES_PASSWORD.",
                            Options, {texts + 1, texts + count}, Run);
}
