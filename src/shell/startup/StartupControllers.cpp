/*
 * Starts each startup step, polls it once per frame until it is complete, and only then finishes
 * it and starts the next.
 */
#include "shell/startup/StartupControllers.h"

namespace shell {

core::Routine StartupControllersChain::Run() {
    for (IStartupController& step : _steps) {
        step.Run();
        do {
            co_await core::NextFrame();
        } while (!step.StartupIsComplete());
        step.OnFinish();
    }
}

void PrivacyPolicyController::Run() {
    if (!_consent.IsGiven()) {
        _screen.Show([this] { _consent.Give(); });
    }
}

} // namespace shell
