#pragma once

#include "core/time/HostClock.h"
#include "match/ABTestConfig.h"
#include "shell/startup/StartupControllers.h"
#include "shell/web/WebClient.h"

#include <optional>

// Checks with the content servers whether this is the newest version of the game.

namespace shell {

class IAppVersionDownloader {
public:
    virtual ~IAppVersionDownloader() = default;
    /// Whether a server is configured.
    virtual bool HasServer() const = 0;
    /// Sets `version` to the newest version number. Leaves it empty if no server provides one.
    virtual core::Routine GetVersion(std::string& version) = 0;
};

/// Asks both servers at once and uses the first valid answer.
class AppVersionDownloader final : public core::Implements<IAppVersionDownloader> {
public:
    AppVersionDownloader(const ServerTimeoutsConfig& settings, IWebClient& web) : _settings(settings), _web(web) {}

    bool HasServer() const override { return !_settings.EU_CDN.empty() || !_settings.US_CDN.empty(); }
    core::Routine GetVersion(std::string& version) override;

private:
    void RequestVersion(core::Lifetime& owner, const std::string& server, std::optional<std::string>& version);

    const ServerTimeoutsConfig& _settings;
    IWebClient& _web;
};

/// Checks whether this version is outdated. Once a server has answered, all further checks succeed until
/// `CDNRequestInterval` has passed, whatever the answer was.
class AppVersionCheck final {
public:
    AppVersionCheck(const ServerTimeoutsConfig& settings, const match::ABTestConfig& config,
                    IAppVersionDownloader& downloader, const core::HostClock& clock)
        : _settings(settings), _config(config), _downloader(downloader), _clock(clock) {}

    core::Routine GetCheckResult(EAppVersionCheckResult& result);

private:
    /// Logs an error and returns nullopt if the code isn't a number.
    static std::optional<int32_t> ParseCode(const std::string& code);

    const ServerTimeoutsConfig& _settings;
    const match::ABTestConfig& _config;
    IAppVersionDownloader& _downloader;
    const core::HostClock& _clock;
    static inline double _nextCheck = 0; // in real seconds; static, because it must survive a restart of the game
};

class AppVersionController final : public core::Implements<IStartupController, core::IDisposable> {
public:
    AppVersionController(core::Scheduler& scheduler, AppVersionCheck& check, IForceUpdateScreenPresenter& updateScreen,
                         IDisconnectedScreenPresenter& disconnectedScreen)
        : _scheduler(scheduler), _check(check), _updateScreen(updateScreen), _disconnectedScreen(disconnectedScreen) {}

    void Run() override { _scheduler.Start(_lifetime, Check()); }
    bool StartupIsComplete() const override { return _isComplete; }
    void Dispose() override { _lifetime.End(); }

private:
    core::Routine Check();

    core::Scheduler& _scheduler;
    AppVersionCheck& _check;
    IForceUpdateScreenPresenter& _updateScreen;
    IDisconnectedScreenPresenter& _disconnectedScreen;
    bool _isComplete = false;
    core::Lifetime _lifetime;
};

} // namespace shell
