#pragma once

#include "core/mediation/Updatables.h"
#include "shell/language/Translator.h"
#include "shell/notifications/NotificationPlan.h"
#include "shell/settings/Settings.h"
#include "storage/StoredSettings.h"
#include "storage/Worker.h"

// Schedules the planned notifications on the device.

namespace shell {

/// A notification channel. Devices group an application's notifications by channel.
struct NotificationChannel {
    std::string Id;
    std::string Name;
    std::string Description;
    int32_t Importance = 4; // 4 means "high"
};
BOOST_DESCRIBE_STRUCT(NotificationChannel, (), (Id, Name, Description, Importance))

/// A notification in the device's format.
struct LocalNotification {
    int32_t Id = 0;
    std::string Title;
    std::string Text;
    std::string SmallIcon;
    std::string LargeIcon;
    std::string FireTime; // local time
    std::string IntentData;
};
BOOST_DESCRIBE_STRUCT(LocalNotification, (), (Id, Title, Text, SmallIcon, LargeIcon, FireTime, IntentData))

/// The device's notification service.
class ILocalNotifications {
public:
    virtual ~ILocalNotifications() = default;
    /// Returns null if there is no such channel.
    virtual const NotificationChannel* GetChannel(const std::string& id) const = 0;
    virtual void RegisterChannel(const NotificationChannel& channel) = 0;
    /// Schedules a notification and returns its id.
    virtual int32_t Send(LocalNotification notification, const std::string& channel) = 0;
    virtual void Cancel(int32_t id) = 0;
};

/// Keeps the channel and the scheduled notifications in a readable file, and never shows any: on a desktop, nothing
/// could show them while the game isn't running.
class FileNotifications final : public core::Implements<ILocalNotifications> {
public:
    struct Settings {
        std::filesystem::path file; // empty: nothing is stored
    };
    struct Plan {
        std::optional<NotificationChannel> Channel;
        std::vector<LocalNotification> Notifications;
        int32_t LastId = 0;
        BOOST_DESCRIBE_CLASS(Plan, (), (Channel, Notifications, LastId), (), ())
    };

    explicit FileNotifications(const Settings& settings);

    const NotificationChannel* GetChannel(const std::string& id) const override;
    void RegisterChannel(const NotificationChannel& channel) override;
    int32_t Send(LocalNotification notification, const std::string& channel) override;
    void Cancel(int32_t id) override;

    const Plan& CurrentPlan() const { return _plan; }

private:
    void Save();

    const Settings& _settings;
    Plan _plan;
    std::unique_ptr<storage::Worker> _writer; // created on the first change
};

/// Remembers which notifications are scheduled. Their ids are stored, so that the program can cancel them after a
/// restart.
class PlannedNotificationsStorage final {
public:
    explicit PlannedNotificationsStorage(storage::StoredSettings& settings);

    const std::vector<int32_t>& GetIds() const { return _ids; }
    const std::vector<NotificationData>& NotificationDatas() const { return _datas; }
    void Init(const std::vector<NotificationData>& plan);
    // The next two methods only change this object, not the ids in the settings.
    void RemoveOne(int32_t id);
    void Clear();

private:
    static constexpr const char* Key = "PUSHES";

    storage::StoredSettings& _settings;
    std::vector<int32_t> _ids;
    std::vector<NotificationData> _datas;
};

/// Raises OnRebuild when the scheduled notifications are outdated.
class NotificationEventObserver final : public core::Implements<core::IAlwaysApplicationPauseListener> {
public:
    NotificationEventObserver(ITranslator& translator, meta::IDailyRewardController& dailyReward);

    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    /// Call this after the player has turned notifications on or off.
    void SettingChanged() { Rebuild("User setting changed"); }

    core::Event<> OnRebuild;

private:
    void Rebuild(const std::string& reason);

    core::Lifetime _subscriptions;
};

/// Schedules notifications and cancels the outdated ones. While the game is running, cancels those that are about to
/// appear, one per frame.
class NotificationBuilder final : public core::Implements<core::IAlwaysUpdatable, core::IDisposable> {
public:
    NotificationBuilder(const NotificationDataBuilder& data, ILocalNotifications& device,
                        PlannedNotificationsStorage& planned, NotificationEventObserver& events,
                        IGameSettingsProvider& settings, const core::IDateTimeProvider& clock);

    /// Replaces all scheduled notifications. Call this once the clock can be trusted; later changes are handled
    /// automatically.
    void Build();
    /// Schedules a test notification for `seconds` from now, in addition to the regular ones.
    void AddTestNotification(NotificationType type, int32_t seconds);

    void Update(float deltaTime) override;
    void Dispose() override { _subscriptions.End(); }

private:
    void CancelAll();
    void CancelOne(int32_t id);
    void Send(std::vector<NotificationData> plan, const char* title);

    const NotificationDataBuilder& _data;
    ILocalNotifications& _device;
    PlannedNotificationsStorage& _planned;
    IGameSettingsProvider& _settings;
    const core::IDateTimeProvider& _clock;
    bool _hasPlan = false;
    core::Lifetime _subscriptions;
};

} // namespace shell
