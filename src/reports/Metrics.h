#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "core/runtime/Event.h"
#include "core/runtime/Scheduler.h"
#include "reports/Analytics.h"

#include <chrono>
#include <filesystem>

// Sends reports about the game to a service. Nothing is collected unless the configuration has a key, and nothing is
// sent before the player has agreed.

namespace reports {

/// The settings for one kind of build.
struct MetricsSettings {
    bool IsDebug = false;
    std::string Key; // without a key, there are no reports
    bool ExceptionsReporting = true;
    uint32_t SessionTimeoutSec = 10; // a longer pause begins a new session
    bool LocationTracking = false;   // has no effect: the game never determines the player's location
    bool Logs = true;                // reports are also logged
    bool StatisticsSending = true;   // if false, only errors are reported
    // Whether the first start counts as an update, for services that count new players. Has no effect on reports that
    // are written to a file.
    bool HandleFirstActivationAsUpdate = false;
};
BOOST_DESCRIBE_STRUCT(MetricsSettings, (),
                      (IsDebug, Key, ExceptionsReporting, SessionTimeoutSec, LocationTracking, Logs, StatisticsSending,
                       HandleFirstActivationAsUpdate))

/// The record "MetricsConfig": the settings for each kind of build.
struct MetricsConfig {
    static constexpr const char* ConfigName = "MetricsConfig";

    std::vector<MetricsSettings> Builds{{.IsDebug = true}, {}};

    /// Returns the settings for this type of build, or null if there are none. If several entries match, the last one
    /// wins.
    const MetricsSettings* For(bool isDebugBuild) const;
};
BOOST_DESCRIBE_STRUCT(MetricsConfig, (), (Builds))

/// Whether the program was configured as a debug build.
bool IsDebugBuild();

/// Whether the player has agreed to reports.
class IReportsConsent {
public:
    virtual ~IReportsConsent() = default;
    virtual bool IsGiven() const = 0;

    core::Event<> OnGiven;
};

struct MetricsReport {
    static constexpr const char* Error = "error";

    std::chrono::system_clock::time_point time;
    std::string name;
    AnalyticsParameters parameters;
};

/// A service that receives reports.
class IMetricsClient {
public:
    virtual ~IMetricsClient() = default;
    /// Called once, before all other functions.
    virtual void Activate(const MetricsSettings& settings) = 0;
    virtual void Report(const MetricsReport& report) = 0;
    virtual void PauseSession() = 0;
    virtual void ResumeSession() = 0;
};

/// Appends each report to a file, as a line of JSON. A full file gets the suffix ".old", and replaces the previous old
/// file.
class FileMetricsClient final : public core::Implements<IMetricsClient> {
public:
    struct Settings {
        std::filesystem::path file;   // empty: nothing is written
        size_t maxSize = 1024 * 1024; // total size of both files in bytes
    };

    explicit FileMetricsClient(const Settings& settings) : _settings(settings) {}

    void Activate(const MetricsSettings& settings) override { _metrics = settings; }
    void Report(const MetricsReport& report) override;
    void PauseSession() override { _pauseStart = std::chrono::steady_clock::now(); }
    void ResumeSession() override;

private:
    void Append(const std::string& line);

    const Settings& _settings;
    MetricsSettings _metrics;
    int _session = 1;
    std::optional<std::chrono::steady_clock::time_point> _pauseStart;
    bool _hasFailed = false;
};

/// Passes the game's events to the metrics client, and also reports errors and crashes.
class MetricsController final : public core::Implements<IAnalyticsProvider, core::IInitializable,
                                                        core::IApplicationPauseListener, core::IDisposable> {
public:
    MetricsController(const MetricsConfig& config, IMetricsClient& client, IReportsConsent& consent,
                      core::Scheduler& scheduler, const FileMetricsClient::Settings& files)
        : _settings(config.For(IsDebugBuild())),
          _client(client),
          _consent(consent),
          _scheduler(scheduler),
          _crashFile(files.file.empty() ? files.file : files.file.parent_path() / "crash.txt") {}

    void Initialize() override;
    void SendEvent(const std::string& eventName, const AnalyticsParameters& parameters) override;
    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    void Dispose() override;

private:
    static constexpr size_t MaxPending = 1000; // reports that can wait for the player's consent; any more are dropped

    bool IsEnabled() const { return _settings && !_settings->Key.empty(); }
    void Activate();
    void ReportErrors();
    void Report(const std::string& name, const AnalyticsParameters& parameters);

    const MetricsSettings* _settings;
    IMetricsClient& _client;
    IReportsConsent& _consent;
    core::Scheduler& _scheduler;
    std::filesystem::path _crashFile;
    bool _isActive = false;
    bool _isPaused = false;
    std::vector<MetricsReport> _waiting;
    core::Lifetime _subscriptions;
    std::shared_ptr<bool> _errorReporting; // exists while error reporting is on
};

} // namespace reports
