#pragma once

#include "core/time/DateTime.h"
#include "reports/Analytics.h"
#include "shell/startup/StartupControllers.h"
#include "shell/web/WebClient.h"

#include <optional>
#include <vector>

// The time by which rewards and offers go: a server's, which nobody can turn forward.

namespace shell {

using core::IDateTimeProvider;
using core::IServerTimeInitializable;
using core::UtcTime;

class IServerTimeRequester {
public:
    virtual ~IServerTimeRequester() = default;
    /// Asks for the time; nothing when no server tells it.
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

    /// Adds somebody who is told after all who are bound as such.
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
