/*
 * Takes the current time from the date header of web responses and sets the game's clock with it.
 * ServerTimeController reports completion only after the clock is set, so the listeners called by
 * OnFinish can rely on it. If no server gives a date, the step stays incomplete, which holds back
 * the later startup steps.
 */
#include "shell/startup/ServerTime.h"

#include "core/logging/Logger.h"

#include <curl/curl.h>

namespace shell {

namespace {

/// Returns the URL for a host. Uses HTTPS unless the host includes a protocol.
std::string AddressOf(const std::string& host) {
    return host.find("://") == std::string::npos ? "https://" + host : host;
}

/// Parses the date header of a response: "Thu, 24 Dec 2026 18:00:00 GMT". Returns nullopt if it is invalid.
std::optional<UtcTime> ParseHeader(const std::string& date) {
    // curl_getdate returns -1 for text that it can't parse, so an empty header is treated the same
    // way.
    const time_t seconds = date.empty() ? -1 : curl_getdate(date.c_str(), nullptr);
    return seconds < 0 ? std::nullopt : std::optional(UtcTime(std::chrono::seconds(seconds)));
}

} // namespace

core::Routine ServerTimeRequester::RequestTime(std::optional<UtcTime>& time) {
    if (_settings.TimeServers.empty() || _settings.ServerTimeDebugEnabled) {
        time = core::DeviceTime();
        co_return;
    }
    for (const std::string& host : _settings.TimeServers) {
        std::optional<WebResponse> answer;
        core::Lifetime requests;
        // The callback writes to a local variable of this routine. `requests` is declared after
        // `answer`, so it is destroyed first when the scope is left.
        _web.Get(requests, {.address = AddressOf(host)}, [&](const WebResponse& arrived) { answer = arrived; });
        while (!answer) {
            co_await core::NextFrame();
        }
        // The status doesn't matter here: a 404 response with a date gives the time as well.
        time = ParseHeader(answer->date);
        if (time) {
            core::Logger::Log("Server time = {0}. Response = {1}", core::DateText(core::ToLocalTime(*time)),
                              answer->date);
            co_return;
        }
        core::Logger::LogWarning("Can't get server time: {0}", answer->error.empty() ? "no date" : answer->error);
    }
}

core::Routine ServerTimeController::Request() {
    std::optional<UtcTime> time;
    co_await _requester.RequestTime(time);
    if (!time) {
        OnFail();
        co_return;
    }
    _clock.SetServerDate(*time);
    _isComplete = true;
}

void ServerTimeController::OnFail() {
    core::Logger::Log("Server time check - Fail");
    _screen.Show();
    _analytics.Create("server_time_fail")
        .SetParameter("type", "disconnected")
        .SetParameter("game_mode", "menu2d")
        .Flush(false);
}

void ServerTimeController::OnFinish() {
    for (IServerTimeInitializable* waiting : _waiting) {
        waiting->OnServerTimeReady();
    }
}

} // namespace shell
