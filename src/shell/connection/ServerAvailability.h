#pragma once

#include "shell/connection/ConnectionSettings.h"
#include "shell/web/WebClient.h"

namespace shell {

/// Checks whether the network is reachable. Any response from the server counts, even an error status.
class IServerAvailabilityProvider {
public:
    virtual ~IServerAvailabilityProvider() = default;
    /// Whether checks are possible: either an address is configured, or a debug setting supplies the result.
    virtual bool CanCheck() const = 0;
    /// Calls one of the callbacks in a later frame. Either may be empty.
    virtual void CheckServer(core::Lifetime& owner, std::function<void()> onSuccess, std::function<void()> onFail) = 0;
    /// Measures how long a request takes, whether it succeeds or fails. The callback receives milliseconds.
    virtual void GetRequestTime(core::Lifetime& owner, const std::string& address,
                                std::function<void(float)> onAnswer) = 0;
};

class ServerAvailabilityProvider final : public core::Implements<IServerAvailabilityProvider> {
public:
    ServerAvailabilityProvider(const ServerTimeoutsConfig& settings, IWebClient& web, core::Scheduler& scheduler)
        : _settings(settings), _web(web), _scheduler(scheduler) {}

    bool CanCheck() const override { return _settings.DebugEnabled || !_settings.CurrentLink.empty(); }
    void CheckServer(core::Lifetime& owner, std::function<void()> onSuccess, std::function<void()> onFail) override;
    void GetRequestTime(core::Lifetime& owner, const std::string& address,
                        std::function<void(float)> onAnswer) override;

private:
    const ServerTimeoutsConfig& _settings;
    IWebClient& _web;
    core::Scheduler& _scheduler;
};

} // namespace shell
