#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"
#include "reports/device/PrivacyConsent.h"
#include "shell/connection/ConnectionScreens.h"

#include <functional>

// Steps that must be complete before the player can use the menu. They run one after another, each time the menu opens.

namespace shell {

/// A startup step. If it can't be completed, it shows the reason, and the following steps don't run.
class IStartupController {
public:
    virtual ~IStartupController() = default;
    virtual void Run() = 0;
    /// Whether the step is complete. This can already be the case when Run returns.
    virtual bool StartupIsComplete() const = 0;
    /// Called once when the step is complete, but not in the same frame as Run.
    virtual void OnFinish() {}
};

class IStartupControllersChain {
public:
    virtual ~IStartupControllersChain() = default;
    virtual void Start() = 0;
};

/// Runs the startup steps in the order of their bindings.
class StartupControllersChain final : public core::Implements<IStartupControllersChain, core::IDisposable> {
public:
    StartupControllersChain(core::Scheduler& scheduler, const core::List<IStartupController>& steps)
        : _scheduler(scheduler), _steps(steps) {}

    void Start() override { _scheduler.Start(_lifetime, Run()); }
    void Dispose() override { _lifetime.End(); }

private:
    core::Routine Run();

    core::Scheduler& _scheduler;
    core::List<IStartupController> _steps;
    core::Lifetime _lifetime;
};

/// Asks the player to accept the privacy policy and the terms, once per device. Skipped if the game has neither.
class PrivacyPolicyController final : public core::Implements<IStartupController> {
public:
    PrivacyPolicyController(reports::PrivacyConsent& consent, IPrivacyPolicyScreenPresenter& screen)
        : _consent(consent), _screen(screen) {}

    void Run() override;
    bool StartupIsComplete() const override { return _consent.IsGiven(); }

private:
    reports::PrivacyConsent& _consent;
    IPrivacyPolicyScreenPresenter& _screen;
};

} // namespace shell
