/*
 * Turns the configured notifications into a list with texts and fire times. CreateData() goes
 * through the enabled models by priority, and TimeFor() picks a wished time for each. One
 * FreeNotificationTimeProvider, shared by the whole run, moves that time out of the night and away
 * from the slots already given out. Times are compared and stored in UTC, but nights and usual
 * times are worked out in local time.
 */
#include "shell/notifications/NotificationPlan.h"

namespace shell {

using core::LocalTime;
using core::UtcTime;
using std::chrono::days;
using std::chrono::hours;
using std::chrono::minutes;

std::string NotificationData::ToText() const {
    return core::Format("{0}. {1}. {2}. {3}. {4}", Id, Type, core::DateText(core::ToLocalTime(FireTime)), Title, Text);
}

static minutes TimeOfDay(LocalTime time) {
    return std::chrono::floor<minutes>(time - std::chrono::floor<days>(time));
}

bool FreeNotificationTimeProvider::IsNight(UtcTime time) const {
    const minutes clock = TimeOfDay(core::ToLocalTime(time));
    // The two tests are joined by "or" because the night spans midnight. With 22:00 and 9:00, the
    // minute 22:00 still counts as day, 22:01 is night and 9:00 is day again.
    return clock > _config.NightStart.ToTimeSpan() || clock < _config.NightEnd.ToTimeSpan();
}

bool FreeNotificationTimeProvider::Collides(UtcTime time) const {
    // Slots exactly one interval apart are allowed: with 4 hours, a slot at 12:00 blocks 8:01 but
    // not 8:00.
    return std::ranges::any_of(_dates,
                               [&](UtcTime other) { return std::chrono::abs(other - time) < hours(_config.Interval); });
}

std::optional<UtcTime> FreeNotificationTimeProvider::GetFreeTime(UtcTime time, const DayTime& usual) {
    const auto leaveNight = [&] {
        const LocalTime local = core::ToLocalTime(time);
        // Before midnight the usual time of the next day is meant, after midnight that of the same
        // day: with a night until 9:00, 23:00 moves on by a day and 3:00 doesn't.
        const bool isEvening = TimeOfDay(local) >= hours(_config.NightEnd.Hours);
        time = core::ToUtcTime(std::chrono::floor<days>(local) + days(isEvening) + usual.ToTimeSpan());
    };
    const size_t maxAttempts = 2 * _dates.size() + 1; // each existing slot can block two attempts at most
    // Limited, because a usual time at night could otherwise cause an endless loop.
    for (size_t i = 0; i < maxAttempts; ++i) {
        // Example with 4 hours, a night from 22:00 to 9:00, slots at 12:00 and 19:00, and a usual
        // time of 12:00: a wish for 11:00 collides, as do 15:00 and 19:00; 23:00 is at night and
        // becomes 12:00 on the next day, which is free.
        if (IsNight(time)) {
            if (usual.IsEmpty()) {
                return {};
            }
            leaveNight();
        }
        if (!Collides(time)) {
            _dates.push_back(time);
            return time;
        }
        time += hours(_config.Interval);
    }
    return {};
}

std::optional<UtcTime> FreeNotificationTimeProvider::GetFreeTimeFromDefault(UtcTime now, const DayTime& usual) {
    const LocalTime today = std::chrono::floor<days>(core::ToLocalTime(now));
    const UtcTime time = core::ToUtcTime(today + usual.ToTimeSpan());
    // The day is added in local time, before the conversion to UTC, so the time of day stays the
    // usual one.
    return GetFreeTime(time < now ? core::ToUtcTime(today + days(1) + usual.ToTimeSpan()) : time, usual);
}

std::vector<NotificationData> NotificationDataBuilder::CreateData() const {
    std::vector<NotificationModel> models = _config.Notifications;
    std::erase_if(models, [](const NotificationModel& model) { return !model.IsEnabled; });
    // The order decides who gets a slot first. Models of equal priority keep their order from the
    // configuration.
    std::ranges::stable_sort(models, std::greater(), &NotificationModel::Priority);
    FreeNotificationTimeProvider times(_config);
    std::vector<NotificationData> plan;
    for (const NotificationModel& model : models) {
        const std::optional<UtcTime> time = TimeFor(model, times);
        if (time && *time > _clock.UtcNow()) {
            const std::string key = "Pushes/" + model.LocalizationKey;
            plan.push_back({.Title = core::LocalisedText(key + ".title").ToText(),
                            .Text = core::LocalisedText(key + ".text").ToText(),
                            .FireTime = *time,
                            .Type = model.Type});
        }
    }
    return plan;
}

std::optional<UtcTime> NotificationDataBuilder::TimeFor(const NotificationModel& model,
                                                        FreeNotificationTimeProvider& times) const {
    const UtcTime now = _clock.UtcNow();
    switch (model.Type) {
    case NotificationType::None:
        return {};
    case NotificationType::DailyReward: {
        const LocalTime date = _dailyReward.AvailabilityDate();
        const bool isAhead = !_dailyReward.RewardIsAvailable() && date > _clock.Now();
        return isAhead ? times.GetFreeTime(core::ToUtcTime(date), model.DefaultFireTime) : std::nullopt;
    }
    case NotificationType::UserRetention:
        // Timer may be a fraction: 1.5 hours become 5,400,000 milliseconds.
        return model.Timer > 0
                   ? times.GetFreeTime(now + std::chrono::round<std::chrono::milliseconds>(
                                                 std::chrono::duration<float, std::ratio<3600>>(model.Timer)),
                                       model.DefaultFireTime)
                   : times.GetFreeTimeFromDefault(now, model.DefaultFireTime);
    }
    // Reached by numbers that have no enumerator, such as 2.
    core::Logger::LogError("There is no time for notifications of type {0}.", static_cast<int32_t>(model.Type));
    return {};
}

} // namespace shell
