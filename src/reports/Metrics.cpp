/*
 * Turns game events, logged errors and the crash of an earlier run into reports, and appends them
 * to a file as lines of JSON. Reports from SendEvent and from the log watcher meet in
 * MetricsController::Report, which keeps them until the player's consent activates the client, and
 * from then on hands them over directly. Initialize starts the log watcher and waits for the
 * consent; Dispose ends both. The client numbers the sessions and writes the current number into
 * each line.
 */
#include "reports/Metrics.h"

#include "core/config/JsonText.h"
#include "core/logging/EngineLogger.h"
#include "reports/CrashReports.h"

#include <fmt/chrono.h>

#include <fstream>

namespace reports {

namespace {

std::string TimeText(std::chrono::system_clock::time_point time) {
    return fmt::format("{:%Y-%m-%dT%H:%M:%SZ}", fmt::gmtime(std::chrono::system_clock::to_time_t(time)));
}

std::string ToJson(const AnalyticsValue& value) {
    core::JsonWriter writer(false);
    return std::visit(
        [&](const auto& data) {
            using T = std::remove_cvref_t<decltype(data)>;
            if constexpr (std::same_as<T, std::string>) {
                writer.Text(data);
            } else if constexpr (std::same_as<T, int64_t>) {
                writer.Signed(data);
            } else if constexpr (std::same_as<T, bool>) {
                writer.Bool(data);
            } else if constexpr (std::same_as<T, JsonText>) {
                // This text is JSON already. Writer.Text would quote it and so turn an object into
                // a string.
                return data.text;
            } else {
                writer.Number(data);
            }
            return writer.Take();
        },
        value.data);
}

// Builds one line of the file, e.g.
// {"time":"...","session":1,"name":"progress.tutorial","parameters":{"step":2}}. The line break at
// the end belongs to the result.
std::string LineOf(const MetricsReport& report, int session) {
    std::string parameters;
    for (const auto& [name, value] : report.parameters) {
        parameters += (parameters.empty() ? "" : ",") + ToJson(name) + ":" + ToJson(value);
    }
    return "{\"time\":" + ToJson(TimeText(report.time)) + ",\"session\":" + std::to_string(session) +
           ",\"name\":" + ToJson(report.name) + ",\"parameters\":{" + parameters + "}}\n";
}

AnalyticsParameters ErrorParameters(std::string_view condition, std::string_view trace) {
    AnalyticsParameters parameters;
    parameters.Set("condition", condition);
    parameters.Set("stackTrace", trace);
    return parameters;
}

/// Parses a line of the log, skipping its time and level. The line of an exception ends with the place where it was
/// thrown.
AnalyticsParameters ErrorParameters(std::string_view line) {
    constexpr std::string_view Trace = " at:/n  ";
    // The first "] " ends the prefix: "[Error] Disk full" becomes "Disk full". A line without it
    // is kept whole.
    const size_t start = line.find("] ");
    line.remove_prefix(start == line.npos ? 0 : start + 2);
    const size_t trace = line.find(Trace);
    return trace == line.npos ? ErrorParameters(line, {})
                              : ErrorParameters(line.substr(0, trace), line.substr(trace + Trace.size()));
}

} // namespace

bool IsDebugBuild() {
    return FRACAS_IS_DEBUG;
}

const MetricsSettings* MetricsConfig::For(bool isDebugBuild) const {
    const MetricsSettings* found = nullptr;
    for (const MetricsSettings& settings : Builds) {
        // The result points into Builds, so the configuration must outlive its users and the list
        // must not change meanwhile.
        found = settings.IsDebug == isDebugBuild ? &settings : found;
    }
    return found;
}

void FileMetricsClient::Report(const MetricsReport& report) {
    if (!_metrics.StatisticsSending && report.name != MetricsReport::Error) {
        return;
    }
    const std::string line = LineOf(report, _session);
    if (_metrics.Logs && report.name != MetricsReport::Error) { // errors are already in the log
        // Leaves out the line break that LineOf puts at the end.
        core::Logger::Log("Reported {0}", std::string_view(line).substr(0, line.size() - 1));
    }
    // After one failure, this client writes nothing more to the file, but still logs reports.
    if (_settings.file.empty() || _hasFailed) {
        return;
    }
    try {
        Append(line);
    } catch (const std::exception& error) {
        _hasFailed = true; // set before logging: the logged error is reported too, which would fail again
        core::Logger::LogError("Cannot write metrics to {0}: {1}", _settings.file.string(), error.what());
    }
}

void FileMetricsClient::Append(const std::string& line) {
    std::error_code absent;
    // An error here, such as a missing file, means that there is nothing to move away.
    const auto size = std::filesystem::file_size(_settings.file, absent);
    // Each of the two files may take half of the total: with a maxSize of 1048576, the file moves
    // once a line would take it past 524288 bytes. A single longer line is still written whole.
    if (!absent && size + line.size() > _settings.maxSize / 2) {
        std::filesystem::rename(_settings.file, _settings.file.string() + ".old");
    }
    std::filesystem::create_directories(_settings.file.parent_path());
    std::ofstream stream;
    // Must come before open, so that a failure to open the file throws too and reaches the handler
    // in Report.
    stream.exceptions(std::ios::badbit | std::ios::failbit);
    stream.open(_settings.file, std::ios::binary | std::ios::app);
    stream << line;
    // Closed explicitly because the destructor would hide a failure to write the last buffered
    // data.
    stream.close();
}

void FileMetricsClient::ResumeSession() {
    // Clears the start of the pause, so a call without a pause, like the one in Activate, keeps
    // the session. With a timeout of 10 seconds, a pause of 12 seconds turns session 1 into 2.
    const auto start = std::exchange(_pauseStart, {});
    if (start && std::chrono::steady_clock::now() - *start > std::chrono::seconds(_metrics.SessionTimeoutSec)) {
        ++_session;
    }
}

void MetricsController::Initialize() {
    if (!IsEnabled()) {
        _waiting.clear();
        return;
    }
    if (_settings->ExceptionsReporting) {
        // Starts before the consent is checked, so that early errors wait in the list as well.
        ReportErrors();
    }
    if (_consent.IsGiven()) {
        Activate();
    } else {
        _consent.OnGiven.Subscribe(_subscriptions, [this] { Activate(); });
    }
}

void MetricsController::Activate() {
    // The consent may be announced again, but the client must be activated only once.
    if (std::exchange(_isActive, true)) {
        return;
    }
    _client.Activate(*_settings);
    if (_settings->ExceptionsReporting && !_crashFile.empty()) {
        // The old report must be taken before KeepCrashReport claims the same file for this run.
        // As _isActive is already set, the crash goes straight to the client, ahead of the waiting
        // reports.
        if (const auto crash = TakeCrashReport(_crashFile)) {
            Report(MetricsReport::Error,
                   ErrorParameters("Crash", core::Format("Time: {0}\nText: {1}", TimeText(crash->time), crash->text)));
        }
        KeepCrashReport(_crashFile);
    }
    for (const MetricsReport& report : std::exchange(_waiting, {})) {
        _client.Report(report);
    }
    _client.ResumeSession();
}

void MetricsController::ReportErrors() {
    _errorReporting = std::make_shared<bool>();
    core::WatchEngineLog(
        [this, errorReporting = std::weak_ptr(_errorReporting)](core::EEngineLogEntry entry, std::string_view line) {
            if (entry == core::EEngineLogEntry::Error || entry == core::EEngineLogEntry::Exception) {
                // Reports later instead of inside the log call, since reporting can itself write
                // to the log. The line is copied because the view needn't last that long.
                _scheduler.Post([this, errorReporting, text = std::string(line)] {
                    // A task that was posted before Dispose can still run after it; the expired
                    // pointer keeps it from using the controller.
                    if (!errorReporting.expired()) {
                        Report(MetricsReport::Error, ErrorParameters(text));
                    }
                });
            }
        });
}

void MetricsController::SendEvent(const std::string& eventName, const AnalyticsParameters& parameters) {
    if (IsEnabled()) {
        Report(eventName, parameters);
    }
}

void MetricsController::Report(const std::string& name, const AnalyticsParameters& parameters) {
    // Takes the time now, so a report that waits for consent keeps the time of its event.
    MetricsReport report{std::chrono::system_clock::now(), name, parameters};
    if (_isActive) {
        _client.Report(report);
    } else if (_waiting.size() < MaxPending) {
        _waiting.push_back(std::move(report));
    }
}

void MetricsController::OnApplicationPause(bool isPaused, float) {
    // While inactive, _isPaused stays unchanged, so the end of a pause that began before
    // activation is ignored, as are repeated notices of the same state.
    if (!_isActive || std::exchange(_isPaused, isPaused) == isPaused) {
        return;
    }
    isPaused ? _client.PauseSession() : _client.ResumeSession();
}

void MetricsController::Dispose() {
    if (_errorReporting) {
        core::WatchEngineLog(nullptr);
        // Makes error reports that are already posted do nothing.
        _errorReporting.reset();
    }
    _subscriptions.End();
}

} // namespace reports
