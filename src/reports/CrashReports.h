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

/// From now on a crash of this program leaves its signal and the calls that led to it in this file.
void KeepCrashReport(const std::filesystem::path& file);
/// What an earlier run left there. The file goes.
std::optional<CrashReport> TakeCrashReport(const std::filesystem::path& file);

} // namespace reports
