#pragma once

#include "core/text/LocalisedText.h"
#include "core/time/DateTime.h"
#include "meta/rewards/DailyReward.h"

// Decides when to remind the player of the game, and with which texts.

namespace shell {

enum class NotificationType { None = 0, DailyReward = 1, UserRetention = 3 };
BOOST_DESCRIBE_ENUM(NotificationType, None, DailyReward, UserRetention)

/// A time of day. Midnight means "not set".
struct DayTime {
    int32_t Hours = 0;
    int32_t Minutes = 0;

    bool IsEmpty() const { return Hours == 0 && Minutes == 0; }
    std::chrono::minutes ToTimeSpan() const { return std::chrono::minutes(60 * Hours + Minutes); }
};
BOOST_DESCRIBE_STRUCT(DayTime, (), (Hours, Minutes))

struct NotificationModel {
    NotificationType Type = NotificationType::None;
    int32_t Priority = 0; // notifications with a higher priority are scheduled first
    bool IsEnabled = true;
    std::string LocalizationKey;
    // For UserRetention: hours from planning the notification (e.g. at startup) until it appears; 0: uses
    // DefaultFireTime.
    float Timer = 0;
    DayTime DefaultFireTime; // used if there is no timer, or if the planned time is at night
};
BOOST_DESCRIBE_STRUCT(NotificationModel, (), (Type, Priority, IsEnabled, LocalizationKey, Timer, DefaultFireTime))

struct NotificationConfig {
    static constexpr const char* ConfigName = "Notifications";

    std::vector<NotificationModel> Notifications;
    int32_t Interval = 4; // minimum hours between two notifications
    DayTime NightStart{22};
    DayTime NightEnd{9};
};
BOOST_DESCRIBE_STRUCT(NotificationConfig, (), (Notifications, Interval, NightStart, NightEnd))

struct NotificationData {
    std::string Title;
    std::string Text;
    core::UtcTime FireTime;
    NotificationType Type = NotificationType::None;
    int32_t Id = 0; // assigned by the device

    std::string ToText() const;
};

/// Finds daytime slots for notifications. Each is at least `Interval` hours away from all slots found before.
class FreeNotificationTimeProvider final {
public:
    explicit FreeNotificationTimeProvider(const NotificationConfig& config) : _config(config) {}

    /// Finds the first free slot at or after `time`. Skips nights by continuing at the next `usual` time of day.
    /// Returns nullopt if it has to skip a night but `usual` isn't set, or if `usual` is also at night and already
    /// taken.
    std::optional<core::UtcTime> GetFreeTime(core::UtcTime time, const DayTime& usual);
    /// Finds the first free slot at or after the next occurrence of the `usual` time of day.
    std::optional<core::UtcTime> GetFreeTimeFromDefault(core::UtcTime now, const DayTime& usual);

private:
    bool IsNight(core::UtcTime time) const;
    bool Collides(core::UtcTime time) const;

    const NotificationConfig& _config;
    std::vector<core::UtcTime> _dates;
};

/// Creates the list of notifications to schedule.
class NotificationDataBuilder final {
public:
    NotificationDataBuilder(const NotificationConfig& config, const core::IDateTimeProvider& clock,
                            const meta::IDailyRewardController& dailyReward)
        : _config(config), _clock(clock), _dailyReward(dailyReward) {}

    std::vector<NotificationData> CreateData() const;

private:
    std::optional<core::UtcTime> TimeFor(const NotificationModel& model, FreeNotificationTimeProvider& times) const;

    const NotificationConfig& _config;
    const core::IDateTimeProvider& _clock;
    const meta::IDailyRewardController& _dailyReward;
};

} // namespace shell
