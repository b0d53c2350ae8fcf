#pragma once

#include "shell/web/WebClient.h"

namespace content {

/// The spreadsheet in which designers keep their tables.
struct SpreadsheetSettings {
    std::string Url;         // "https://..."; only this machine may use http, which would expose the password
    std::string Spreadsheet; // its id
    std::string Password;
    float Timeout = 20; // seconds
};

/// Downloads the text of one table from the spreadsheet's service, and waits for it. Throws if anything but the whole
/// table arrives.
std::string DownloadTable(const SpreadsheetSettings& settings, const std::string& name);

} // namespace content
