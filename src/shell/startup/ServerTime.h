#pragma once

#include "core/time/HostClock.h"
#include "shell/startup/StartupControllers.h"
#include "shell/web/WebClient.h"
#include "storage/Analytics.h"

#include <chrono>
#include <optional>
#include <vector>

// The time by which rewards and offers go: a server's, which nobody can turn forward.

namespace shell {

using UtcTime = std::chrono::sys_time<std::chrono::milliseconds>;
/// As clocks show it where the player is.
using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;

LocalTime ToLocalTime(UtcTime time);

class IDateTimeProvider {
public:
    virtual ~IDateTimeProvider() = default;
    virtual LocalTime Now() const = 0;
    virtual UtcTime UtcNow() const = 0;
    /// The midnight before.
    virtual LocalTime Today() const = 0;
    /// The coming one.
    virtual LocalTime NearestMidNight() const = 0;
    /// Reads "2026-12-24 18:00:00"; whatever else the text is, the answer is the default.
    virtual LocalTime Parse(const std::string& text, LocalTime defaultTime) const = 0;
    virtual void SetServerDate(UtcTime time) = 0;
};

/// Goes on from the server's date by itself. Until it has one it shows the device's time, and says so in the log.
class ServerDateTimeProvider final : public core::Implements<IDateTimeProvider> {
public:
    explicit ServerDateTimeProvider(const core::HostClock& clock) : _clock(clock) {}

    LocalTime Now() const override { return ToLocalTime(UtcNow()); }
    UtcTime UtcNow() const override;
    LocalTime Today() const override { return std::chrono::floor<std::chrono::days>(Now()); }
    LocalTime NearestMidNight() const override { return Today() + std::chrono::days(1); }
    LocalTime Parse(const std::string& text, LocalTime defaultTime) const override;
    void SetServerDate(UtcTime time) override;

private:
    const core::HostClock& _clock;
    std::optional<UtcTime> _serverDate;
    double _setAt = 0; // in real seconds
};

class IServerTimeRequester {
public:
    virtual ~IServerTimeRequester() = default;
    /// Nothing when no server tells the time.
    virtual core::Routine RequestTime(std::optional<UtcTime>& time) = 0;
};

/// Asks one server after the other for the date of any answer. Without servers the device's own time holds.
class ServerTimeRequester final : public core::Implements<IServerTimeRequester> {
public:
    ServerTimeRequester(const ServerTimeoutsConfig& settings, IWebClient& web) : _settings(settings), _web(web) {}

    core::Routine RequestTime(std::optional<UtcTime>& time) override;

private:
    const ServerTimeoutsConfig& _settings;
    IWebClient& _web;
};

/// Waits for a clock that can be trusted.
class IServerTimeInitializable {
public:
    virtual ~IServerTimeInitializable() = default;
    virtual void OnServerTimeReady() = 0;
};

class ServerTimeController final : public core::Implements<IStartupController, core::IDisposable> {
public:
    ServerTimeController(core::Scheduler& scheduler, IServerTimeRequester& requester,
                         IDisconnectedScreenPresenter& screen, storage::IAnalytics& analytics, IDateTimeProvider& clock,
                         const core::List<IServerTimeInitializable>& waiting)
        : _scheduler(scheduler), _requester(requester), _screen(screen), _analytics(analytics), _clock(clock) {
        for (IServerTimeInitializable& one : waiting) {
            AddServerTimeInitializable(one);
        }
    }

    /// Told after all who are bound as such.
    void AddServerTimeInitializable(IServerTimeInitializable& waiting) { _waiting.push_back(&waiting); }

    void Run() override { _scheduler.Start(_lifetime, Request()); }
    bool StartupIsComplete() const override { return _isComplete; }
    void OnFinish() override;
    void Dispose() override { _lifetime.End(); }

private:
    core::Routine Request();
    void OnFail();

    core::Scheduler& _scheduler;
    IServerTimeRequester& _requester;
    IDisconnectedScreenPresenter& _screen;
    storage::IAnalytics& _analytics;
    IDateTimeProvider& _clock;
    std::vector<IServerTimeInitializable*> _waiting;
    bool _isComplete = false;
    core::Lifetime _lifetime;
};

} // namespace shell
