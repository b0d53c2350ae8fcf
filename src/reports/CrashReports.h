#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>

namespace reports {

struct CrashReport {
    std::chrono::system_clock::time_point time;
    std::string text;
};

/// Makes the program write the signal and call stack to this file if it crashes.
void KeepCrashReport(const std::filesystem::path& file);
/// Returns the report that an earlier run left in the file, and deletes the file. Returns nullopt if there is none.
std::optional<CrashReport> TakeCrashReport(const std::filesystem::path& file);

} // namespace reports
