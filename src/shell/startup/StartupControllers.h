#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"
#include "reports/device/PrivacyConsent.h"
#include "shell/connection/ConnectionScreens.h"

#include <functional>

// What must be settled before the player can use the menu: its steps run one after the other, each time it is entered.

namespace shell {

/// A step of the start. If it can't go on, it shows why and stays incomplete; then no other follows.
class IStartupController {
public:
    virtual ~IStartupController() = default;
    virtual void Run() = 0;
    /// Whether the step is done: from Run on, or later.
    virtual bool StartupIsComplete() const = 0;
    /// Called once, at the earliest a frame after Run.
    virtual void OnFinish() {}
};

class IStartupControllersChain {
public:
    virtual ~IStartupControllersChain() = default;
    virtual void Start() = 0;
};

/// Runs the steps in the order in which they are bound.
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

/// Asks once for each device whether the player accepts the policy and the terms, if there are any.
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
