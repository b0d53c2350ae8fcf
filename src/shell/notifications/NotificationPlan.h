#pragma once

#include "core/text/LocalisedText.h"
#include "core/time/DateTime.h"
#include "meta/rewards/DailyReward.h"

// Plans when the player is to be reminded of the game, and with which words.

namespace shell {

enum class NotificationType { None = 0, DailyReward = 1, UserRetention = 3 };
BOOST_DESCRIBE_ENUM(NotificationType, None, DailyReward, UserRetention)

/// A time of the day. Midnight stands for none.
struct DayTime {
    int32_t Hours = 0;
    int32_t Minutes = 0;

    bool IsEmpty() const { return Hours == 0 && Minutes == 0; }
    std::chrono::minutes ToTimeSpan() const { return std::chrono::minutes(60 * Hours + Minutes); }
};
BOOST_DESCRIBE_STRUCT(DayTime, (), (Hours, Minutes))

struct NotificationModel {
    NotificationType Type = NotificationType::None;
    int32_t Priority = 0; // who has more chooses first
    bool IsEnabled = true;
    std::string LocalizationKey;
    float Timer = 0;         // hours without the game; 0 for none
    DayTime DefaultFireTime; // without a timer, and in the place of a time in the night
};
BOOST_DESCRIBE_STRUCT(NotificationModel, (), (Type, Priority, IsEnabled, LocalizationKey, Timer, DefaultFireTime))

/// The record "Notifications".
struct NotificationConfig {
    static constexpr const char* ConfigName = "Notifications";

    std::vector<NotificationModel> Notifications;
    int32_t Interval = 4; // hours between two of them, at least
    DayTime NightStart{22};
    DayTime NightEnd{9};
};
BOOST_DESCRIBE_STRUCT(NotificationConfig, (), (Notifications, Interval, NightStart, NightEnd))

struct NotificationData {
    std::string Title;
    std::string Text;
    core::UtcTime FireTime;
    NotificationType Type = NotificationType::None;
    int32_t Id = 0; // from whoever delivers it

    std::string ToText() const;
};

/// Finds times by day, each some hours away from all that it has found before.
class FreeNotificationTimeProvider final {
public:
    explicit FreeNotificationTimeProvider(const NotificationConfig& config) : _config(config) {}

    /// Finds a free time. Nothing when that is in the night and there is no usual time, or one in the night as well.
    std::optional<core::UtcTime> GetFreeTime(core::UtcTime time, const DayTime& usual);
    /// Finds the next of the usual times.
    std::optional<core::UtcTime> GetFreeTimeFromDefault(core::UtcTime now, const DayTime& usual);

private:
    bool IsNight(core::UtcTime time) const;
    bool Collides(core::UtcTime time) const;

    const NotificationConfig& _config;
    std::vector<core::UtcTime> _dates;
};

/// Makes the whole plan anew.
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
