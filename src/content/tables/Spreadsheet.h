#pragma once

#include "shell/web/WebClient.h"

namespace content {

/// The place where designers keep their tables.
struct SpreadsheetSettings {
    std::string Url;         // "https://...": no other address gets to know the password, but this machine
    std::string Spreadsheet; // its id
    std::string Password;
    float Timeout = 20; // seconds
};

/// The text of one table, as the spreadsheet's service hands it out. Waits for it. Whatever is not the whole table is
/// an error.
std::string DownloadTable(const SpreadsheetSettings& settings, const std::string& name);

} // namespace content
