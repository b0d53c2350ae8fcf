#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"

#include <chrono>
#include <optional>
#include <string>

// Rewards and offers use the server's time, because players can change their device's clock.

namespace core {

using UtcTime = std::chrono::sys_time<std::chrono::milliseconds>;
/// A time in the player's time zone.
using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;

/// Earlier and later than any real date in the game. They stand for "long ago" and "never".
inline constexpr LocalTime EarliestDate = std::chrono::local_days(std::chrono::year(1) / 1 / 1);
inline constexpr LocalTime LatestDate = std::chrono::local_days(std::chrono::year(9999) / 12 / 31);

/// Returns the time of the device's own clock.
UtcTime DeviceTime();
LocalTime ToLocalTime(UtcTime time);
/// When clocks are put back, some local times occur twice; returns one of the two. When they are put forward, some
/// local times don't exist; returns a time nearby.
UtcTime ToUtcTime(LocalTime time);

/// Formats a date for storage, independent of the language: "2026-12-24 18:00:00".
std::string DateText(LocalTime time);
/// Reads a stored date, including the localised formats of earlier versions: "24.12.2026 18:00:00", "12/24/2026 6:00:00
/// PM". Returns the default if the text isn't a valid date.
LocalTime ParseDate(const std::string& text, LocalTime defaultTime);

class IDateTimeProvider {
public:
    virtual ~IDateTimeProvider() = default;
    virtual LocalTime Now() const = 0;
    virtual UtcTime UtcNow() const = 0;
    /// Returns the start of the current day.
    virtual LocalTime Today() const = 0;
    /// Returns the end of the current day.
    virtual LocalTime NearestMidNight() const = 0;
    virtual void SetServerDate(UtcTime time) = 0;
};

/// Continues counting from the last date received from the server. Without one, uses the device's time and logs an
/// error.
class ServerDateTimeProvider final : public Implements<IDateTimeProvider> {
public:
    explicit ServerDateTimeProvider(const HostClock& clock) : _clock(clock) {}

    LocalTime Now() const override { return ToLocalTime(UtcNow()); }
    UtcTime UtcNow() const override;
    LocalTime Today() const override { return std::chrono::floor<std::chrono::days>(Now()); }
    LocalTime NearestMidNight() const override { return Today() + std::chrono::days(1); }
    void SetServerDate(UtcTime time) override;

private:
    const HostClock& _clock;
    std::optional<UtcTime> _serverDate;
    double _setAt = 0; // real time at which the date was set, in seconds
};

/// Initialised once the server's time is known.
class IServerTimeInitializable {
public:
    virtual ~IServerTimeInitializable() = default;
    virtual void OnServerTimeReady() = 0;
};

} // namespace core
