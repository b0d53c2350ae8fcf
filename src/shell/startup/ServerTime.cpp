#include "shell/startup/ServerTime.h"

#include "core/logging/Logger.h"

#include <cstdio>
#include <ctime>
#include <curl/curl.h>

namespace shell {

using namespace std::chrono;

namespace {

UtcTime DeviceTime() {
    return floor<milliseconds>(system_clock::now());
}

/// A host alone is asked over a secure connection.
std::string AddressOf(const std::string& host) {
    return host.find("://") == std::string::npos ? "https://" + host : host;
}

/// As answers write it: "Thu, 24 Dec 2026 18:00:00 GMT".
std::optional<UtcTime> ParseHeader(const std::string& date) {
    const time_t seconds = date.empty() ? -1 : curl_getdate(date.c_str(), nullptr);
    return seconds < 0 ? std::nullopt : std::optional(UtcTime(std::chrono::seconds(seconds)));
}

} // namespace

LocalTime ToLocalTime(UtcTime time) {
    const time_t seconds = system_clock::to_time_t(time);
    tm local{};
    localtime_r(&seconds, &local);
    return LocalTime(time.time_since_epoch() + std::chrono::seconds(local.tm_gmtoff));
}

UtcTime ServerDateTimeProvider::UtcNow() const {
    if (!_serverDate) {
        core::Logger::LogError("Server date wasn't set! Run your scripts after acquiring server date!");
        return DeviceTime();
    }
    return *_serverDate + round<milliseconds>(duration<double>(_clock.RealSeconds() - _setAt));
}

LocalTime ServerDateTimeProvider::Parse(const std::string& text, LocalTime defaultTime) const {
    int numbers[6] = {};
    auto& [year, month, day, hour, minute, second] = numbers;
    int length = 0;
    std::sscanf(text.c_str(), "%4d-%2d-%2d %2d:%2d:%2d%n", &year, &month, &day, &hour, &minute, &second, &length);
    const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day))};
    const auto isBelow = [](int value, int end) { return value >= 0 && value < end; };
    const bool isTime = isBelow(hour, 24) && isBelow(minute, 60) && isBelow(second, 60);
    if (length == 0 || static_cast<size_t>(length) != text.size() || !date.ok() || !isTime) {
        return defaultTime;
    }
    return local_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

void ServerDateTimeProvider::SetServerDate(UtcTime time) {
    _serverDate = time;
    _setAt = _clock.RealSeconds();
}

core::Routine ServerTimeRequester::RequestTime(std::optional<UtcTime>& time) {
    if (_settings.TimeServers.empty()) {
        time = DeviceTime();
        co_return;
    }
    for (const std::string& host : _settings.TimeServers) {
        std::optional<WebAnswer> answer;
        core::Lifetime asking;
        _web.Get(asking, {.address = AddressOf(host)}, [&](const WebAnswer& arrived) { answer = arrived; });
        while (!answer) {
            co_await core::NextFrame();
        }
        time = ParseHeader(answer->date);
        if (time) {
            core::Logger::Log("Server time = {0}", answer->date);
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
