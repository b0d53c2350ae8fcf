#pragma once

#include "shell/connection/ConnectionSettings.h"
#include "shell/web/WebClient.h"

namespace shell {

/// Finds out whether there is a way into the network. Any answer of a server is one.
class IServerAvailabilityProvider {
public:
    virtual ~IServerAvailabilityProvider() = default;
    /// Whether there is an address to ask at all.
    virtual bool CanCheck() const = 0;
    /// Calls back one of them in a later frame. Either may be absent.
    virtual void CheckServer(core::Lifetime& owner, std::function<void()> onSuccess, std::function<void()> onFail) = 0;
    /// Tells how many milliseconds an answer, or the lack of one, took.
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
