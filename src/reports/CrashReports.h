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

/// Has a crash of this program, from now on, leave its signal and the calls that led to it in this file.
void KeepCrashReport(const std::filesystem::path& file);
/// Takes what an earlier run left in the file, which goes.
std::optional<CrashReport> TakeCrashReport(const std::filesystem::path& file);

} // namespace reports
