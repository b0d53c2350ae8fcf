/*
 * Answers whether the server can be reached and how long a request takes, using the web client or,
 * in debug mode, a configured result.
 */
#include "shell/connection/ServerAvailability.h"

#include "core/logging/Logger.h"

namespace shell {

void ServerAvailabilityProvider::CheckServer(core::Lifetime& owner, std::function<void()> onSuccess,
                                             std::function<void()> onFail) {
    if (_settings.DebugEnabled) {
        // Delivered a frame later, so that callers never get the callback from within CheckServer,
        // just as with a real request. If the chosen callback is empty, nothing is scheduled.
        if (auto& callback = _settings.DebugInternetIsAvailable ? onSuccess : onFail) {
            _scheduler.NextFrame(owner, std::move(callback));
        }
        return;
    }
    const std::string address = _settings.CurrentLink;
    _web.Get(owner, {.address = address},
             [address, onSuccess = std::move(onSuccess), onFail = std::move(onFail)](const WebResponse& answer) {
                 // Status 0 means that no response arrived. A 404 still proves that the network
                 // works, so it counts as reached.
                 const bool isReached = answer.status != 0;
                 if (!isReached) {
                     core::Logger::Log("Error getting url {0}: {1}", address, answer.error);
                 }
                 if (const auto& callback = isReached ? onSuccess : onFail) {
                     callback();
                 }
             });
}

void ServerAvailabilityProvider::GetRequestTime(core::Lifetime& owner, const std::string& address,
                                                std::function<void(float)> onAnswer) {
    _web.Get(owner, {.address = address},
             [onAnswer = std::move(onAnswer)](const WebResponse& answer) { onAnswer(answer.seconds * 1000); });
}

} // namespace shell
