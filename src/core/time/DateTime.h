#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"

#include <chrono>
#include <optional>
#include <string>

// The time by which rewards and offers go: a server's, which nobody can turn forward.

namespace core {

using UtcTime = std::chrono::sys_time<std::chrono::milliseconds>;
/// A time as clocks show it where the player is.
using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;

/// The dates before and after all others of the game.
inline constexpr LocalTime EarliestDate = std::chrono::local_days(std::chrono::year(1) / 1 / 1);
inline constexpr LocalTime LatestDate = std::chrono::local_days(std::chrono::year(9999) / 12 / 31);

/// The time by the device's own clock.
UtcTime DeviceTime();
LocalTime ToLocalTime(UtcTime time);
/// Finds one of two moments that clocks show alike, as they are put back; for a time that they skip, as they are put
/// forward, one nearby.
UtcTime ToUtcTime(LocalTime time);

/// Writes dates as they are stored, whatever the language: "2026-12-24 18:00:00".
std::string DateText(LocalTime time);
/// Reads dates as they are stored, and as earlier versions did in the form of their language: "24.12.2026 18:00:00",
/// "12/24/2026 6:00:00 PM". Whatever else the text is, the answer is the default.
LocalTime ParseDate(const std::string& text, LocalTime defaultTime);

class IDateTimeProvider {
public:
    virtual ~IDateTimeProvider() = default;
    virtual LocalTime Now() const = 0;
    virtual UtcTime UtcNow() const = 0;
    /// The midnight before now.
    virtual LocalTime Today() const = 0;
    /// The coming midnight.
    virtual LocalTime NearestMidNight() const = 0;
    virtual void SetServerDate(UtcTime time) = 0;
};

/// Goes on from the server's date by itself. Until it has one it shows the device's time, and says so in the log.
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
    double _setAt = 0; // in real seconds
};

/// Waits for a clock that can be trusted.
class IServerTimeInitializable {
public:
    virtual ~IServerTimeInitializable() = default;
    virtual void OnServerTimeReady() = 0;
};

} // namespace core
