#include "content/Reminders.h"

namespace content {

shell::NotificationConfig Reminders() {
    using enum shell::NotificationType;
    const shell::DayTime evening{18};
    return {.Notifications = {{DailyReward, 30, true, "DailyReward", 0, evening},
                              {UserRetention, 20, true, "Tomorrow", 24, evening},
                              {UserRetention, 10, true, "LongAway", 24 * 4, evening}}};
}

} // namespace content
