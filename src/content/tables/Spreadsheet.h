#pragma once

#include "shell/web/WebClient.h"

namespace content {

/// The spreadsheet in which designers keep their tables.
struct SpreadsheetSettings {
    std::string Url;         // "https://..."; http would expose the password, so it is only allowed for this machine
    std::string Spreadsheet; // the spreadsheet's id
    std::string Password;
    float Timeout = 20; // seconds
};

/// Downloads a table from the spreadsheet's service and returns its text. Throws if anything but the whole table
/// arrives.
std::string DownloadTable(const SpreadsheetSettings& settings, const std::string& name);

} // namespace content
