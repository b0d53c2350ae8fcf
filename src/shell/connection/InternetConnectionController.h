/*
 * Declares the connection watcher for the menu, which stays idle until Start is called. From then
 * on, Update sends a check at each interval, and a failed one switches the watcher off until the
 * next Start.
 */
#pragma once

#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "reports/Analytics.h"
#include "shell/connection/ConnectionScreens.h"
#include "shell/connection/ServerAvailability.h"

namespace shell {

class IInternetConnectionController {
public:
    virtual ~IInternetConnectionController() = default;
    virtual void Start() = 0;
};

/// Watches the connection in the menu. The first check that fails opens the "disconnected" screen.
class InternetConnectionController final
    : public core::Implements<IInternetConnectionController, core::IAlwaysUpdatable, core::IDisposable> {
public:
    InternetConnectionController(IServerAvailabilityProvider& server, const ServerTimeoutsConfig& settings,
                                 IDisconnectedScreenPresenter& screen, reports::IAnalytics& analytics)
        : _server(server), _settings(settings), _screen(screen), _analytics(analytics) {}

    // Without a server address or debug result, the watcher stays off, so playing without servers
    // never counts as a lost connection.
    void Start() override { _isStarted = _server.CanCheck(); }
    void Update(float deltaTime) override;
    // The callbacks of pending checks capture this object, so they are bound to a lifetime that
    // ends with it.
    void Dispose() override { _probes.End(); }

private:
    void OnConnectionFail();

    IServerAvailabilityProvider& _server;
    const ServerTimeoutsConfig& _settings;
    IDisconnectedScreenPresenter& _screen;
    reports::IAnalytics& _analytics;
    bool _isStarted = false;
    float _sinceProbe = 0; // seconds since the last check
    core::Lifetime _probes;
};

} // namespace shell
