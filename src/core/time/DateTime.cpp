/*
 * Converts between UTC, local time and text, and keeps the server's time. ToLocalTime and
 * ToUtcTime rely on the C library for the device's time zone, while DateText and ParseDate work on
 * local times without converting them. ServerDateTimeProvider stores the server date with the
 * clock reading at that moment, and UtcNow adds the time that has passed on that clock. Until
 * SetServerDate is called, UtcNow logs an error and returns the device's time.
 */
#include "core/time/DateTime.h"

#include "core/logging/Logger.h"

#include <array>
#include <cstdio>
#include <ctime>

namespace core {

using namespace std::chrono;

UtcTime DeviceTime() {
    return floor<milliseconds>(system_clock::now());
}

LocalTime ToLocalTime(UtcTime time) {
    const time_t seconds = system_clock::to_time_t(time);
    tm local{};
    localtime_r(&seconds, &local);
    // The offset belongs to this very moment, so it includes daylight saving time. Adding it to
    // the original time keeps the milliseconds.
    return LocalTime(time.time_since_epoch() + std::chrono::seconds(local.tm_gmtoff));
}

UtcTime ToUtcTime(LocalTime time) {
    const auto day = floor<days>(time);
    const year_month_day date(day);
    const hh_mm_ss clock(time - day);
    tm local{.tm_sec = static_cast<int>(clock.seconds().count()),
             .tm_min = static_cast<int>(clock.minutes().count()),
             .tm_hour = static_cast<int>(clock.hours().count()),
             .tm_mday = static_cast<int>(unsigned(date.day())),
             .tm_mon = static_cast<int>(unsigned(date.month())) - 1,
             .tm_year = int(date.year()) - 1900,
             .tm_isdst = -1};
    // With tm_isdst = -1, mktime works out itself whether daylight saving time applies. It handles
    // only whole seconds, so the milliseconds are added afterwards.
    return UtcTime(seconds(mktime(&local))) + duration_cast<milliseconds>(clock.subseconds());
}

std::string DateText(LocalTime time) {
    const auto day = floor<days>(time);
    const year_month_day date(day);
    const hh_mm_ss clock(floor<seconds>(time - day));
    return Format("{0:D4}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}", int(date.year()), unsigned(date.month()),
                  unsigned(date.day()), clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

LocalTime ParseDate(const std::string& text, LocalTime defaultTime) {
    std::array<int, 3> date{};
    int hour = 0, minute = 0, second = 0, length = 0;
    char separator = 0, other = 0;
    std::sscanf(text.c_str(), "%4d%c%2d%c%4d %2d:%2d:%2d%n", &date[0], &separator, &date[1], &other, &date[2], &hour,
                &minute, &second, &length);
    // The length is set only after all the fields were read, so 0 means that the text is
    // incomplete.
    if (length == 0 || separator != other || std::string_view("-/.").find(separator) == std::string_view::npos) {
        return defaultTime;
    }
    const std::string_view half = std::string_view(text).substr(static_cast<size_t>(length));
    if (half.ends_with("AM") || half.ends_with("PM")) { // the character before AM or PM varies
        if (hour < 1 || hour > 12) {
            return defaultTime;
        }
        // 12 AM becomes 0, 12 PM stays 12 and 1 PM becomes 13.
        hour = hour % 12 + (half.ends_with("PM") ? 12 : 0);
    } else if (!half.empty()) {
        return defaultTime;
    }
    // A first number above 31 is a year. "3/14/2024" has the month first: the swaps below give
    // year 2024, month 3, day 14. "14/3/2024" and "3.4.2024" have the day first.
    const bool isMonthFirst = separator == '/' && date[0] <= 12;
    auto [year, month, day] = date;
    if (date[0] <= 31) {
        std::swap(year, day);
        if (isMonthFirst) {
            std::swap(month, day);
        }
    }
    const year_month_day read{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day))};
    const auto isBelow = [](int value, int end) { return value >= 0 && value < end; };
    // Also rejects dates that don't exist, such as 30 February.
    if (!read.ok() || !isBelow(hour, 24) || !isBelow(minute, 60) || !isBelow(second, 60)) {
        return defaultTime;
    }
    return local_days(read) + hours(hour) + minutes(minute) + seconds(second);
}

UtcTime ServerDateTimeProvider::UtcNow() const {
    if (!_serverDate) {
        Logger::LogError("Server date wasn't set! Run your scripts after acquiring server date!");
        return DeviceTime();
    }
    return *_serverDate + round<milliseconds>(duration<double>(_clock.RealSeconds() - _setAt));
}

void ServerDateTimeProvider::SetServerDate(UtcTime time) {
    _serverDate = time;
    _setAt = _clock.RealSeconds();
}

} // namespace core
