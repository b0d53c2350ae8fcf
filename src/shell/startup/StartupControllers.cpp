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
    const bool hasPages = !_pages.PrivacyPolicy.empty() || !_pages.Terms.empty();
    if (!hasPages || _dataService.GetBool(Key)) {
        _isComplete = true;
    } else {
        _screen.Show([this] { SetConsent(); });
    }
}

void PrivacyPolicyController::SetConsent() {
    _dataService.SetBool(Key, true);
    _dataService.Save();
    _isComplete = true;
}

} // namespace shell
