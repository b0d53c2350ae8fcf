#pragma once

#include "core/time/DateTime.h"
#include "reports/Analytics.h"
#include "shell/startup/StartupControllers.h"
#include "shell/web/WebClient.h"

#include <optional>
#include <vector>

// The clock for rewards and offers. It is set by a server, so that players can't change it.

namespace shell {

using core::IDateTimeProvider;
using core::IServerTimeInitializable;
using core::UtcTime;

class IServerTimeRequester {
public:
    virtual ~IServerTimeRequester() = default;
    /// Sets `time` to the current time. Leaves it empty if no server provides the time.
    virtual core::Routine RequestTime(std::optional<UtcTime>& time) = 0;
};

/// Asks one server after another, and reads the time from the date of the first valid response. Uses the device's clock
/// if no servers are configured.
class ServerTimeRequester final : public core::Implements<IServerTimeRequester> {
public:
    ServerTimeRequester(const ServerTimeoutsConfig& settings, IWebClient& web) : _settings(settings), _web(web) {}

    core::Routine RequestTime(std::optional<UtcTime>& time) override;

private:
    const ServerTimeoutsConfig& _settings;
    IWebClient& _web;
};

class ServerTimeController final : public core::Implements<IStartupController, core::IDisposable> {
public:
    ServerTimeController(core::Scheduler& scheduler, IServerTimeRequester& requester,
                         IDisconnectedScreenPresenter& screen, reports::IAnalytics& analytics, IDateTimeProvider& clock,
                         const core::List<IServerTimeInitializable>& waiting)
        : _scheduler(scheduler), _requester(requester), _screen(screen), _analytics(analytics), _clock(clock) {
        for (IServerTimeInitializable& one : waiting) {
            AddServerTimeInitializable(one);
        }
    }

    /// Adds a listener. It is notified after those bound in the container.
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
    reports::IAnalytics& _analytics;
    IDateTimeProvider& _clock;
    std::vector<IServerTimeInitializable*> _waiting;
    bool _isComplete = false;
    core::Lifetime _lifetime;
};

} // namespace shell
