#include "content/tables/Spreadsheet.h"
#include "core/Errors.h"

#include <cstdio>
#include <cstdlib>
#include <exception>

/// Prints a table that designers keep in the web. The password comes from the environment, where no list of programs
/// shows it.
int main(int argc, char** argv) {
    constexpr const char* PasswordVariable = "FRACAS_TABLES_PASSWORD";
    if (argc != 4) {
        std::fprintf(stderr, "usage: %s=... fracas-tables ADDRESS SPREADSHEET TABLE > FILE\n", PasswordVariable);
        return 2;
    }
    try {
        const char* password = std::getenv(PasswordVariable);
        const std::string table = content::DownloadTable(
            {.Url = argv[1], .Spreadsheet = argv[2], .Password = password ? password : ""}, argv[3]);
        if (std::fwrite(table.data(), 1, table.size(), stdout) != table.size() || std::fflush(stdout) != 0) {
            throw core::Error("The table can't be written.");
        }
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
